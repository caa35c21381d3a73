/*
 * Asks for the reward of each activity row, without looking whether it is due.
 */
import { tables } from '#server/tables';
import type { Habit } from '#tests/pace/habit';

const takesGiftsOfTheGuild: Habit = hero => {
  for (const { id } of tables.guildActivityRef ?? [])
    hero.ask('connector.guildPlayerHandler.onGetScoreReward', { id });
};

export default [takesGiftsOfTheGuild];
