/*
 * Answers the fishing requests and keeps each player's tickets, bag, collection and events in
 * player.fishing, with the daily counts in player.cycles. A ticket either lengthens the running
 * time or waits until a cast begins a new period, and casting and pulling go through the pond
 * functions, which need a team that is at the pond. What is pulled out lands in the bag and the
 * record of catches. From there fish are sold for coins, exchanged in events or counted towards a
 * collection. A handler checks first and calls refuse when something is wrong; refuse does not
 * return, so the lines after it may rely on the check.
 */
import { EventKind } from '#features/fishing/rows';
import { addFish, FISH_COIN, isInHours, priceOf, ticketPrice } from '#features/fishing/rules';
import type { FishInfo } from '#messages/records/fish';
import { type Context, type Feature, refuse, serve } from '#server/feature';
import { giveAll, pay } from '#server/items';
import { isOpenTo } from '#server/open-functions';
import { playersOf, teamOf } from '#server/people/teams';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { ErrorCodes } from '#startup/error-utils';
import { ChatMsgType } from '#state/public-def/chat';
import { CycleOperType } from '#state/public-def/counters';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { fishAlong, goToPond, leadToPond } from './company';
import { CrossFishPlay, cast, fishRow, openEvents, parameters, pondOf, processOf, pull } from './pond';
import { anglers } from './rankings';

const { Day0_Free_Fishing, Day0_Fishing_Buy, Day0_Fishing_AdCount } = CycleOperType;
const { ItemFishingTimeItem, ItemFishPlusTimeItem, ItemIdGold } = ItemIdStatic;

/** Seconds for which a video lets the player fish automatically. */
const GRANT = 600;
/** Tickets that can wait. */
const MOST_WAITING = 20;

/** A free one of today, or one from the bag. */
function useTicket(player: Player) {
  const used = player.cycles[Day0_Free_Fishing] ?? 0;
  // Only when the free ones are used up is an item paid. If freeTickets were 2, counts 0 and 1 are
  // free and 2 pays; a free one gives an empty list of consumed items.
  if (used >= parameters.freeTickets) return pay(player, [ItemFishingTimeItem, 1]);
  player.cycles[Day0_Free_Fishing] = used + 1;
  return [];
}

/** Out of the bag. One fish may be named twice. */
function take(player: Player, fish: readonly FishInfo[]): void {
  for (const { fishId, fishWeight, fishCount = 0 } of fish) {
    // A stack is known by fish and weight together. It is looked up anew for each entry because
    // the bag is replaced below: with 3 in the bag, naming 2 and then 2 again is refused at the
    // second.
    const own = player.fishing.bag.find(each => each.fishId === fishId && each.fishWeight === fishWeight);
    if (fishCount < 1 || (own?.fishCount ?? 0) < fishCount) refuse('no such fish');
    player.fishing.bag = addFish(player.fishing.bag, { fishId, fishWeight, fishCount: -fishCount });
  }
}

/** The lightest ones go first. */
function payFish(player: Player, fishId: number, count: number): void {
  // The filter makes a new list, so sorting leaves the order of the bag alone. For a count of 5,
  // with 2 fish of weight 10 and 4 of weight 12, it takes 2 and then 3.
  const own = player.fishing.bag
    .filter(each => each.fishId === fishId)
    .sort((a, b) => a.fishWeight! - b.fishWeight!);
  let left = count;
  for (const each of own) {
    const fishCount = Math.min(left, each.fishCount!);
    // Once nothing is left to pay the count is 0, which take would refuse, so such stacks are
    // skipped.
    if (fishCount > 0) take(player, [{ ...each, fishCount }]);
    left -= fishCount;
  }
  if (left > 0) refuse('not enough fish');
}

const collectionOf = ({ fishing }: Player) =>
  tables.fishBookRef.map(({ id: fishType }) => {
    const caught = fishing.caught.filter(({ fishId }) => fishRow(fishId)?.type === fishType);
    // 2 when the reward has been taken, 1 when at least one fish of the kind was caught, else 0.
    // So 1 does not mean that the kind is complete.
    const collectStatus = fishing.books.includes(fishType) ? 2 : Number(caught.length > 0);
    return { fishType, collectStatus, caught };
  });

function eventOf(player: Player, id: number, { now }: Context) {
  // An event whose time is over is not found here, even if it still stands in the player's list.
  // Marking it as read is left to the caller, after its own checks.
  const event = openEvents(player, now).find(each => each.id === id) ?? refuse('no such event');
  if (event.isRead) refuse('has been seen to');
  return { event, row: tables.fishEventRef.find(each => each.id === event.eventId)! };
}

/**
 * A list as giveAll takes it; it is empty when the item or the amount is 0 or absent, so an event
 * may give nothing.
 */
const rewardOf = ({ reward: [itemId, amount] }: { reward: readonly number[] }) =>
  itemId && amount ? ([[itemId, amount]] as const) : [];

/** Three friends on a pier: casts, bites and catches, and what can be had for them. */
export default {
  needs: Functions.FISHING,
  begin(player) {
    // Only a player without fishing data gets these values. An endTime of 0 means that the first
    // cast needs a waiting ticket.
    player.fishing ??= {
      endTime: 0,
      waiting: 0,
      bait: 0,
      cast: null,
      autoEnd: 0,
      nextAt: 0,
      bag: [],
      caught: [],
      books: [],
      events: [],
      lastEvent: 0,
    };
  },
  teamChanged: (team, world) => fishAlong(world, team),
  leadsTeam: (team, world) => leadToPond(world, team),
  joinFault: (player, team) =>
    team.type === CrossFishPlay && !isOpenTo(player, Functions.FISHING) ? ErrorCodes.fail : undefined,
  provesCard: {
    [ChatMsgType.FISHING_SHARE]({ fishing }, card) {
      // A card without fish data has no fishId and so matches no catch. The record holds the
      // heaviest of each fish, so with a record of 300 a card of 280 is accepted and one of 310 is
      // not.
      const { fishId, fishWeight = 0 } = (card as { data?: { fishInfo?: FishInfo } }).data?.fishInfo ?? {};
      return fishing.caught.some(each => each.fishId === fishId && fishWeight <= (each.fishWeight ?? 0));
    },
  },
  services: [
    serve('connector.playerHandler.getFishingData', ({ fishing, cycles }) => ({
      dayFreeFishing: cycles[Day0_Free_Fishing] ?? 0,
      fisingEndTime: fishing.endTime,
      preUseFishCount: fishing.waiting,
      preUseFishPlusCount: fishing.bait,
      dayFishingBuy: cycles[Day0_Fishing_Buy] ?? 0,
      adSave: cycles[Day0_Fishing_AdCount] ?? 0,
      dayAutoFishingTime: fishing.autoEnd,
    })),
    serve(
      'connector.playerHandler.saveFishingCustomData',
      (player, { adSave, dayAutoFishingTime }, { now }) => {
        const videos = player.cycles[Day0_Fishing_AdCount] ?? 0;
        if (adSave !== 1 || videos >= parameters.dayFishingAdCountMax) refuse('no more videos today');
        if (player.fishing.autoEnd > now) refuse('the last one still lasts');
        player.cycles[Day0_Fishing_AdCount] = videos + 1;
        // The client may ask for less than the full time but not for more: at 1000, asking for
        // 5000 gives 1600, and asking for 1300 gives 1300.
        player.fishing.autoEnd = Math.min(dayAutoFishingTime, now + GRANT);
        return {};
      },
    ),
    serve('connector.playerHandler.addFishingTime', (player, { preUsed }, { now }) => {
      const { fishing, cycles } = player;
      // A preUsed of 0 adds to time that is still running. Who has none left must let the ticket
      // wait, and the next cast begins it.
      if (preUsed === 0 && fishing.endTime <= now) refuse('is not fishing');
      if (fishing.waiting >= MOST_WAITING) refuse('enough tickets wait');
      // The ticket is used after the checks, so a refusal above costs nothing.
      const consumeItems = useTicket(player);
      // Counted from the old end, not from now, so the time that remains is kept.
      if (preUsed === 0) fishing.endTime += parameters.fishingDuration;
      else fishing.waiting++;
      return {
        dayFreeFishing: cycles[Day0_Free_Fishing] ?? 0,
        fisingEndTime: fishing.endTime,
        preUseFishCount: fishing.waiting,
        consumeItems,
      };
    }),
    serve('connector.playerHandler.buyFishingItem', (player, { count }) => {
      const bought = player.cycles[Day0_Fishing_Buy] ?? 0;
      // The list has one entry for each ticket that can be bought in a day. If it had 5, a player
      // with 3 could buy 2 more, but not 3.
      if (count < 1 || bought + count > parameters.numberOfDiamondTickets.length) refuse('too many');
      const consumeItems = pay(player, [ItemIdGold, ticketPrice(parameters, bought, count)]);
      player.cycles[Day0_Fishing_Buy] = bought + count;
      return { consumeItems, rewards: giveAll(player, [[ItemFishingTimeItem, count]]) };
    }),
    serve('connector.playerHandler.addFishPlusTime', (player, _, { now }) => {
      const { fishing } = player;
      if (fishing.endTime <= now) refuse('is not fishing');
      // Bait serves every cast until the fishing time is over. Lengthening the time keeps it; a
      // cast that begins a waiting ticket sets it back to 0.
      if (fishing.bait > 0) refuse('has bait already');
      const consumeItems = pay(player, [ItemFishPlusTimeItem, 1]);
      fishing.bait = 1;
      return { consumeItems };
    }),
    serve('connector.playerHandler.getFishPackage', ({ fishing }) => ({ fishPackage: fishing.bag })),
    serve('connector.playerHandler.getFishCollection', player => ({
      fishCollectionList: collectionOf(player),
    })),
    serve('connector.playerHandler.activeFishCollection', (player, { fishType }) => {
      const { fishing } = player;
      const book = tables.fishBookRef.find(({ id }) => id === fishType) ?? refuse('no such kind');
      const fish = tables.fishRef.filter(({ type }) => type === fishType);
      if (fishing.books.includes(fishType)) refuse('complete already');
      // Each fish of the kind must have been caught at some time. It need not be in the bag, so
      // sold fish count too.
      if (!fish.every(({ id }) => fishing.caught.some(({ fishId }) => fishId === id)))
        refuse('some are missing');
      // Noted in books, which makes a second request for the same kind end at the check above.
      fishing.books.push(fishType);
      return { rewards: giveAll(player, book.rewards) };
    }),
    serve('connector.playerHandler.sellFishList', (player, { fishInfoList }) => {
      if (fishInfoList.length === 0) refuse('nothing to sell');
      // This comes before the price, since it refuses whatever the bag does not hold; the sum then
      // covers only fish that were really there.
      take(player, fishInfoList);
      const coins = fishInfoList.reduce(
        (sum, { fishId, fishWeight = 0, fishCount = 0 }) =>
          sum + fishCount * priceOf(fishRow(fishId)!, fishWeight),
        0,
      );
      return { rewards: giveAll(player, [[FISH_COIN, coins]]) };
    }),

    serve('cross.crossFishingHandler.getTeamFishing', (player, _, context) => {
      const team = teamOf(context, CrossFishPlay, player);
      if (!team?.isInPond) return {};
      fishAlong(context, team);
      // Who has cast with another team is left out. Who has no line out is listed, with zeros for
      // the fish and its times.
      const isOwn = ({ fishing }: Player) => !fishing.cast || fishing.cast.teamId === team.id;
      return { processes: playersOf(context, team).filter(isOwn).map(processOf) };
    }),
    serve('cross.crossFishingHandler.startTeamFishing', (player, _, context) => {
      const team = teamOf(context, CrossFishPlay, player);
      // Without a team the leader is undefined, which is no player's id, so this refuses that case
      // as well.
      if (team?.leader !== player.id) refuse('leads no team');
      if (!isInHours(parameters, context.now)) refuse('the pond is closed');
      goToPond(context, team);
      return {};
    }),
    serve('cross.crossFishingHandler.startPlayerFishing', (player, _, context) => {
      // pondOf runs first and refuses unless the player's team is at the pond; cast itself checks
      // the hours, the line and the time left.
      cast(context, player, pondOf(context, player));
      return {};
    }),
    serve('cross.crossFishingHandler.pullPlayerFishing', (player, { pullValue }, context) => {
      pull(context, player, pondOf(context, player), pullValue);
      return {};
    }),
    serve('cross.crossFishingHandler.getRoomEventList', (player, _, { now }) => ({
      events: openEvents(player, now),
    })),
    serve('cross.crossFishingHandler.readRoomEvent', (player, { id }, context) => {
      const { event, row } = eventOf(player, id, context);
      // An exchange has to go through exchangeRoomEvent, or its reward would be had without giving
      // fish.
      if (row.kind === EventKind.Exchange) refuse('wants fish');
      event.isRead = 1;
      giveAll(player, rewardOf(row));
      return {};
    }),
    serve('cross.crossFishingHandler.exchangeRoomEvent', (player, { id, fishInfo }, context) => {
      const { event, row } = eventOf(player, id, context);
      const [kind, count = 0] = row.cost;
      // Only the id of the named fish matters. Its weight is not used, as payFish chooses the
      // lightest ones itself.
      const fish = fishRow(fishInfo.fishId);
      if (row.kind !== EventKind.Exchange || fish?.type !== kind) refuse('is not wanted');
      // Before the event is marked, because too few fish end the request here and the event then
      // stays open.
      payFish(player, fish!.id, count);
      event.isRead = 1;
      giveAll(player, rewardOf(row));
      return {};
    }),
    serve('cross.crossFishingHandler.onRankGet', (player, { type, startPos, endPos }, context) => {
      // Places in the request count from 1 and include the last: 1 to 10 is passed on as 0 to 9.
      if (startPos < 1 || endPos < startPos) refuse('no such places', ErrorCodes.invalid_input);
      return anglers(context, player, type === 1, { startPos: startPos - 1, endPos: endPos - 1 });
    }),
  ],
} satisfies Feature;
