/*
 * Plays the activity through an in-process server and compares it with the game's own tables and
 * help text. The first test empties the first wheel again and again, the second calls `earnedAt`
 * directly, and the third tries to buy gifts on both sides of the stage that opens them. `start`
 * gives each player a stage, the matching task value and tickets.
 */
import { expect, test } from 'vitest';
import type { ThousandRecord } from '#features/thousand-draws/rows';
import { earnedAt } from '#features/thousand-draws/rules';
import { tables } from '#server/tables';
import { Friend } from '#server/testing/friend';
import { startServerInProcess } from '#server/testing/in-process';
import { rechargeType } from '#state/public-def/recharge';
import { TaskConditionType } from '#state/public-def/tasks';
import { expectFairDraws } from '#tests/fair-draws';

const THOUSAND = 300_001;
const TICKET = 112_015;
const [DAILY_GIFT, PAID_GIFT] = [15_001, 15_002];

function start(stageId: number) {
  const ann = new Friend(startServerInProcess({ seed: 3 }), 'ann');
  const { info, items } = ann.player;
  Object.assign(info, { stageId });
  info.taskConditions = { ...info.taskConditions, [TaskConditionType.value_stagePass]: stageId - 1 };
  // Enough for the fairness test, whose 120 draws of eight plays make 960 plays on one player.
  items[TICKET] = 1000;
  return ann;
}

/** Of each prize of a new wheel, as players are told. */
const { text } = tables.HelpTipsRef.find(({ refId }) => refId === 1052)!;
/**
 * The first percentage in the text is taken, and it serves for all eight places.
 */
const odds = Number(/([\d.]+)%/.exec(text)![1]);

test('what is left on a wheel is equally likely, and each round brings all of it', () => {
  const { ask, player } = start(10_016);
  const prizes = tables.thousandLotteryTableRef![0]!.reward.map(
    id => tables.thousandLotteryRewardRef!.find(row => row.id === id)!.reward[0]!,
  );
  /** Gives the place of the prize. */
  const play = () => {
    const request = { actId: THOUSAND, requestContent: JSON.stringify({ opt: 2 }) };
    const { responseContent } = ask('connector.gActivityHandler.onActivityOption', request);
    const [{ itemId, amount }] = JSON.parse(responseContent!).lotteryRewards;
    // The answer names no place, so item and amount together must tell the prizes apart; an
    // unknown prize gives -1 and fails the check of the places.
    return prizes.findIndex(prize => prize[0] === itemId && prize[1] === amount);
  };
  expectFairDraws({
    odds: Object.fromEntries(Array.from({ length: 8 }, (_, place) => [place, odds])),
    draw() {
      const record = player.activities?.[THOUSAND]?.record as ThousandRecord | undefined;
      // Puts the player back on a full first wheel. Before the very first play there is no record
      // yet, and none is needed.
      if (record) record.lotteryData = { round: 1, cycle: 1, count: 0, rewards: [] };
      const won = Array.from({ length: 8 }, play);
      expect(won.toSorted()).toEqual([0, 1, 2, 3, 4, 5, 6, 7]);
      // Only the first play has all eight places to choose from, so only that one is counted for
      // the odds.
      return String(won[0]);
    },
    draws: 120,
  });
});

test('each round counts its stage rewards from a stage of its own, after those of the rounds before', () => {
  const rounds = tables.thousandLotteryTableRef!;
  const earned = (round: number) =>
    [10_017, 10_041, 10_046, 10_081, 10_099].map(stage => earnedAt(rounds, rounds[round - 1]!, stage));
  // At stage 10046 the first round stays at its 8, while the second has those 8 and one of its
  // own, which makes 9.
  expect([earned(1), earned(2)]).toEqual([
    [3, 8, 8, 8, 8],
    [8, 8, 9, 16, 16],
  ]);
});

test('its gifts are sold only to those who have come so far', () => {
  const buy = ({ ask }: Friend) =>
    [
      ask('connector.shopHandler.shopBuy', { shopId: DAILY_GIFT, times: 1 }),
      ask('connector.shopHandler.rechargeCreate', { type: rechargeType.shopGift, typeId: PAID_GIFT }),
    ].map(({ errorCode }) => !errorCode);
  expect([start(10_015), start(10_016)].map(buy)).toEqual([
    [false, false],
    [true, true],
  ]);
});
