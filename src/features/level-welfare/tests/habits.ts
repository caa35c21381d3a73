/*
 * Has a test player ask for the reward of each row, whatever his level.
 */
import { tables } from '#server/tables';
import type { Habit } from '#tests/pace/habit';

const takesGiftsOfLevels: Habit = hero => {
  for (const { id } of tables.LvWelfareAwardRef ?? [])
    hero.ask('connector.playerHandler.lvRewardGet', { id });
};

export default [takesGiftsOfLevels];
