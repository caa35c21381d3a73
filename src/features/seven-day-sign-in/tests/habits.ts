/*
 * Lets a hero ask for the reward of every day in the table, whether or not that day has come.
 */
import { tables } from '#server/tables';
import type { Habit } from '#tests/pace/habit';

const signsIn: Habit = hero => {
  for (const { id } of tables.sevenSignAwardRef ?? [])
    hero.ask('connector.sevenSignHandler.onRequestSignReward', { id });
};

export default [signsIn];
