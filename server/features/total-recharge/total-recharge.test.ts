/*
 * Expects a payer to be refused a step he has not reached.
 */
import { refusesToPayers } from '#server/testing/payer';

refusesToPayers([
  ['a step of the day that is not reached', 'connector.shopHandler.foreverExpenseReward', { id: 2 }],
]);
