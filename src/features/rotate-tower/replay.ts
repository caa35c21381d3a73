import { BattleResult, type FF } from '#battle/field/ff';
import { ffManage } from '#battle/field/ff-manage';
import { MonsterType } from '#battle/field/monster-rows';
import type { Vec3 } from '#engine/vec3';
import { CopyFightView } from '#features/copies/fight/copy-fight-view';
import { dropItems } from '#features/stages/drops';
import { aboveHero } from '#features/stages/fight/spoils';
import type { FightRecord } from '#messages/records/fight-record';
import type { ItemChange } from '#messages/records/item-change';
import { CCLog } from '#startup/cc-log';
import { sysData } from '#state/sys-data';

/** Seconds: until they fight, and from the end to its result. */
const BEFORE = 1.6;
const AFTER = 3;
/** Seconds for which rewards lie where they have fallen. */
const LIES = 2;

/**
 * Shows a fight that the server has decided, without holding anybody alive. Resolves when the field is gone; who does
 * not wait for the end sees no rewards fall.
 */
export async function recordFF(record: FightRecord, award: readonly ItemChange[]): Promise<void> {
  const field = await ffManage.load(record, 0, free, 'fight/jarFight');
  const view = field.node.getComponentInChildren(CopyFightView)!;
  const boss = field.B[0];
  const from = boss && { ...boss.node.worldPosition };
  if (boss?.monster?.monsterType === MonsterType.boss) {
    field.bindHpView(boss, view.bossHpView);
    view.bossHpView.node.active = true;
  }
  view.ff = field;
  view.titleLabel.text = '幻境';
  view.setMaxTime(sysData.sysRotateTower.rotateTowerConfigRef.challengeTime);
  view.isStartTime = false;
  return new Promise(resolve => {
    const end = async (place?: Vec3) => {
      if (field.node.ending) return;
      if (place && award.length > 0) await fall(field, view, award, place);
      field.node.destroy();
      resolve();
    };
    view.jumpCb = () => void end();
    view.timeOverCb = () => void end();
    field.finishCallback = result => {
      field.pause = true;
      CCLog('战斗结果:', result === BattleResult.win);
      field.scheduleOnce(() => void end(from), AFTER);
    };
    field.scheduleOnce(() => {
      field.pause = false;
      field.autoCamera = false;
    }, BEFORE);
  });
}

/** The record makes its winner strong enough; he needs no further help. */
function free({ A, B }: FF): void {
  for (const unit of [A[0], B[0]]) {
    if (unit && (unit === A[0] || unit.monster?.monsterType === MonsterType.boss)) unit.lifePerc = 0;
  }
}

function fall(field: FF, view: CopyFightView, award: readonly ItemChange[], from: Vec3): Promise<void> {
  const itemFlyPos = aboveHero(field);
  return dropItems(
    award.map(item => ({ item, itemFlyPos })),
    from,
    field,
    view.dropItemPrefab,
    LIES,
  );
}
