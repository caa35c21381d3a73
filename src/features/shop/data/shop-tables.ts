import type { PriceRow, ProbabilityRow } from '#features/shop/rows';
import type { Formulas } from '#tools/tables/formulas';
import { levels, tidy } from '#tools/tables/growth';
import { readTables } from '#tools/tables/read-tables';
import type { References } from '#tools/tables/references';

/** Yuan. */
const PRICES = [1, 3, 6, 12, 18, 25, 30, 45, 68, 98, 128, 198, 328, 648];

/** What vouchers may pay has the price itself as its id; what takes money alone stands this far behind. */
const MONEY_ONLY = 1000;

function recharge(): PriceRow[] {
  const row = (price: number, voucher: number) => ({
    id: voucher === 1 ? price : MONEY_ONLY + price,
    name: `${price}元礼包`,
    price,
    voucher,
  });
  return [1, 0].flatMap(voucher => PRICES.map(price => row(price, voucher)));
}

const DRAW_LEVELS = 10;
/** Each quality is so much rarer than the one before; a level brings them closer together. */
const rarity = (level: number) => 3.6 - 0.14 * (level - 1);

/** The best that can be drawn. */
const bestSkill = () => Math.max(...(readTables().skillRef ?? []).map(row => row.equipQualityId ?? 0));
const BEST_PET = 6;

function extractProbabilityRef(): ProbabilityRow[] {
  const weights = (level: number, best: number) =>
    levels(best).map(quality => Math.round(1_000_000 / rarity(level) ** (quality - 1)));
  const rows = (type: number, weightOf: (level: number) => number[]) =>
    levels(DRAW_LEVELS).map(level => ({
      type,
      level,
      extractLevelupTimes: tidy(60 * 1.7 ** (level - 1)),
      weight: weightOf(level),
    }));
  return [
    ...rows(1, level => weights(level, bestSkill())),
    // The last quality of pets is grown, never drawn.
    ...rows(2, level => [...weights(level, BEST_PET), 0]),
  ];
}

export const formulas = { recharge, extractProbabilityRef } satisfies Formulas;

export const references: References = [
  ['giftRef.price', 'recharge.id'],
  ['shopRef.rewards.0', 'itemRef.id'],
  ['shopRef.firstRewards.0', 'itemRef.id'],
  ['shopRef.prevId', 'shopRef.id'],
  ['ItemPriceRef.itemId', 'itemRef.id'],
  ['ItemPriceRef.costItemId', 'itemRef.id'],
  ['shopDataRef.functionId', 'FunctionOpenRef.refId'],
  ['selectGiftRef.id', 'shopRef.id'],
  ['selectGiftRef.selectReward', 'selectGiftRewardRef.id'],
  ['selectGiftRewardRef.reward.0', 'itemRef.id'],
  ['orderGift.group', 'orderGiftGroup.id'],
  ['orderGift.rewards.0', 'itemRef.id'],
  ['orderGift.price', 'recharge.id'],
];
