import { contextOf } from '#server/context';
import { Functions } from '#state/public-def/functions';
import type { Habit } from '#tests/pace/habit';

const FIRST = 50;

/** First the fights that give him his grade, then those against weaker players near him. */
const fightsForPlaces: Habit = hero => {
  if (!hero.isOpen(Functions.CROSS_ARENA)) return;
  const info = hero.ask('cross.crossArenaHandler.getInfo', { startPos: 1, endPos: FIRST });
  if (!info) return;
  const own = contextOf(hero.player).totals().fightScore;
  const { robot, list = [] } = info;
  if (robot)
    hero.ask('cross.crossArenaHandler.fightEnd', {
      robotId: robot.id,
      isWin: Number(Number(robot.fightScore) < own),
    });
  for (const { id = 0, fightScore } of list)
    if (id !== hero.player.id && Number(fightScore) < own)
      if (!hero.ask('cross.crossArenaHandler.fight', { targetId: id })) break;
};

export default [fightsForPlaces];
