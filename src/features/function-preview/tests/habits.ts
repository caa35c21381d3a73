/*
 * Has a player ask for the gift of each preview, one request per id, opened or not.
 */
import { tables } from '#server/tables';
import type { Habit } from '#tests/pace/habit';

const takesGiftsOfFunctions: Habit = hero => {
  for (const { Id } of tables.systemForecastRef ?? [])
    hero.ask('connector.playerHandler.systemForecastGet', { id: `${Id}` });
};

export default [takesGiftsOfFunctions];
