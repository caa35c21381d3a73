import { tables } from '#server/tables';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import type { Habit } from '#tests/pace/habit';
import { SysWildBoss } from '../sys-wild-boss';

const { wildBossConfigList } = new SysWildBoss(tables);
/** Seconds of a visit, in which he strikes once. */
const VISIT = 15;

/** He joins the others at the strongest boss that is open to him, until he has been rewarded often enough. */
const huntsWithOthers: Habit = hero => {
  if (!hero.isOpen(Functions.WILD_BOSSES)) return;
  hero.ask('cross.wildBossHandler.getList', { layer: [] });
  hero.ask('connector.copyHandler.wildBossGetReward', {});
  if (hero.held(ItemIdStatic.ItemIdWildBossRank) < 1) return;
  const isThere = wildBossConfigList
    .toReversed()
    .some(({ id }) => hero.ask('cross.wildBossHandler.enter', { id }));
  if (isThere && hero.ask('cross.wildBossHandler.fightBoss', {})) hero.away += VISIT;
};

export default [huntsWithOthers];
