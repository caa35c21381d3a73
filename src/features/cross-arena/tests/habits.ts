import { contextOf } from '#server/context';
import { Functions } from '#state/public-def/functions';
import type { Habit } from '#tests/pace/habit';

/** Seconds. */
const FIGHT = 20;

/** In each round a fight: first those that give him his grade, then whom the server finds for him. */
const fightsForPlaces: Habit = hero => {
  if (!hero.isOpen(Functions.CROSS_ARENA)) return;
  const own = contextOf(hero.player).totals().fightScore;
  const isWin = (other: { fightScore?: unknown }) => Number(Number(other.fightScore) < own);
  const { robot: first } = hero.ask('cross.crossArenaHandler.getInfo', { startPos: 1, endPos: 1 }) ?? {};
  if (first) {
    if (hero.ask('cross.crossArenaHandler.stageInitEnd', { isWin: isWin(first) })) hero.away += FIGHT;
    return;
  }
  const reply = hero.ask('cross.crossArenaHandler.fight', { targetId: 0 });
  if (!reply) return;
  hero.away += FIGHT;
  const { robot } = reply;
  if (robot) hero.ask('cross.crossArenaHandler.fightEnd', { robotId: robot.id, isWin: isWin(robot) });
};

export default [fightsForPlaces];
