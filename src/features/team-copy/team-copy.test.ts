/*
 * Checks the rules of the team copy on plain data, with no screen opened. The table runs `startOf`
 * through its refusals and both values of `isAsked`, and the second test splits one reply into
 * flagged rewards and a percentage.
 */
import { expect, it } from 'vitest';
import { rewardList } from '#features/copies/rewards/reward-list';
import { type Mate, startOf } from './start-rules';

/**
 * He is not ready in any case, and still may begin: readiness is asked only of the others.
 */
const own: Mate = { isOwn: true, isReady: false, isAssisting: false };
const mate: Mate = { isOwn: false, isReady: true, isAssisting: false };
const helper: Mate = { ...mate, isAssisting: true };
const ownHelper: Mate = { ...own, isAssisting: true };

it.each<[string, Mate[], number, object]>([
  ['alone as a helper', [ownHelper], 3, { fault: '助战状态下无法单人挑战' }],
  ['a team of helpers', [ownHelper, helper], 3, { fault: '队伍不能全为助战玩家' }],
  ['without a ticket among helpers', [own, helper], 0, { fault: '门票不足', lacksTicket: true }],
  ['without a ticket beside somebody who pays', [own, mate], 0, { isAsked: true }],
  ['without a ticket in a full team', [own, mate, helper], 0, { isAsked: false }],
  ['before all are ready', [own, { ...mate, isReady: false }, mate], 3, { fault: '请等待队员准备' }],
  ['a full team', [own, mate, helper], 3, { isAsked: false }],
  ['alone', [own], 1, { isAsked: true }],
])('%s', (_, mates, tickets, start) => {
  // More than one mate counts as a team here, so the demand for readiness applies only then.
  expect(startOf(mates, mates.length > 1, tickets, '门票')).toEqual(start);
});

it('lists rewards by what has brought them', () => {
  const reply = {
    baseRewards: [{ itemId: 1, amount: 7 }],
    totalRewards: [
      { itemId: 1, amount: 10 },
      { itemId: 2, amount: 3 },
    ],
    baseAdd: 20_000,
    extendPercs: [30_000],
    buyPercs: [100_000],
    teamAdd: 0,
  };
  const flagged = (isBuy: boolean) =>
    rewardList(reply, isBuy).rewards.map(({ amount, flagType }) => [amount, flagType]);
  // The 10 of item 1 are split into 7, 1 and 2. Item 2 is missing from `baseRewards` and carries
  // no flag.
  expect(flagged(false)).toEqual([
    [7, 1],
    [1, 2],
    [2, 3],
    [3, undefined],
  ]);
  expect(flagged(true)[3]).toEqual([7, 4]);
  // (20,000 + 30,000) / 1,000 gives 50; a bought card adds the 100,000 of `buyPercs` and makes it
  // 150.
  expect([rewardList(reply, false).percent, rewardList(reply, true).percent]).toEqual([50, 150]);
});
