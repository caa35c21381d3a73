/*
 * Plays the chapters through a server in the same process: a friend sends the requests that a
 * client would send, and the tests compare the replies with the player's record. `start` gives
 * each test a server and player of its own, with helpers that name a place by map, node and index.
 * Where a long way would have to be played first, the record is edited directly, so these tests
 * also depend on how the state is laid out.
 */
import { expect, it, vi } from 'vitest';
import { MONSTER_BANE } from '#features/wing-chapters/rows';
import type { ReplyOf } from '#messages/routes';
import { powerOf } from '#server/fight-records';
import { held } from '#server/items';
import { Friend } from '#server/testing/friend';
import { startServerInProcess } from '#server/testing/in-process';
import { ageArea } from '#tests/play/unlock';
import { rows } from './chapters';

const HANDLER = 'connector.wingChapterHandler';
const POINT = 200_000;
const FEATHERS = 190_001;
const [FRUIT, DUST] = [200_002, 200_003];
const [FIGHTING_SPIRIT, BROKEN_ARMOUR] = [25_001, 25_002];
const FOREST = 1;
const STARS = 3;

type EventReply = ReplyOf<`${typeof HANDLER}.onChapterEvent`>;

function start() {
  const process = startServerInProcess();
  const ann = new Friend(process, 'ann');
  const { player } = ann;
  player.info.level = 60;
  ageArea(player, 20);
  const event = (id: number, node: number, opt?: object, idx = 0): EventReply & { errorCode?: number } => {
    // The event id is read from the map, so a test names the place and the request still carries
    // the id that the server compares.
    const eId = rows.getNodeInfoByMapAndNodeId(id, node)!.events[idx]!;
    return ann.ask(`${HANDLER}.onChapterEvent`, {
      id,
      node,
      idx,
      eId,
      ...(opt && { opt: JSON.stringify(opt) }),
    });
  };
  const detail = (id: number) => ann.ask(`${HANDLER}.onChapterDetail`, { id }).detail!;
  /** All that came before has been done. */
  const pass = (id: number) => {
    // Asking for the detail enters the chapter, so that the record read next is there.
    detail(id);
    const state = player.wingChapters![id]!;
    for (const { events, node } of rows.nodesOf(id)) {
      // Both marks are set: the count of finished events on the node, and each event on its own.
      state.done[node] = events.length;
      for (const eventId of events) state.events[eventId] = 1;
    }
  };
  // Opens the exploration: the two chapters before it are passed, the first flush fills the
  // points, and a difficulty is chosen, without which its events are refused.
  const openStars = () => {
    pass(1);
    pass(2);
    ann.ask(`${HANDLER}.onChapterFlushItem`, {});
    ann.ask(`${HANDLER}.onChapterSelect`, { id: STARS, model: 2 });
  };
  return { ...process, ann, player, event, detail, pass, openStars };
}

it('settles each event once, in the order of the map', () => {
  const { detail, event, player } = start();
  // Node 3 is refused as long as node 2 has not been done.
  expect(event(FOREST, 3, { idx: 0 }).errorCode).toBeDefined();
  const { cost, errorCode, resp } = event(FOREST, 2);
  // This chapter is no exploration, so there is no point to pay, and the empty cost reaches the
  // client as undefined.
  expect([errorCode, cost, JSON.parse(resp!).reward[0]]).toMatchObject([
    undefined,
    undefined,
    { itemId: FEATHERS, amount: 20 },
  ]);
  // The second try is refused and the feathers stay at 20, so the award came once.
  expect([event(FOREST, 2).errorCode, held(player, FEATHERS)]).toEqual([expect.any(Number), 20]);
  expect(event(FOREST, 3, { idx: 9 }).errorCode).toBeDefined();
  expect(event(FOREST, 3, { idx: 1 }).errorCode).toBeUndefined();
  // Just 1 and 2 are verdicts.
  expect(event(FOREST, 4, { win: 3 }).errorCode).toBeDefined();
  expect(event(FOREST, 4, { win: 1 }).errorCode).toBeUndefined();
  // Text that names a member of every object must not pass as an index; it becomes NaN and finds
  // no buff.
  expect(event(FOREST, 7, { idx: 'constructor' }).errorCode).toBeDefined();
  // Index 2 is the third buff on offer, which the detail below lists as 21069.
  expect(event(FOREST, 7, { idx: 2 }).errorCode).toBeUndefined();
  expect(detail(FOREST)).toMatchObject({
    passNode: [2, 3, 4, 7],
    buff: [21069],
    passEvent: { 101: 1, 102: 1 },
  });
});

it('takes nothing for a lost fight, and one item for a won one', () => {
  const { event, player } = start();
  event(FOREST, 2);
  event(FOREST, 3, { idx: 0 });
  player.info.level = 38;
  const isWon = () => event(FOREST, 6, { use: [MONSTER_BANE] });
  // The bag holds no bane yet, so the request is refused before any fight.
  expect(isWon().errorCode).toBeDefined();
  player.items[MONSTER_BANE] = 2;
  player.wingChapters![FOREST]!.events = {};
  // The bane wins without a fight: no record comes back, and one of the two is used up.
  expect([isWon().record, player.items[MONSTER_BANE]]).toEqual([undefined, 1]);
  const last = event(FOREST, 10, { idx: 0 });
  expect(last.errorCode).toBeUndefined();
  // The second event of node 10 is a fight that is too hard at level 38.
  const lost = event(FOREST, 10, undefined, 1);
  expect([lost.record?.winSide, lost.cost, lost.resp]).toEqual([1, undefined, '{}']);
  // One strengthens the hero, the other weakens his enemies, both where the fight is decided and where it is shown.
  Object.assign(player.items, { [FRUIT]: 1, [DUST]: 1 });
  const aided = (item: number) => event(FOREST, 10, { use: [item] }, 1).record;
  // Aid from an item comes after the buffs that the hero has from the chapter, so it is the last
  // one.
  expect(aided(FRUIT)?.leftFights?.[0]?.buffs?.at(-1)).toEqual({ value: [FIGHTING_SPIRIT] });
  expect(aided(DUST)?.rightFights?.[0]?.buffs).toEqual([{ value: [BROKEN_ARMOUR] }]);
  // Both fights were lost, so neither item was taken.
  expect([player.items[FRUIT], player.items[DUST]]).toEqual([1, 1]);
  player.info.level = 80;
  const won = event(FOREST, 10, undefined, 1);
  expect([won.record?.winSide, won.errorCode]).toEqual([0, undefined]);
  // Once won, the same event cannot be played again.
  expect(event(FOREST, 10, undefined, 1).errorCode).toBeDefined();
});

it('lets who can stand the strongest of a pack win against all of it, as they come one after the other', () => {
  const { event, pass, player, server } = start();
  pass(1);
  pass(2);
  const BOARS = 7;
  // Opens this one node again after the whole chapter was marked as passed.
  player.wingChapters![2]!.done[BOARS] = 0;
  player.info.level = 38;
  // Fixes the draws, so that the outcome rests on the powers alone.
  vi.spyOn(server.random, 'next').mockReturnValue(0);
  const { record } = event(2, BOARS);
  // Adds up the power of each side. The hero is weaker than the pack together and still wins,
  // because the server sets him against its strongest member.
  const [ours, theirs] = [record?.leftFights, record?.rightFights].map(side =>
    side!.reduce((sum, fighter) => sum + powerOf(fighter), 0),
  );
  expect([ours! < theirs!, record?.winSide]).toEqual([true, 0]);
});

it('sends pets that are here, and pays when they are back', () => {
  const { ann, clock, event, player } = start();
  event(FOREST, 2);
  event(FOREST, 3, { idx: 0 });
  const [fox, owl, turtle] = [11_101, 11_201, 11_301];
  // In turn: no pet, one pet twice, more than the event takes, one that cannot be sent, and text
  // in place of an id.
  for (const select of [[], [fox, fox], [fox, owl, turtle], [11_999], ['constructor']])
    expect(event(FOREST, 5, { select }).errorCode).toBeDefined();
  expect(event(FOREST, 5, { select: [fox, owl] }).errorCode).toBeUndefined();
  // The node is already being searched, which has an error code of its own that the client acts
  // on.
  expect(event(FOREST, 5, { select: [turtle] }).errorCode).toBe(799);
  const finish = () => ann.ask(`${HANDLER}.onChapterFinishResearch`, { id: FOREST, node: 5 });
  expect(finish().errorCode).toBeDefined();
  // The clock counts milliseconds while a search ends in server seconds: this lets 601 seconds
  // pass.
  clock.advance(601_000);
  const before = held(player, FEATHERS);
  // The first request brings 20 feathers, the second finds no search any more.
  expect([finish().errorCode, finish().errorCode, held(player, FEATHERS) - before]).toEqual([
    ...[undefined, expect.any(Number), 20],
  ]);
});

it('asks a point for each event of the exploration, and gives them back with time', () => {
  const { ann, event, openStars, player } = start();
  // The exploration is still locked, as the chapters before it have not been passed.
  expect(ann.ask(`${HANDLER}.onChapterDetail`, { id: STARS }).errorCode).toBeDefined();
  openStars();
  const flush = () => ann.ask(`${HANDLER}.onChapterFlushItem`, {});
  expect(flush()).toMatchObject({ num: 15 });
  expect(event(STARS, 2).cost).toMatchObject([{ itemId: POINT, amount: -1, newAmount: 14 }]);
  player.items[POINT] = 0;
  expect(event(STARS, 3, { idx: 0 }).errorCode).toBe(794);
  // The payment set the timer 1200 seconds ahead; 2401 less puts it 1201 seconds back. That is one
  // point for the time reached and one for the 1200 seconds after it.
  player.nextExplorePoint! -= 2401;
  expect(flush()).toMatchObject({ num: 2, reward: [{ itemId: POINT, amount: 2 }] });
  // Far more time than the 13 free places need. The points stop at 15, and the second flush has
  // nothing to give.
  player.nextExplorePoint! -= 100 * 1200;
  expect([flush().num, flush().reward]).toEqual([15, undefined]);
});

it('keeps to a difficulty, pays once for all nodes, and begins anew each week', () => {
  const { ann, detail, event, openStars, pass, player } = start();
  openStars();
  event(STARS, 2);
  // An event has been played at difficulty 2, so asking for 1 is answered with 2.
  expect(ann.ask(`${HANDLER}.onChapterSelect`, { id: STARS, model: 1 }).model).toBe(2);
  const take = () => ann.ask(`${HANDLER}.onGetChapterReward`, { id: STARS });
  expect(take().errorCode).toBeDefined();
  pass(STARS);
  // The reward is that of the chosen difficulty, not of the first.
  expect(take().reward).toMatchObject([{ itemId: 190_012 }, { itemId: FEATHERS, amount: 480 }]);
  expect(take().errorCode).toBeDefined();
  // Makes the record look a week old, so that the next request begins it anew.
  player.wingChapters![STARS]!.week--;
  expect([detail(STARS).passNode, detail(STARS).passReward]).toEqual([undefined, 0]);
  // Just the record of the exploration was set back; the forest keeps its nine nodes.
  expect(detail(FOREST).passNode).toHaveLength(9);
});

it('sells what a stall has, to who has found it', () => {
  const { ann, event, player } = start();
  player.items[1006] = 1000;
  const buy = (num: number) =>
    ann.ask(`${HANDLER}.onBuyShop`, { id: FOREST, node: 8, idx: 0, eId: 107, shopId: 1, num });
  event(FOREST, 2);
  event(FOREST, 4, { win: 2 });
  // The stall exists on the map but has not been visited yet.
  expect(buy(1).errorCode).toBeDefined();
  event(FOREST, 8);
  // Two units at 30 each take 60 of the 1000.
  expect(buy(2)).toMatchObject({ shopList: { 1: 2 }, costList: [{ itemId: 1006, newAmount: 940 }] });
  // Two more would pass the limit, and 0 is no purchase; neither changes what the player holds.
  expect([buy(2).errorCode, buy(0).errorCode, player.items[1006]]).toEqual([
    expect.any(Number),
    expect.any(Number),
    940,
  ]);
});

it('sends by mail what pets have found that were still away when the week ended', () => {
  const { clock, event, openStars, player } = start();
  openStars();
  const search = rows.nodesOf(STARS).find(({ events }) => rows.getEeventConf(events[0]!)?.type === 1)!;
  // A search without an end is sure to be still under way when the week is over.
  player.wingChapters![STARS]!.searches.push({
    node: search.node,
    end: Number.POSITIVE_INFINITY,
    pets: [11_101],
  });
  clock.advance(7 * 86_400_000);
  // Entering the chapter in the new week settles the old one, so the mail is looked for after this
  // request.
  event(STARS, 2);
  const { cfg_id, rewards } = player.mails!.at(-1)!;
  expect([cfg_id, rewards.length > 0]).toEqual([190_021, true]);
  expect(player.wingChapters![STARS]!.searches).toEqual([]);
});
