/*
 * Fishes at the pond through the routes of a server in the same process, with a clock that moves
 * only when a test moves it. `start` prepares a player who may fish. `begin` then takes her to the
 * pond with a ticket, and `bite` casts until a fish is on the hook. `accepts` reduces an answer to
 * whether it was free of an error, so most checks are a plain true or false. Several tests write
 * to the player's `fishing` state directly, to reach cases that play would bring about only by
 * chance.
 */
import { expect, it } from 'vitest';
import { PullValue } from '#features/fishing/rules';
import type { RouteName } from '#messages/routes';
import { tables } from '#server/tables';
import { Friend } from '#server/testing/friend';
import { startServerInProcess } from '#server/testing/in-process';
import { DAY } from '#startup/game-calendar';
import { ChannelType, ChatMsgType } from '#state/public-def/chat';
import { CommonTeamType } from '#state/public-def/cross-server';
import { ItemIdStatic } from '#state/public-def/items';
import { ageArea } from '#tests/play/unlock';

const { ItemFishingTimeItem, ItemFishPlusTimeItem, ItemIdGold } = ItemIdStatic;
const TEAM = { serverId: 0, teamType: CommonTeamType.CrossFishPlay };
const { strengthTime, fishingDuration, numberOfDiamondTickets } = tables.fishParameterRef;

function start(at = 'wednesday 12:00') {
  const process = startServerInProcess({ at });
  const angler = (name: string) => {
    const friend = new Friend(process, name);
    friend.player.info.level = 60;
    ageArea(friend.player, 9);
    const accepts = (route: string, body: object = {}) => {
      // The prefix `own` leads to the player's handler and any other to the pond's:
      // `pond.startTeamFishing` becomes `cross.crossFishingHandler.startTeamFishing`.
      const [handler, method] = route.split('.');
      const path = `${handler === 'own' ? 'connector.playerHandler' : 'cross.crossFishingHandler'}.${method}`;
      return !friend.ask(path as RouteName, body as never).errorCode;
    };
    // Spreading an instance copies only its own properties and loses what its class defines, so
    // the three that the tests need are named.
    return { ...friend, player: friend.player, ask: friend.ask, heard: friend.heard, accepts };
  };
  const ann = angler('ann');
  // `DAY` is in seconds and the clock in milliseconds. Two days after Wednesday noon it is Friday
  // noon.
  process.clock.advance(2 * DAY * 1000);
  const wait = (seconds: number) => process.clock.advance(seconds * 1000);
  /** At the pond, with a ticket. */
  const begin = (who: typeof ann) => {
    // Fishing needs a team first, then the way to the pond, then time from a ticket.
    who.ask('cross.crossTeamHandler.createTeam', TEAM);
    expect(who.accepts('pond.startTeamFishing')).toBe(true);
    expect(who.accepts('own.addFishingTime', { preUsed: 1 })).toBe(true);
  };
  /** Until something is on the hook. */
  const bite = (who: typeof ann) => {
    for (;;) {
      expect(who.accepts('pond.startPlayerFishing')).toBe(true);
      // Whether a fish comes is settled when the line is cast: without a `fishId` this line will
      // catch nothing.
      const { fishId, waitTime } = who.player.fishing.cast!;
      // One second after the bite begins, so that the next pull is in time.
      if (fishId) return wait(waitTime + 1);
      // Waits until the empty line has run its course. The missed pull then frees it for another
      // cast; if any step is refused, its `expect` throws and ends the loop.
      wait(waitTime + strengthTime);
      expect(who.accepts('pond.pullPlayerFishing', { pullValue: PullValue.Missed })).toBe(true);
    }
  };
  return { ...process, angler, ann, wait, begin, bite };
}

it('a fish comes to who has cast, and pulls in time; everything else is refused and changes nothing', () => {
  const { ann, wait, begin, bite } = start();
  const good = { pullValue: PullValue.Good };
  // She has neither a team at the pond nor a ticket yet.
  expect(ann.accepts('pond.startPlayerFishing')).toBe(false);
  begin(ann);
  expect(ann.accepts('pond.pullPlayerFishing', good)).toBe(false);
  bite(ann);
  // The line is still out, so there can be no second one.
  expect(ann.accepts('pond.startPlayerFishing')).toBe(false);
  expect(ann.accepts('pond.pullPlayerFishing', good)).toBe(true);
  const [fish] = ann.player.fishing.bag;
  const { weight } = tables.fishRef.find(({ id }) => id === fish!.fishId)!;
  // The table gives the least and the greatest weight of each kind, and both are allowed.
  expect(fish!.fishWeight).toBeGreaterThanOrEqual(weight[0]);
  expect(fish!.fishWeight).toBeLessThanOrEqual(weight[1]);
  expect(ann.accepts('pond.pullPlayerFishing', good)).toBe(false);

  expect(ann.accepts('pond.startPlayerFishing')).toBe(true);
  // The fish has not bitten yet. A refused pull leaves the line in the water, which the next pull
  // relies on.
  expect(ann.accepts('pond.pullPlayerFishing', good)).toBe(false);
  wait(60);
  expect(ann.accepts('pond.pullPlayerFishing', good)).toBe(true);
  // After a minute the bite is long over: the late pull was accepted but brought nothing, so the
  // one fish is still the first.
  expect(ann.player.fishing.caught.reduce((sum, { fishCount = 0 }) => sum + fishCount, 0)).toBe(1);
  wait(fishingDuration);
  expect(ann.accepts('pond.startPlayerFishing')).toBe(false);
});

it('fish are sold once, bait lasts for a ticket, and tickets get dearer until there are no more', () => {
  const { ann, begin, bite, wait } = start();
  // Five baits, so that the second one below is refused because of the ticket and not for want of
  // an item.
  ann.player.items = { [ItemFishPlusTimeItem]: 5, [ItemIdGold]: 1000 };
  expect(ann.accepts('own.addFishPlusTime')).toBe(false);
  begin(ann);
  bite(ann);
  expect(ann.accepts('own.addFishPlusTime')).toBe(true);
  expect(ann.accepts('own.addFishPlusTime')).toBe(false);
  expect(ann.accepts('pond.pullPlayerFishing', { pullValue: PullValue.Perfect })).toBe(true);
  // Copied, so that the comparison after the refusals is with the bag as it was.
  const [fish] = structuredClone(ann.player.fishing.bag);
  // In turn: nothing, the same fish twice, more than were caught, a wrong weight, and a fish that
  // is not in the bag.
  const refused = [
    [],
    [fish, fish],
    [{ ...fish, fishCount: 2 }],
    [{ ...fish, fishWeight: 1 }],
    [{ fishId: 1 }],
  ];
  // The filter keeps the lists that were accepted, so a failure shows which of them it was.
  expect(refused.filter(fishInfoList => ann.accepts('own.sellFishList', { fishInfoList }))).toEqual([]);
  expect(ann.player.fishing.bag).toEqual([fish]);
  expect(ann.accepts('own.sellFishList', { fishInfoList: [fish] })).toBe(true);
  expect(ann.accepts('own.sellFishList', { fishInfoList: [fish] })).toBe(false);
  expect(ann.accepts('own.activeFishCollection', { fishType: 1 })).toBe(false);

  // The table has one price for each ticket that can be bought, so its length is the limit. Asking
  // for one too many is refused as a whole.
  const most = numberOfDiamondTickets.length;
  expect(ann.accepts('own.buyFishingItem', { count: most + 1 })).toBe(false);
  expect(ann.accepts('own.buyFishingItem', { count: most })).toBe(true);
  expect(ann.accepts('own.buyFishingItem', { count: 1 })).toBe(false);
  // Each ticket has its own price: for prices of 10, 20 and 30, three tickets cost 60.
  const price = numberOfDiamondTickets.reduce((sum, each) => sum + each);
  expect([ann.player.items[ItemFishingTimeItem], ann.player.items[ItemIdGold]]).toEqual([most, 1000 - price]);

  // This is the end of the ticket's time, not the present time.
  const now = ann.player.fishing.endTime;
  // Asks for far more than is granted: the end may lie at most 600 seconds after the ticket's.
  const grant = { adSave: 1, dayAutoFishingTime: now + 1_000_000 };
  expect(ann.accepts('own.saveFishingCustomData', grant)).toBe(true);
  expect(ann.player.fishing.autoEnd).toBeLessThanOrEqual(now + 600);
  expect(ann.accepts('own.saveFishingCustomData', grant)).toBe(false);
  // With the first grant above that makes three; the fourth is refused although enough time has
  // passed.
  for (const expected of [true, true, false]) {
    wait(700);
    expect(ann.accepts('own.saveFishingCustomData', grant)).toBe(expected);
  }
});

it('events are seen to once, and cost what they ask for', () => {
  const { ann, wait } = start();
  const { fishing } = ann.player;
  const add = (eventId: number) => {
    // Raises the counter first, so the new event has an id that no earlier one had, and the next
    // event from the server gets another.
    const id = ++fishing.lastEvent;
    // The end lies far ahead, so the event cannot run out during the test.
    fishing.events = [...fishing.events, { id, eventId, playerId: ann.player.id, endTime: 4_000_000_000 }];
    return id;
  };
  const [gift, wish] = [add(3), add(5)];
  // Reading the gift a second time is refused, so its item comes once.
  expect([1, 2].map(() => ann.accepts('pond.readRoomEvent', { id: gift }))).toEqual([true, false]);
  expect(ann.player.items[ItemFishPlusTimeItem]).toBe(1);
  // This event asks for fish, so reading alone does not settle it.
  expect(ann.accepts('pond.readRoomEvent', { id: wish })).toBe(false);
  const offer = (fishId: number) => ann.accepts('pond.exchangeRoomEvent', { id: wish, fishInfo: { fishId } });
  expect(offer(34_011)).toBe(false);
  // The wanted kind lies here in two weights, beside plenty of a kind that is not wanted.
  fishing.bag = [
    { fishId: 34_011, fishWeight: 200, fishCount: 1 },
    { fishId: 34_011, fishWeight: 300, fishCount: 2 },
    { fishId: 34_021, fishWeight: 20, fishCount: 9 },
  ];
  expect(offer(34_021)).toBe(false);
  expect(offer(34_011)).toBe(true);
  // Two fish were taken, the lightest first: the one of 200 and one of the two of 300, which
  // leaves a single one of 300.
  expect(fishing.bag.find(({ fishId }) => fishId === 34_011)).toMatchObject({
    fishWeight: 300,
    fishCount: 1,
  });
  expect(offer(34_011)).toBe(false);
  wait(1);
});

it('nobody shares a catch that never was', () => {
  const { ann } = start();
  ann.player.fishing.caught = [{ fishId: 34_013, fishWeight: 900, fishCount: 1 }];
  const share = (fishId: number, fishWeight: number) => {
    const data = { fishInfo: { fishId, fishWeight, fishCount: 1 } };
    const content = JSON.stringify({ type: ChatMsgType.FISHING_SHARE, data });
    return !ann.ask('area.areaHandler.chat', { type: ChannelType.WORLD, content }).errorCode;
  };
  // The weight may not be above what was caught, and a kind that was not caught cannot be shared
  // at all.
  expect([share(34_013, 900), share(34_013, 901), share(34_012, 1)]).toEqual([true, false, false]);
});

it('a townsman who leads takes his guest to the pond, fishes along, and is on the lists', () => {
  const { ann, wait } = start();
  const { teamList = [] } = ann.ask('cross.crossTeamHandler.getTeamList', TEAM);
  // A team that takes people without asking and still has room, so the application is accepted at
  // once.
  const { id: teamId } = teamList.find(({ approval, members = [] }) => !approval && members.length < 3)!;
  ann.ask('cross.crossTeamHandler.applyTeam', { ...TEAM, teamId });
  // 200 seconds in steps of 5, which gives the townsfolk time for several casts.
  for (let i = 0; i < 40; i++) {
    wait(5);
    ann.ask('cross.crossFishingHandler.getTeamFishing', {});
  }
  // Ann has not cast at all, so the fish was pulled by one of the others. Pulls that bring nothing
  // have no `fishInfo`.
  expect(ann.heard('onFishingTeamPlayerPullFishing').some(({ fishInfo }) => fishInfo)).toBe(true);
  const page = (type: number, startPos: number) =>
    ann.ask('cross.crossFishingHandler.onRankGet', { type, startPos, endPos: startPos + 9 });
  // Positions count from 1 with both ends included: 1 to 10, then 11 to 20.
  const [first, second] = [page(1, 1), page(1, 11)];
  const weights = [...first.list!, ...second.list!].map(({ playerInfo }) => Number(playerInfo!.valueStr));
  expect(weights).toHaveLength(20);
  // The order must hold across the border of the two pages as well.
  expect(weights).toEqual(weights.toSorted((a, b) => b - a));
  expect(page(2, 1).list).toHaveLength(10);
});
