/*
 * Makes a simulated hero ask to join once the tournament is open.
 */
import { Functions } from '#state/public-def/functions';
import type { Habit } from '#tests/pace/habit';

const signsUp: Habit = hero => {
  if (hero.isOpen(Functions.TOURNAMENT)) hero.ask('area.occupationPvPHandler.joinAreaOccPvP', {});
};

export default [signsUp];
