/*
 * Checks that the odds of the treasure agree with what players are told, and that a draw asked for
 * wrongly gives no answer and costs nothing.
 */
import { expect, it, test } from 'vitest';
import { tables } from '#server/tables';
import { expectToldOdds, startDraws } from '#server/testing/draws';

const TREASURE = 1_400_001;
const COIN = 112_003;
const [GREAT_TREASURE, MIDDLE_TREASURE] = [1401, 1402];

test('the treasure keeps what players are told of the odds', () => {
  expectToldOdds(TREASURE, COIN, [GREAT_TREASURE, MIDDLE_TREASURE], 1032, tables.linglongTreasureRef!, 80);
});

it.each<[what: string, actId: number, request: object]>([
  ['without a choice', TREASURE, { opt: 1, num: 1 }],
  ['a choice that there is not', TREASURE, { opt: 3, confId: GREAT_TREASURE, selectId: 6 }],
  ['a choice where there is none', TREASURE, { opt: 3, confId: 1403, selectId: 0 }],
])('who asks for %s gets nothing and pays nothing', (_, actId, request) => {
  const { option, player } = startDraws({ [COIN]: 50 });
  // A copy is needed because `items` may be changed in place; compared with itself it would match
  // after any payment.
  const before = structuredClone(player.items);
  expect(option(actId, request)).toBeUndefined();
  expect(player.items).toEqual(before);
});
