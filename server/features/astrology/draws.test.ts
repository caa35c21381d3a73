/*
 * Plays the star draws through an in-process server. It compares the odds with what players are
 * told, and makes sure that refused requests cost nothing and that rewards and gifts keep to their
 * limits. In the requests here opt 1 draws, 3 chooses a prize and 4 takes a gift from the shop.
 * The last test compares the records that a new and an old area produce.
 */
import { expect, it, test } from 'vitest';
import type { PrizeDrawRecord } from '#features/prize-draws/rows';
import { tables } from '#server/tables';
import { expectToldOdds, startDraws } from '#server/testing/draws';
import { Friend } from '#server/testing/friend';
import { startServerInProcess } from '#server/testing/in-process';

const ASTROLOGY = 3_000_001;
const [STONE, GOLD] = [112_005, 1006];
const STAR_CHOICE = 3001;

test('the stars keep what players are told of the odds', () => {
  expectToldOdds(ASTROLOGY, STONE, [STAR_CHOICE], 1031, tables.activityGenericStarRewardRef!);
});

it.each<[what: string, actId: number, request: object]>([
  ['so many at once', ASTROLOGY, { opt: 1, num: 7 }],
  ['none', ASTROLOGY, { opt: 1, num: 0 }],
  ['more than he can pay', ASTROLOGY, { opt: 1, num: 100 }],
  ['a gift of another activity', ASTROLOGY, { opt: 4, shopId: 14_102 }],
  ['a gift for money', ASTROLOGY, { opt: 4, shopId: 30_004 }],
])('who asks for %s gets nothing and pays nothing', (_, actId, request) => {
  const { option, player } = startDraws({ [STONE]: 50, [GOLD]: 500 });
  // The choice comes before the snapshot, so only the request under test could alter the items.
  option(ASTROLOGY, { opt: 3, confId: STAR_CHOICE, selectId: 0 });
  const before = structuredClone(player.items);
  // A refused option yields undefined.
  expect(option(actId, request)).toBeUndefined();
  expect(player.items).toEqual(before);
});

test('milestones and free gifts come once, and gifts run out', () => {
  const { option, ask, recordOf, player } = startDraws({ [STONE]: 20, [GOLD]: 5000 });
  // True if the reward was given. Milestones are asked for with operType 1 and their own number,
  // the free gift with its number as operType.
  const take = (operType: number, operValue: number) =>
    !ask('connector.gActivityHandler.onGetReward', { actId: ASTROLOGY, operType, operValue }).errorCode;
  option(ASTROLOGY, { opt: 3, confId: STAR_CHOICE, selectId: 0 });
  // Without a draw the milestone is still closed, and the free gift comes the first time only.
  expect([take(1, 3001), take(30_001, 1), take(30_001, 1)]).toEqual([false, true, false]);
  option(ASTROLOGY, { opt: 1, num: 10 });
  // Ten draws open the first milestone, once, but not yet the second.
  expect([take(1, 3001), take(1, 3001), take(1, 3002)]).toEqual([true, false, false]);
  // Set anew so that the sum below is exact: ten gifts at 100 each bring 5000 down to 4000, and
  // the refused eleventh costs nothing.
  player.items[GOLD] = 5000;
  const bought = Array.from({ length: 11 }, () => !!option(ASTROLOGY, { opt: 4, shopId: 30_003 }));
  expect(bought).toEqual([...Array(10).fill(true), false]);
  expect(player.items[GOLD]).toBe(4000);
  expect(recordOf<PrizeDrawRecord>(ASTROLOGY).giftpack).toEqual({ 30001: 1, 30003: 10 });
});

test('older servers have greater prizes', () => {
  const process = startServerInProcess();
  // Takes the first and the fourth area of the list.
  const [newest, , , old] = process.server.areas;
  const days = [newest!, old!].map(({ serverId }) => {
    const { ask, player } = new Friend(process, 'ann', serverId);
    player.info.level = 20;
    // Asking for the activity creates the record that is read next.
    ask('connector.gActivityHandler.onActivityInfo', { actId: ASTROLOGY });
    return player.activities[ASTROLOGY]!.record;
  });
  expect(days).toMatchObject([{ areaDay: 1 }, { areaDay: 15 }]);
});
