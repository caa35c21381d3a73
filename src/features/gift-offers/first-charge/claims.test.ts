/*
 * Runs the dot check of the first charge on records of different age and progress, each put into a
 * stage started for it.
 */
import { expect, it } from 'vitest';
import { MET, NOON, put, putTables, startStage, UNMET } from '#state/testing/stage';
import { checkFirstRechargeRed } from './claims';

const DAY = 86_400;

it.each([
  ['no offer', undefined, false],
  ['not bought', [10001, NOON, 0], false],
  ['bought today', [10001, NOON, 1], true],
  ['bought today, first day claimed', [10001, NOON, 1, 1], false],
  ['the next day', [10001, NOON - DAY, 1, 1], true],
  ['the third day, whose condition is open', [10001, NOON - 2 * DAY, 1, 1, 2], false],
  ['all claimed', [10001, NOON - 9 * DAY, 1, 1, 2, 3], false],
])('first charge: %s', (_, shouchong, isRed) => {
  startStage().login();
  // Index 2 belongs to day 3: its unmet condition keeps the dot off although two days have passed.
  putTables({ sysShop: { shopConRef: { firstRechargeCondition1: [[], [MET], [UNMET]] } } });
  put({ role: { _roleData: { shouchong } } });
  expect(checkFirstRechargeRed()).toBe(isRed);
});
