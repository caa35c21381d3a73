import { SysWildBoss } from '#features/wild-boss/sys-wild-boss';
import { contextOf } from '#server/context';
import { tables } from '#server/tables';
import { Functions } from '#state/public-def/functions';
import type { Habit } from '#tests/pace/habit';

const { soloBossConfigList } = new SysWildBoss(tables);

/** Who is so many times as good as the weakest who has ever beaten a boss beats it for sure. */
const SURE = 5;
/** Seconds of such a fight. */
const FIGHT = 25;

const climbs: Habit = hero => {
  if (!hero.isOpen(Functions.SOLO_BOSSES)) return;
  if (hero.ask('connector.copyHandler.soloBossSweep', {})) return;
  const { solo } = hero.player;
  const next = soloBossConfigList.find(({ id }) => id === (solo?.highest ?? 0) + 1);
  if (!next || contextOf(hero.player).totals().fightScore < SURE * next.leastScore) return;
  if (hero.ask('connector.copyHandler.soloBossFightEnd', { id: next.id })) hero.away += FIGHT;
};

export default [climbs];
