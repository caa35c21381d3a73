/*
 * Acts for a simulated hero: he upgrades his artifact, asks for each unlock and star in the table,
 * then merges and wears soul stones. The requests go out without a check here of whether he can
 * pay.
 */
import { UpgradeKind } from '#features/artifacts/rows';
import { SOUL_TYPES } from '#features/artifacts/soul-stones';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { best, type Habit, repeat } from '#tests/pace/habit';

const forges: Habit = hero => {
  repeat(() => hero.ask('connector.godEquipHandler.onGodEquipUpgrade', { iType: UpgradeKind.most }));
  for (const { refId: id } of tables.deityEquipRef) {
    hero.ask('connector.godEquipHandler.onGodEquipUnlock', { id });
    hero.ask('connector.godEquipHandler.onGodEquipUpStar', { id });
  }
  for (const type of SOUL_TYPES) {
    hero.ask('connector.godEquipHandler.mergeSoulRef', { type });
    // Read after the merge, which can make a higher stone and leave entries with a count of 0.
    const own = hero.player.artifacts.refs_list.filter(each => each.refId === type && each.refNum);
    const [stone] = best(own, ({ refLv = 0 }) => refLv);
    if (stone) hero.ask('connector.godEquipHandler.replaceSoulRef', { type, lv: stone.refLv });
  }
};

export const levels = ({ artifacts }: Player): number => artifacts.n_lv ?? 0;

export default [forges];
