/*
 * Computes the reward table for the total paid: eight rising sums in a single group, with three
 * items for each.
 */
import type { RechargeStepRow } from '#features/recharge-steps/steps';
import { ItemIdStatic } from '#state/public-def/items';
import type { Formulas } from '#tools/tables/formulas';
import { tidy } from '#tools/tables/growth';
import type { References } from '#tools/tables/references';

const { ItemIdBox, ItemIdExtractPet, ItemIdExtractSkill, ItemIdGold } = ItemIdStatic;

const GROUP = 1;

/**
 * The position picks the extract: 6 at index 0 gives ceil(6 / 15) = 1 of `ItemIdExtractSkill`, 30
 * at index 1 gives 2 of `ItemIdExtractPet`. A sum inserted in the middle therefore swaps the kind
 * for the steps after it.
 */
const activityGenericRechargeActivityRef = (): RechargeStepRow[] =>
  [6, 30, 68, 128, 198, 328, 648, 1000].map((money, i) => ({
    group: GROUP,
    money,
    reward: [
      [ItemIdGold, tidy(15 * money)],
      [i % 2 === 0 ? ItemIdExtractSkill : ItemIdExtractPet, Math.ceil(money / 15)],
      [ItemIdBox, tidy(20 * money ** 0.6)],
    ],
  }));

export const formulas = { activityGenericRechargeActivityRef } satisfies Formulas;

export const references: References = [['activityGenericRechargeActivityRef.reward.0', 'itemRef.id']];
