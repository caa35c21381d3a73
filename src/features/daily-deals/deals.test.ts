/*
 * Checks when the daily deal has a red dot and when the flash sale has an entrance, with small
 * tables put in place of the real ones.
 */
import { expect, it } from 'vitest';
import { Functions } from '#state/public-def/functions';
import { isEntranceShown } from '#state/testing/entrance';
import { NOON, put, putTables, startStage } from '#state/testing/stage';
import { setServerOpenTime } from '#state/utils/server-time';
import { getDailyDealRed } from './deals';
import { dealOfDay } from './sys-daily-recharge';

const DAY = 86_400;
/**
 * Cargo 70 is the free one, as the shop below gives it the amount 0. It stands at place 1, so [0,
 * 1] means that it is taken, and day 4 lies just outside the range.
 */
const deals = [{ id: 1, day: [1, 3], cargo: [60, 70], bundle: 0 }] as const;

it.each([
  ['not yet asked for', 1, null, false],
  ['nothing known of today', 1, [], false],
  ['a free cargo waits', 1, [0, 0], true],
  ['it is taken', 1, [0, 1], false],
  ['no deal today', 4, [0, 0], false],
])('daily deal: %s', (_, day, dailyDealInfo, isRed) => {
  startStage().login();
  putTables({
    sysShop: { findByIdShopRef: (id: number) => ({ id, amount: id === 70 ? 0 : 6 }) },
    sysDailyRecharge: { today: dealOfDay(deals, day) },
  });
  // Day 1 opens the server at this noon, day 4 three days earlier.
  setServerOpenTime(NOON - (day - 1) * DAY);
  // The shop knows nothing of what is free.
  put({ dailyDealInfo, shop: { getBuyLimit: () => 0 } });
  expect(getDailyDealRed()).toBe(isRed);
});

// The quota is 3, so two bought leave one and the entrance stays; the third closes it.
it.each([
  [2, true],
  [3, false],
])('the flash sale is there until all is bought: %i of 3', (bought, isShown) => {
  startStage().login();
  putTables({ sysShop: { findByIdShopRef: () => ({ quotaNumber: 3 }) } });
  put({ shop: { getBuyLimit: () => bought } });
  expect(isEntranceShown(Functions.FLASH_SALE)).toBe(isShown);
});
