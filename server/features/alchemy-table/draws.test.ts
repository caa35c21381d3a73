/*
 * Plays the alchemy activity by its requests and holds the outcome against the tables and the help
 * text. `opt: 2` chooses the grand prizes and `opt: 1` opens places of the current ring; a request
 * that is not allowed answers undefined. The tests follow the rings in the player's live record,
 * and overwrite it where they need a certain state. The last test only calculates with the tables.
 */
import { expect, it, test } from 'vitest';
import { type AlchemyRecord, GRAND_PRIZES, POOLS } from '#features/alchemy-table/rows';
import type { ItemChange } from '#messages/records/item-change';
import { tables } from '#server/tables';
import { helpText, startDraws } from '#server/testing/draws';
import { HELP_VIEW_ID } from '#state/public-def/functions';
import { expectFairDraws } from '#tests/fair-draws';

const ALCHEMY = 2_100_001;
const ALCHEMY_COIN = 112_002;
const GOLD = 1006;

test('all closed places of an alchemy ring are equally likely, and each table brings all grand prizes', () => {
  const { option, recordOf, player } = startDraws({ [ALCHEMY_COIN]: 1_000_000 });
  const choose = () =>
    option(ALCHEMY, {
      opt: 2,
      maxRewards: [
        [0, 0],
        [1, 1],
        [3, 2],
      ],
    });
  choose();
  const record = recordOf<AlchemyRecord>(ALCHEMY);
  const odds = Object.fromEntries(Array.from({ length: 12 }, (_, place) => [place, 100 / 12]));
  const prizes: number[] = [];
  expectFairDraws({
    odds,
    // One sample is a whole table. Only its first place is compared with the odds, while all 12
    // are still closed; the rest is emptied so that the next sample starts on a full ring again.
    draw() {
      const first = option(ALCHEMY, { opt: 1, num: 1 });
      const won: ItemChange[] = [...first.maxReward];
      const place = String(first.data.round_ids[0]);
      let draws = 1;
      do {
        // `round` counts from 0, `pool` from 1.
        const { length } = tables.activityGenericRotateRef!.find(
          row => row.pool === record.round + 1,
        )!.reward;
        // Five at once, or the rest when fewer are left. The 12 places go as 1, 5, 5 and 1, the
        // later rings of 8, 6 and 3 as 5 and 3, 5 and 1, and 3.
        const num = Math.min(5, length - record.round_ids.length);
        const reply = option(ALCHEMY, { opt: 1, num });
        // All of them have come before the end: the rest of the last ring takes new ones.
        if (reply) won.push(...reply.maxReward);
        else expect(choose()).toBeTruthy();
        // A refused request has opened nothing; after the new choice the loop asks for the same
        // places again.
        draws += reply ? num : 0;
      } while (record.round > 0 || record.round_ids.length > 0);
      expect(draws).toBe(29);
      prizes.push(won.length);
      return place;
    },
  });
  // The least of all tables, since a new choice in the last ring can bring some of them more.
  expect(Math.min(...prizes)).toBe(GRAND_PRIZES);
  // A thousand tables at 61 coins each, as a place costs 1, 2, 3 or 5 by its ring.
  expect(player.items[ALCHEMY_COIN]).toBe(1_000_000 - 1000 * (12 + 8 * 2 + 6 * 3 + 3 * 5));
});

test('an alchemy draw brings a grand prize as often as players are told', () => {
  // Enough for 5000 draws at one coin each, the price in the first ring.
  const { option, recordOf } = startDraws({ [ALCHEMY_COIN]: 10_000 });
  // The pairs [0, 0], [0, 1] and [0, 2].
  option(ALCHEMY, { opt: 2, maxRewards: [0, 0, 0, 1, 0, 2] });
  // Copied here and again before each draw, so that no draw changes the starting state. Each
  // sample is then the first place of a new table.
  const fresh = structuredClone(recordOf<AlchemyRecord>(ALCHEMY));
  // In percent, like the odds below. If the text no longer has this wording, the test fails here.
  const grand = Number(/另有([\d.]+)%/.exec(helpText(HELP_VIEW_ID.alchemy_table))![1]);
  expectFairDraws({
    odds: { grand, none: 100 - grand },
    draw() {
      Object.assign(recordOf<AlchemyRecord>(ALCHEMY), structuredClone(fresh));
      return option(ALCHEMY, { opt: 1, num: 1 }).maxReward.length > 0 ? 'grand' : 'none';
    },
    draws: 5000,
  });
});

// Pairs may also come as one flat list, so five numbers leave the last pair without its second
// half.
it.each<[what: string, actId: number, request: object]>([
  ['too few grand prizes', ALCHEMY, { opt: 2, maxRewards: [[0, 0]] }],
  ['a grand prize twice', ALCHEMY, { opt: 2, maxRewards: Array(3).fill([0, 0]) }],
  ['half a grand prize', ALCHEMY, { opt: 2, maxRewards: [0, 0, 0, 1, 0] }],
  ['two places of a ring', ALCHEMY, { opt: 1, num: 2 }],
])('who asks for %s gets nothing and pays nothing', (_, actId, request) => {
  // Two places of the first ring would cost 2 coins, so the last case is not refused for want of
  // coins.
  const { option, player } = startDraws({ [ALCHEMY_COIN]: 50 });
  const before = structuredClone(player.items);
  expect(option(actId, request)).toBeUndefined();
  expect(player.items).toEqual(before);
});

test('the last ring is drawn only for grand prizes, and a choice holds once one has been won', () => {
  const { option, recordOf } = startDraws({ [ALCHEMY_COIN]: 1000 });
  expect(option(ALCHEMY, { opt: 1, num: 5 })).toBeTruthy();
  const record = recordOf<AlchemyRecord>(ALCHEMY);
  // Puts the player at the start of the last ring without playing the others. He has chosen no
  // grand prizes yet, so even one place is refused.
  Object.assign(record, { round: POOLS - 1, round_ids: [] });
  expect(option(ALCHEMY, { opt: 1, num: 1 })).toBeUndefined();
  const maxRewards = [
    [3, 0],
    [3, 1],
    [2, 0],
  ];
  expect(option(ALCHEMY, { opt: 2, maxRewards })).toBeTruthy();
  // Marks one of the three as won, which leaves two for the draw below.
  record.select_reward_ids = [1];
  expect(option(ALCHEMY, { opt: 2, maxRewards: [] })).toBeUndefined();
  // Opens the whole last ring, so the table starts over: first ring, nothing open, nothing won.
  // The choice itself stays.
  const { data, maxReward } = option(ALCHEMY, { opt: 1, num: 3 });
  expect(maxReward.length).toBe(2);
  expect([data.select_rewards, record.round, record.round_ids, record.select_reward_ids]).toEqual([
    ...[maxRewards, 0, [], []],
  ]);
});

test('gold for alchemy brings back less gold', () => {
  const { activityGenericRotateRef: rings = [], activityGenericRotateRewardRef: choices = [] } = tables;
  const { amount, rewards } = tables.shopRef.find(
    row => row.itemId === GOLD && row.rewards[0]![0] === ALCHEMY_COIN,
  )!;
  // Gold for one coin: a row that gives 10 coins for 100 gold makes 10.
  const price = amount / rewards[0]![1];
  const goldIn = (list: readonly (readonly number[])[]) =>
    list.reduce((sum, [itemId, count = 0]) => sum + (itemId === GOLD ? count : 0), 0);
  for (const day of new Set(rings.map(({ areaDay }) => areaDay))) {
    const ofDay = rings.filter(({ areaDay }) => areaDay === day);
    // What it costs to open each place of the day's rings once, turned from coins into gold.
    const paid = ofDay.reduce((sum, { cost, reward }) => sum + cost[1]! * reward.length, 0) * price;
    // All grand prizes of the day count as won, though a choice names only three.
    const won = [...ofDay, ...choices.filter(({ areaDay }) => areaDay === day)].map(({ reward }) =>
      goldIn(reward),
    );
    expect(won.reduce((sum, gold) => sum + gold, 0)).toBeLessThan(paid);
  }
});
