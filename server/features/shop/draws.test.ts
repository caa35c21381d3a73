/*
 * Checks the prize draws of activities, relics and sprites through the requests that a client
 * sends. Several tests draw a great many times and compare the counts with the odds in the help
 * texts or tables; the others look at refusals, limits and changes of state. `start` gives each of
 * them a fresh player, with `option` to operate an activity and `recordOf` to reach its stored
 * record. Some tests write to that record to get to a rare state quickly.
 */
import { expect, it, test } from 'vitest';
import { type AlchemyRecord, GRAND_PRIZES, POOLS } from '#features/alchemy-table/rows';
import type { PrizeDrawRecord } from '#features/prize-draws/rows';
import { EPIC, RelicPool } from '#features/relics/rows';
import { SysRelique } from '#features/relics/sys-relique';
import type { ItemChange } from '#messages/records/item-change';
import { clear, sprites } from '#server/features/soul-sprites/sprites';
import { tables } from '#server/tables';
import { Friend } from '#server/testing/friend';
import { startServerInProcess } from '#server/testing/in-process';
import { HELP_VIEW_ID } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { expectFairDraws, oddsIn } from '#tests/fair-draws';

const [ASTROLOGY, TREASURE, ALCHEMY] = [3_000_001, 1_400_001, 2_100_001];
const [ALCHEMY_COIN, COIN, STONE, GOLD] = [112_002, 112_003, 112_005, 1006];
const [STAR_CHOICE, GREAT_TREASURE, MIDDLE_TREASURE] = [3001, 1401, 1402];

/** Somebody to whom all draws are open, with a lot of items. */
function start(items: Record<number, number> = {}) {
  // The fixed seed gives the same draws in each run, so a statistical test does not fail by chance
  // now and then.
  const friend = new Friend(startServerInProcess({ seed: 7 }), 'ann');
  friend.player.info.level = 20;
  Object.assign(friend.player.items, items);
  // Request and reply are JSON strings inside the message. A refusal becomes undefined, which the
  // tests below use as their sign of one.
  const option = (actId: number, request: object) => {
    const requestContent = JSON.stringify(request);
    const { errorCode, responseContent } = friend.ask('connector.gActivityHandler.onActivityOption', {
      actId,
      requestContent,
    });
    return errorCode ? undefined : JSON.parse(responseContent!);
  };
  // Gives the stored record itself, not a copy: tests see later draws in it and can change it for
  // the server.
  const recordOf = <Record>(actId: number) => friend.player.activities[actId]!.record as Record;
  return { ...friend, option, recordOf };
}

const helpText = (id: number) => tables.HelpTipsRef.find(({ refId }) => refId === id)!.text;

test.each([
  ['the stars', ASTROLOGY, STONE, [STAR_CHOICE], 1031, undefined],
  ['the treasure', TREASURE, COIN, [GREAT_TREASURE, MIDDLE_TREASURE], 1032, 80],
])('%s keep what players are told of the odds', (_, actId, item, choices, help, within) => {
  const { option } = start({ [item]: 3000 });
  // The choices have to be made before the first draw; a case further down shows that a draw
  // without one is refused.
  for (const confId of choices) option(actId, { opt: 3, confId, selectId: 0 });
  const rows = [...tables.activityGenericStarRewardRef!, ...tables.linglongTreasureRef!];
  // Turns a drawn row into the name that the help text uses, since the counts are compared by
  // name. Rows with several rewards are the player's own choices and have no single item to be
  // named after.
  const nameOf = (id: number) => {
    const { reward } = rows.find(row => row.id === id)!;
    if (reward.length > 1) return id === MIDDLE_TREASURE ? '自选奖励' : '自选大奖';
    return tables.itemRef.find(row => row.id === reward[0]![0])!.name;
  };
  expectFairDraws({
    odds: oddsIn(helpText(help)),
    draw: () => nameOf(option(actId, { opt: 1, num: 1 }).randIds[0]),
    sure: within ? { prize: '自选大奖', within } : undefined,
    draws: 3000,
  });
});

test('all closed places of an alchemy ring are equally likely, and each table brings all grand prizes', () => {
  const { option, recordOf, player } = start({ [ALCHEMY_COIN]: 1_000_000 });
  // Each pair is a ring and a prize in it, both counted from 0. Three different pairs make a valid
  // choice.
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
  // Twelve places with 100 / 12, about 8.33 percent, each.
  const odds = Object.fromEntries(Array.from({ length: 12 }, (_, place) => [place, 100 / 12]));
  const prizes: number[] = [];
  expectFairDraws({
    odds,
    // One sample is a whole table: the place of its first draw is what is counted, and the rest is
    // played to the end so that the next sample starts on a full first ring.
    draw() {
      const first = option(ALCHEMY, { opt: 1, num: 1 });
      const won: ItemChange[] = [...first.maxReward];
      const place = String(first.data.round_ids[0]);
      let draws = 1;
      do {
        // `round` counts from 0 and `pool` from 1.
        const { length } = tables.activityGenericRotateRef!.find(
          row => row.pool === record.round + 1,
        )!.reward;
        // Five places at a time, or what is left. After the first single draw the ring of 12 goes
        // in steps of 5, 5 and 1, the ring of 8 in 5 and 3.
        const num = Math.min(5, length - record.round_ids.length);
        const reply = option(ALCHEMY, { opt: 1, num });
        // All of them have come before the end: the rest of the last ring takes new ones.
        if (reply) won.push(...reply.maxReward);
        else expect(choose()).toBeTruthy();
        // A refused request has opened no place, so only the new choice was made and the loop
        // tries again.
        draws += reply ? num : 0;
      } while (record.round > 0 || record.round_ids.length > 0);
      // The rings have 12, 8, 6 and 3 places, 29 together.
      expect(draws).toBe(29);
      prizes.push(won.length);
      return place;
    },
  });
  // A table can bring more than the chosen number, as a new choice may be needed in the last ring,
  // so the smallest count is compared.
  expect(Math.min(...prizes)).toBe(GRAND_PRIZES);
  // A place costs 1, 2, 3 or 5 coins depending on its ring, so a table costs 12 + 16 + 18 + 15 =
  // 61, and 1000 tables cost 61,000.
  expect(player.items[ALCHEMY_COIN]).toBe(1_000_000 - 1000 * (12 + 8 * 2 + 6 * 3 + 3 * 5));
});

test('an alchemy draw brings a grand prize as often as players are told', () => {
  // The same choice as a flat list, which the server takes as well as nested pairs.
  const { option, recordOf } = start({ [ALCHEMY_COIN]: 10_000 });
  // The pairs [0, 0], [0, 1] and [0, 2].
  option(ALCHEMY, { opt: 2, maxRewards: [0, 0, 0, 1, 0, 2] });
  // Copied after the choice and before any draw, so it holds a full first ring with the prizes
  // chosen.
  const fresh = structuredClone(recordOf<AlchemyRecord>(ALCHEMY));
  const grand = Number(/另有([\d.]+)%/.exec(helpText(HELP_VIEW_ID.alchemy_table))![1]);
  expectFairDraws({
    odds: { grand, none: 100 - grand },
    draw() {
      // Puts the record back before each draw, so that all draws have the same odds. Each needs a
      // new clone, or the draw would change the arrays in `fresh` itself.
      Object.assign(recordOf<AlchemyRecord>(ALCHEMY), structuredClone(fresh));
      return option(ALCHEMY, { opt: 1, num: 1 }).maxReward.length > 0 ? 'grand' : 'none';
    },
    draws: 5000,
  });
});

it.each<[what: string, actId: number, request: object]>([
  ['so many at once', ASTROLOGY, { opt: 1, num: 7 }],
  ['none', ASTROLOGY, { opt: 1, num: 0 }],
  ['more than he can pay', ASTROLOGY, { opt: 1, num: 100 }],
  ['without a choice', TREASURE, { opt: 1, num: 1 }],
  ['a choice that there is not', TREASURE, { opt: 3, confId: GREAT_TREASURE, selectId: 4 }],
  ['a choice where there is none', TREASURE, { opt: 3, confId: 1403, selectId: 0 }],
  ['a gift of another activity', ASTROLOGY, { opt: 4, shopId: 14_102 }],
  ['a gift for money', ASTROLOGY, { opt: 4, shopId: 30_004 }],
  ['too few grand prizes', ALCHEMY, { opt: 2, maxRewards: [[0, 0]] }],
  ['a grand prize twice', ALCHEMY, { opt: 2, maxRewards: Array(3).fill([0, 0]) }],
  ['half a grand prize', ALCHEMY, { opt: 2, maxRewards: [0, 0, 0, 1, 0] }],
  ['two places of a ring', ALCHEMY, { opt: 1, num: 2 }],
])('who asks for %s gets nothing and pays nothing', (_, actId, request) => {
  // Enough of each currency for small requests, so that a case such as 7 at once is not refused
  // for want of items; only the 100 draws go beyond the 50.
  const { option, player } = start({ [ALCHEMY_COIN]: 50, [COIN]: 50, [STONE]: 50, [GOLD]: 500 });
  // With the star choice made, the star cases cannot fail merely for lacking it. The treasure gets
  // none, as one case is about that.
  option(ASTROLOGY, { opt: 3, confId: STAR_CHOICE, selectId: 0 });
  // A copy, because the server changes `player.items` in place.
  const before = structuredClone(player.items);
  expect(option(actId, request)).toBeUndefined();
  expect(player.items).toEqual(before);
});

test('the last ring is drawn only for grand prizes, and a choice holds once one has been won', () => {
  const { option, recordOf } = start({ [ALCHEMY_COIN]: 1000 });
  // The first ring can be drawn without any choice of grand prizes.
  expect(option(ALCHEMY, { opt: 1, num: 5 })).toBeTruthy();
  const record = recordOf<AlchemyRecord>(ALCHEMY);
  // Jumps to the last ring with all its places closed, instead of playing through those before it.
  Object.assign(record, { round: POOLS - 1, round_ids: [] });
  expect(option(ALCHEMY, { opt: 1, num: 1 })).toBeUndefined();
  const maxRewards = [
    [3, 0],
    [3, 1],
    [2, 0],
  ];
  expect(option(ALCHEMY, { opt: 2, maxRewards })).toBeTruthy();
  // Marks one of the three chosen prizes as won, which leaves two for the three places.
  record.select_reward_ids = [1];
  expect(option(ALCHEMY, { opt: 2, maxRewards: [] })).toBeUndefined();
  const { data, maxReward } = option(ALCHEMY, { opt: 1, num: 3 });
  expect(maxReward.length).toBe(2);
  // With the last place drawn, the table starts over: places and won prizes are cleared, but the
  // choice stays for the next one.
  expect(data).toMatchObject({ round: 0, round_ids: [], select_reward_ids: [], select_rewards: maxRewards });
});

test('milestones and free gifts come once, and gifts run out', () => {
  const { option, ask, recordOf, player } = start({ [STONE]: 20, [GOLD]: 5000 });
  // True if the reward was given. Type 1 asks for a milestone, and a gift's own id as the type
  // asks for that free gift.
  const take = (operType: number, operValue: number) =>
    !ask('connector.gActivityHandler.onGetReward', { actId: ASTROLOGY, operType, operValue }).errorCode;
  option(ASTROLOGY, { opt: 3, confId: STAR_CHOICE, selectId: 0 });
  expect([take(1, 3001), take(30_001, 1), take(30_001, 1)]).toEqual([false, true, false]);
  option(ASTROLOGY, { opt: 1, num: 10 });
  // Ten draws reach the first milestone, which comes once, but not the second.
  expect([take(1, 3001), take(1, 3001), take(1, 3002)]).toEqual([true, false, false]);
  // Set again so that nothing won or given above changes the sum: ten gifts at 100 each leave
  // 4000.
  player.items[GOLD] = 5000;
  const bought = Array.from({ length: 11 }, () => !!option(ASTROLOGY, { opt: 4, shopId: 30_003 }));
  expect(bought).toEqual([...Array(10).fill(true), false]);
  expect(player.items[GOLD]).toBe(4000);
  expect(recordOf<PrizeDrawRecord>(ASTROLOGY).giftpack).toEqual({ 30001: 1, 30003: 10 });
});

test('older servers have greater prizes', () => {
  const process = startServerInProcess();
  // The first and the fourth area in the list, which differ in age.
  const [newest, , , old] = process.server.areas;
  const days = [newest!, old!].map(({ serverId }) => {
    const { ask, player } = new Friend(process, 'ann', serverId);
    player.info.level = 20;
    ask('connector.gActivityHandler.onActivityInfo', { actId: ASTROLOGY });
    return player.activities[ASTROLOGY]!.record;
  });
  expect(days).toMatchObject([{ areaDay: 1 }, { areaDay: 15 }]);
});

test('relics keep what players are told of the odds, and an epic one comes in time', () => {
  const { ask, player } = start({ [ItemIdStatic.ItemReliqueCoin]: 3000 });
  player.info.level = 70;
  const relics = new SysRelique(tables);
  const nameOf = (quality: number) => (quality >= EPIC ? 'epic' : `quality ${quality}`);
  const { list, weight: all } = relics.getLuckyProbList(RelicPool.draw);
  // Qualities from `EPIC` up share one key and their chances are added: weights of 30 and 10 in
  // 1000 would make 4 percent.
  const odds: Record<string, number> = {};
  for (const { quality, weight } of list)
    odds[nameOf(quality)] = (odds[nameOf(quality)] ?? 0) + (100 * weight) / all;
  expectFairDraws({
    odds,
    draw() {
      const { rewards = [] } = ask('connector.reliqueHandler.reliqueGet', { type: 1 });
      return nameOf(relics.getReliqueCfg(relics.getReliqueIdByItem(rewards[0]!.itemId!))!.quality);
    },
    sure: { prize: 'epic', within: relics.reliqueCfgRef.protectNum },
    draws: 3000,
  });
});

test('calls bring sprites as often as players are told', () => {
  const { ask, player } = start({ [ItemIdStatic.ItemSoulSpriteItem]: 3000 });
  player.info.level = 70;
  player.sprites.called = 10;
  // Thousandths of a percent become percent, so 25,000 means 25. The table's qualities are one
  // lower than those of the sprites, hence the + 1.
  const shown = sprites.soulSpriteQualityRef.map(({ quality, probability }) => [
    ...[quality + 1, probability / 1000],
  ]);
  const odds: Record<string, number> = Object.fromEntries(shown);
  // The table does not list the lowest quality; it gets what the others leave of 100.
  odds[1] = 100 - shown.reduce((sum, [, percent]) => sum + percent!, 0);
  expectFairDraws({
    odds,
    draw() {
      // Empties the bag before each call, so that sprites of earlier calls do not take up its
      // places.
      for (const place of player.sprites.bag) clear(place);
      const { newSoulSpirit } = ask('connector.soulSpiritHandler.callNewOne', { type: 1 });
      return String(sprites.getSoulSpriteCfg(newSoulSpirit!.soulId!)!.quality);
    },
    draws: 3000,
  });
});
