/*
 * Asks the server, through `repeat`, to refine each entry of the handbook table.
 */
import { tables } from '#server/tables';
import { type Habit, repeat } from '#tests/pace/habit';

const refines: Habit = hero => {
  for (const { id } of tables.HandbookAllRef ?? [])
    repeat(() => hero.ask('connector.handbookHandler.onHandBookRefine', { id }));
};

export default [refines];
