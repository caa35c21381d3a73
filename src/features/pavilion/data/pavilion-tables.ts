/*
 * Builds the check-in table for three rounds by formula, one row for each day, and exports it with
 * the links from gift and commodity columns to item ids.
 */
import type { CheckinRow } from '#features/pavilion/rows';
import { ItemIdStatic } from '#state/public-def/items';
import type { Formulas } from '#tools/tables/formulas';
import { levels } from '#tools/tables/growth';
import type { References } from '#tools/tables/references';

const { ItemIdBox, ItemIdExtractPet, ItemIdExtractSkill, ItemIdGold, ItemIdGoldEx, ItemIdSpeedUp } =
  ItemIdStatic;

/** Days of the rounds. */
const ROUNDS = [7, 10, 14];

/** The usual gifts take turns; a round ends with vouchers. */
function ContinuousCheckinRef(): CheckinRow[] {
  const gifts = [
    [ItemIdBox, 20],
    [ItemIdSpeedUp, 2],
    [ItemIdGold, 30],
    [ItemIdExtractSkill, 1],
    [ItemIdExtractPet, 1],
  ] as const;
  return ROUNDS.flatMap((length, i) =>
    levels(length).map((days): CheckinRow => {
      // Days count from 1, so day 6 gives (6 - 1) % 5 = 0 and starts the gifts over.
      const [itemId, amount] = gifts[(days - 1) % gifts.length]!;
      const isLast = days === length;
      // Amounts grow with the round: a box gift of 20 becomes 40 in round 2. The last days give 2,
      // 3 and 4 vouchers.
      return { stage: i + 1, days, gift: [isLast ? [ItemIdGoldEx, 2 + i] : [itemId, amount * (i + 1)]] };
    }),
  );
}

export const formulas = { ContinuousCheckinRef } satisfies Formulas;

export const references: References = [
  ['DailyPropsRef.commodity.0', 'itemRef.id'],
  ['ContinuousCheckinRef.gift.0', 'itemRef.id'],
];
