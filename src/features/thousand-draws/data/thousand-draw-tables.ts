/*
 * Names the columns that hold ids, and the table each id points to.
 */
import type { References } from '#tools/tables/references';

export const references: References = [
  ['thousandLottery.reward.0', 'itemRef.id'],
  ['thousandLotteryRewardRef.reward.0', 'itemRef.id'],
  ['thousandLotteryTableRef.reward', 'thousandLotteryRewardRef.id'],
];
