import type { FF } from '#battle/field/ff';
import { MonsterType } from '#battle/field/monster-rows';
import { watchFight } from '#features/copies/fight/watch-fight';
import { dropItems } from '#features/drops/thrown';
import { aboveHero } from '#features/stages/fight/spoils';
import type { FightRecord } from '#messages/records/fight-record';
import type { ItemChange } from '#messages/records/item-change';
import { sysData } from '#state/sys-data';

/** Seconds for which rewards lie where they have fallen. */
const LIES = 2;

/** Shows a fight without holding anybody alive. Who does not wait for the end sees no rewards fall. */
export function recordFF(record: FightRecord, award: readonly ItemChange[]): Promise<void> {
  return watchFight(record, {
    title: '幻境',
    seconds: sysData.sysRotateTower.rotateTowerConfigRef.challengeTime,
    loaded: free,
    async ended(field, view, from) {
      const itemFlyPos = aboveHero(field);
      const entries = award.map(item => ({ item, itemFlyPos }));
      if (entries.length > 0) await dropItems(entries, from, field, view.dropItemPrefab, LIES);
    },
  });
}

/** The record makes its winner strong enough; he needs no further help. */
function free({ A, B }: FF): void {
  for (const unit of [A[0], B[0]]) {
    if (unit && (unit === A[0] || unit.monster?.monsterType === MonsterType.boss)) unit.lifePerc = 0;
  }
}
