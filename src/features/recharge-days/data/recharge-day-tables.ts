/*
 * Computes the reward table for paying on several days: two sums and five day counts give ten rows
 * in a single group.
 */
import type { RechargeDaysRow } from '#features/recharge-days/tiers';
import { ItemIdStatic, type ItemPair } from '#state/public-def/items';
import type { Formulas } from '#tools/tables/formulas';
import { tidy } from '#tools/tables/growth';
import type { References } from '#tools/tables/references';

const { ItemIdExtractPet, ItemIdExtractSkill, ItemIdGold } = ItemIdStatic;

const GROUP = 1;

/** A sum to be paid on several days. Whoever pays more at once gets more for it. */
function activityGenericRechargeRef(): RechargeDaysRow[] {
  // Gold grows with the root of the days, the extract in step with them and rounded up. For 6 yuan
  // on 3 days that is ceil(18 / 12) = 2 of `ItemIdExtractSkill`, because 3 is odd.
  const rewardOf = (money: number, day: number): ItemPair[] => [
    [ItemIdGold, tidy(20 * money * day ** 0.5)],
    [day % 2 === 1 ? ItemIdExtractSkill : ItemIdExtractPet, Math.ceil((money * day) / 12)],
  ];
  // Rows of one sum stand together by rising days; the lookups filter and so keep this order.
  return [6, 30].flatMap(money =>
    [1, 2, 3, 5, 7].map(day => ({ group: GROUP, money, day, reward: rewardOf(money, day) })),
  );
}

export const formulas = { activityGenericRechargeRef } satisfies Formulas;

export const references: References = [['activityGenericRechargeRef.reward.0', 'itemRef.id']];
