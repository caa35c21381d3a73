/*
 * Draws skills and pets through the summon routes and checks prices, limits, wishes and chances. A
 * player starts with a number of main line tasks done, which decides what is open to him: after 5
 * he draws skills without a wish, after 14 he needs one, and after 30 pets are open. Tests about
 * chances reset the pool's counters before each draw, so that guarantees and daily limits do not
 * distort the count.
 */
import { expect, it } from 'vitest';
import type { RouteName } from '#messages/routes';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { Friend } from '#server/testing/friend';
import { startServerInProcess } from '#server/testing/in-process';
import { ItemIdStatic } from '#state/public-def/items';
import { TaskConditionType } from '#state/public-def/tasks';
import { expectFairDraws } from '#tests/fair-draws';

const { ItemIdExtractSkill: TICKET, ItemIdGold: GOLD } = ItemIdStatic;
const [SKILLS, PETS, LIMITED] = [1001, 2001, 3001];
/**
 * The ways to pay for a draw, sent as code.
 */
const [TICKETS, MONEY, FREE, AD] = [1, 2, 3, 4];
const SUMMON = 'connector.summonHandler.onChouka';
const WISH = 'connector.summonHandler.onSetWish';
/**
 * Refused after 14 tasks alone; the test of wishes below opens it by setting a stage condition.
 */
const LATE_WISH = 21_112;
/**
 * Too many together after 14 tasks, though the first is accepted by itself.
 */
const EARLY_WISHES = [21_109, 21_110];
const MAGE = 11;

/** Somebody who has done so many tasks of the main line. */
function start(tasks: number, items: Record<number, number> = {}): Friend {
  const friend = new Friend(startServerInProcess(), 'ann');
  const done = Array.from({ length: tasks }, (_, i) => [i + 1, -1]);
  // Tasks from 1 up to the given number are marked as done, over whatever status the new player
  // already has.
  friend.player.info.taskStatus = { ...friend.player.info.taskStatus, ...Object.fromEntries(done) };
  Object.assign(friend.player.items, items);
  return friend;
}

const poolOf = ({ summons }: Player, type = SKILLS) => summons.pools[type]!;

it.each<[what: string, tasks: number, route: RouteName, body: object]>([
  ['from a pool that is closed', 5, SUMMON, { type: PETS, times: 1, code: FREE }],
  ['from a pool whose activity does not run', 30, SUMMON, { type: LIMITED, times: 1, code: TICKETS }],
  ['so many at once', 5, SUMMON, { type: SKILLS, times: 100, code: TICKETS }],
  ['ten for free', 5, SUMMON, { type: SKILLS, times: 10, code: FREE }],
  ['ten for an ad', 5, SUMMON, { type: SKILLS, times: 10, code: AD }],
  ['in no known way', 5, SUMMON, { type: SKILLS, times: 1, code: 5 }],
  ['before he has made a wish', 14, SUMMON, { type: SKILLS, times: 1, code: TICKETS }],
  ['for a wish that is still locked', 14, WISH, { type: SKILLS, idList: [LATE_WISH] }],
  ['for more wishes than there are slots', 14, WISH, { type: SKILLS, idList: EARLY_WISHES }],
  ['for a skill of other careers', 14, WISH, { type: SKILLS, idList: [22_109] }],
  [
    'for a reward that he is too early for',
    5,
    'connector.summonHandler.onChoukaGreatReward',
    { type: SKILLS, num: 10 },
  ],
])('who asks %s gets nothing and pays nothing', (_, tasks, route, body) => {
  // Tickets and gold are plentiful, so no case fails merely because the player is poor.
  const { player, ask } = start(tasks, { [TICKET]: 100, [GOLD]: 1000 });
  const before = structuredClone([player.items, player.summons]);
  expect(ask(route, body as never).errorCode).toBeGreaterThan(0);
  expect([player.items, player.summons]).toEqual(before);
});

it('a new career needs a new wish', () => {
  // Two tickets, so that the second draw is not refused for lack of one.
  const { player, ask } = start(14, { [TICKET]: 2 });
  const draw = () => ask(SUMMON, { type: SKILLS, times: 1, code: TICKETS }).errorCode;
  ask(WISH, { type: SKILLS, idList: [EARLY_WISHES[0]!] });
  expect(draw()).toBeFalsy();
  player.info.roleType = MAGE;
  expect(draw()).toBeGreaterThan(0);
});

it('the first draw brings a whole skill, and the best quality comes in time', () => {
  const { player, ask } = start(5, { [TICKET]: 100 });
  const first = ask(SUMMON, { type: SKILLS, times: 1, code: FREE });
  // Ids below 30,000 are whole skills.
  expect(first.rewards![0]!.itemId).toBeLessThan(30_000);
  expect(ask(SUMMON, { type: SKILLS, times: 1, code: FREE }).errorCode).toBeGreaterThan(0);
  // After 49 draws without the best quality the next one must bring it, and the answer names it as
  // the 50th.
  poolOf(player).unlucky = 49;
  const { rewards, quality } = ask(SUMMON, { type: SKILLS, times: 1, code: TICKETS });
  expect([31_111, 31_112]).toContain(rewards![0]!.itemId);
  expect(quality).toEqual({ 6: 50 });
});

it('money pays for missing tickets only beside some that are there', () => {
  const { player, ask } = start(5, { [TICKET]: 3, [GOLD]: 540 });
  ask(SUMMON, { type: SKILLS, times: 10, code: TICKETS });
  // Three tickets cover three draws, and the seven missing cost 20 each: 540 - 140 = 400.
  expect([player.items[TICKET], player.items[GOLD]]).toEqual([0, 400]);
  // Without a single ticket this way of paying is closed, although 400 gold would be enough.
  expect(ask(SUMMON, { type: SKILLS, times: 10, code: TICKETS }).errorCode).toBeGreaterThan(0);
  ask(SUMMON, { type: SKILLS, times: 10, code: MONEY });
  // Ten draws for money cost 10 * 20 = 200. The first ten all count as ticket draws, including the
  // seven that gold paid for.
  expect([player.items[GOLD], poolOf(player).today]).toMatchObject([200, { tickets: 10, money: 10 }]);
});

it('qualities come as often as the player is shown, also where he can use none of their skills', () => {
  const { player, ask } = start(5, { [TICKET]: 10_000 });
  const { show1 } = tables.callpropBase.find(({ type }) => type === SKILLS)!;
  const qualityOf = (itemId = 0) => tables.itemRef.find(({ id }) => id === itemId)!.quality;
  const draw = () => {
    const pool = poolOf(player);
    // A total of 1 avoids the special first draw, and unlucky 0 keeps the guarantee away, so only
    // the plain chances are at work.
    Object.assign(pool, { total: 1, unlucky: 0 });
    pool.today.tickets = 0;
    const { rewards = [] } = ask(SUMMON, { type: SKILLS, times: 1, code: TICKETS });
    // Texts, because the keys of odds are texts as well.
    return String(qualityOf(rewards[0]?.itemId));
  };
  const odds = Object.fromEntries(show1.map(([quality, chance]) => [quality, chance / 1000]));
  expectFairDraws({ odds, draw });
});

it('a wish comes true as often as its chance says', () => {
  const { player, ask } = start(14, { [TICKET]: 1000 });
  player.info.taskConditions = { [TaskConditionType.value_stagePass]: 10_010 };
  expect(ask(WISH, { type: SKILLS, idList: [LATE_WISH] }).errorCode).toBeFalsy();
  const pool = poolOf(player);
  const draws = 600;
  let wished = 0;
  for (let i = 0; i < draws; i++) {
    // The best quality is certain, which is that of the wish.
    Object.assign(pool, { total: 1, unlucky: 49 });
    // Cleared so that wishes already granted today cannot hold back this one.
    pool.today.wishes = 0;
    const { rewards } = ask(SUMMON, { type: SKILLS, times: 1, code: TICKETS });
    if (rewards![0]!.itemId === LATE_WISH) wished++;
  }
  // With 600 draws at one half the share typically strays by about 0.02, so 0.07 leaves room for
  // chance but not for another probability: 300 are expected, and 259 to 341 pass.
  expect(Math.abs(wished / draws - 0.5)).toBeLessThan(0.07);
});

it('the first pet can be of any quality', () => {
  // One server for each of twelve seeds, since a player has only one first draw. The last digit of
  // the item stands for its quality here.
  const first = Array.from({ length: 12 }, (_, seed) => {
    const { ask, player } = new Friend(startServerInProcess({ seed }), 'ann');
    player.info.taskStatus = Object.fromEntries(Array.from({ length: 30 }, (_, i) => [i + 1, -1]));
    return ask(SUMMON, { type: PETS, times: 1, code: FREE }).rewards![0]!.itemId! % 10;
  });
  expect(new Set(first).size).toBeGreaterThan(1);
});

it('its shop sells for the points of draws', () => {
  const { player, ask } = start(14, { 1010: 60 });
  const [goods] = tables.callpropType[0]!.shopItem!;
  expect(ask('connector.shopHandler.shopBuy', { shopId: goods!, times: 1 }).errorCode).toBeFalsy();
  // The 60 points buy exactly one ticket, and nothing is left over.
  expect([player.items[TICKET], player.items[1010]]).toEqual([1, 0]);
});
