/*
 * Lets a simulated player request the monthly sign-in and every fund step, without checking first
 * what is due.
 */
import { tables } from '#server/tables';
import type { Habit } from '#tests/pace/habit';

const takesWhatIsFree: Habit = hero => {
  hero.ask('connector.sevenSignHandler.monthSign', {});
  for (const { id, step } of tables.fundRef ?? [])
    hero.ask('connector.shopHandler.fundGetReward', { id, step });
};

export default [takesWhatIsFree];
