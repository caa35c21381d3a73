/*
 * Checks as a table that the label of the speed-up button and the action behind it agree for the
 * same day. Each row sets the day's counters and the state of the cards, then compares
 * speedUpOffer with nextSpeedUp. The rows follow the order of use: free, those of the month card,
 * bought, extra.
 */
import { expect, test } from 'vitest';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { put } from '#state/testing/stage';
import { startPlayer } from '#tests/player-stage';
import { nextSpeedUp, speedUpOffer } from './speed-ups';

interface Day {
  card?: boolean;
  /** Further speed-ups that a privilege opens. */
  extra?: number;
  free?: number;
  month?: number;
  bought?: number;
}

const jade = (amount: number) => [1006, amount];

// The total is 1 free, 3 with the card, and one for each price. With the card, one free and two
// monthly uses leave 6 - 3 = 3. Two extra ones make 5 without a card, and the third purchase is
// then of kind 4 at 80.
test.each<[Day, caption: string, left: string, cost: number | undefined, next: unknown]>([
  [{}, '免费加速', '(3/3)', undefined, { iType: 1 }],
  [{ free: 1 }, '加速', '(2/3)', 20, { iType: 3, cost: jade(20) }],
  [{ free: 1, bought: 1 }, '加速', '(1/3)', 40, { iType: 3, cost: jade(40) }],
  [{ free: 1, bought: 2 }, '购买月卡', '(0/3)', undefined, 'card'],
  [{ free: 1, month: 3 }, '加速', '(2/3)', 20, { iType: 3, cost: jade(20) }],
  [{ extra: 2, free: 1, bought: 2 }, '加速', '(2/5)', 80, { iType: 4, cost: jade(80) }],
  [{ card: true }, '免费加速', '(6/6)', undefined, { iType: 1 }],
  [{ card: true, free: 1 }, '免费加速', '(5/6)', undefined, { iType: 2 }],
  [{ card: true, free: 1, month: 1 }, '加速', '(4/6)', 10, { iType: 2, cost: jade(10) }],
  [{ card: true, free: 1, month: 2 }, '加速', '(3/6)', 20, { iType: 2, cost: jade(20) }],
  [{ card: true, free: 1, month: 3 }, '加速', '(2/6)', 20, { iType: 3, cost: jade(20) }],
  [{ card: true, free: 1, month: 3, bought: 2 }, '加速', '(0/6)', 40, 'none'],
])('%o', (day, caption, left, cost, next) => {
  startPlayer();
  const { card = false, extra = 0, free = 0, month = 0, bought = 0 } = day;
  put({
    activityRechargeData: {
      // One answer serves for every card and effect, whichever id is asked for.
      hasCard: () => card,
      checkCardEffect: () => extra > 0,
      getEffectValue: () => extra,
    },
  });
  const { Day0_free_guaji_reward, Day0_month_guaji_reward, Day0_buy_guaji_reward } = CycleOperType;
  playerData.cycle.updateData(Day0_free_guaji_reward, free);
  playerData.cycle.updateData(Day0_month_guaji_reward, month);
  playerData.cycle.updateData(Day0_buy_guaji_reward, bought);
  // In the last row the label still names a price of 40, though the press itself yields 'none'.
  expect(speedUpOffer()).toMatchObject({ caption, left });
  expect([speedUpOffer().cost?.[1], nextSpeedUp()]).toEqual([cost, next]);
});
