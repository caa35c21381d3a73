/*
 * Handles friends, applications, blocking and the daily coins, and lets townsfolk take part as if
 * they were players. Requests change the lists on the players concerned, mostly through the shared
 * friend functions, where befriend applies to somebody or, if that one has applied already, makes
 * both friends. Townsfolk act by timers: they answer applications, send coins and once a day one
 * may apply. Timers carry ids and look everything up when they fire, since much can have changed
 * by then.
 */
import { Relation } from '#features/friends/relation';
import { type Context, type Feature, numbersIn, refuse, serve, type World } from '#server/feature';
import { giveAll } from '#server/items';
import { befriend, entryOf, faultOf, part, reject, relationOf, tellCounts } from '#server/people/friends';
import { residentName } from '#server/people/resident-names';
import { residentsOf } from '#server/people/residents';
import {
  goneFrom,
  isAbout,
  isTownsman,
  livesThere,
  peopleAbout,
  townsfolkOf,
} from '#server/people/townsfolk';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { timer } from '#server/timers';
import { ErrorCodes } from '#startup/error-utils';
import { dayNumber } from '#startup/game-calendar';

declare module '#server/players' {
  interface Player {
    /** The day on which the townsfolk last thought of him. */
    rememberedDay?: number;
  }
}

const { friendCoin } = tables.friendRef;

/** Rows of suggestions and of search results. */
const MOST = 20;

/** Seconds in which a townsman answers; after the first login of a day, coins and an application come so soon. */
const ANSWER = 6;
const COINS = 15;
const OFFER = 40;

/**
 * Ids that belong to nobody drop out and the order stays. The result is a new list, so callers may
 * sort it.
 */
const playersOf = ({ players }: World, ids: readonly number[] = []): Player[] =>
  ids.flatMap(id => players.find(id) ?? []);

const listed = (context: Context, player: Player, others: readonly Player[]) => ({
  list: others.map(other => entryOf(context, player, other)),
});

/** The coins of today; those of other days have been sent and may be sent again. */
function coinsOf(player: Player, { now }: World) {
  player.coins ??= { day: 0, sent: [], waiting: [] };
  const today = dayNumber(now);
  // Only the sent list begins anew; coins that wait are kept until they are collected. With sent
  // [5] and waiting [9], the next day starts with sent [] and waiting [9].
  if (player.coins.day !== today) Object.assign(player.coins, { day: today, sent: [] });
  return player.coins;
}

function sendCoins(world: World, player: Player, ids: Iterable<number>): number {
  const { sent } = coinsOf(player, world);
  // Who has had coins today is left out, so a repeated call on the same day sends nothing more,
  // and strangers among the ids are ignored.
  const friends = playersOf(world, player.friends).filter(({ id }) => !sent.includes(id));
  const chosen = new Set(ids);
  const lucky = friends.filter(({ id }) => chosen.has(id));
  for (const friend of lucky) {
    sent.push(friend.id);
    const { waiting } = coinsOf(friend, world);
    // A sender stands here once at most: coins left waiting for three days are still collected as
    // one gift.
    if (!waiting.includes(player.id)) waiting.push(player.id);
    tellCounts(friend);
  }
  return lucky.length;
}

// Townsfolk

const dailyCoins = timer('townsfolk send coins', (world, id: number) => {
  const player = world.players.find(id)!;
  // Friends are read when the timer fires, so one made after the login is included. The timer may
  // run several times a day, because sendCoins passes over those who have sent already.
  const friends = player.friends?.filter(livesThere);
  for (const townsman of playersOf(world, friends)) sendCoins(world, townsman, [id]);
});

/**
 * The townsman who was asked, and the player who applied.
 */
interface Application {
  to: number;
  from: number;
}

const answer = timer('a townsman accepts a friend', (world, { to, from }: Application) => {
  const [townsman, player] = [world.players.find(to)!, world.players.find(from)!];
  // In the seconds since the application it may have been rejected, or a block or a full list may
  // stand in the way; then nothing happens.
  if (!townsman.suitors?.includes(player.id) || faultOf(world, townsman, player)) return;
  befriend(townsman, player);
  // Counted from the answer, so the first coins come 6 + 15 = 21 seconds after the application.
  world.after(COINS, dailyCoins, player.id);
});

const offer = timer('a townsman wants a friend', (world, id: number) => {
  const player = world.players.find(id)!;
  // The first one about who is a stranger and may apply. If there is none, no offer comes that
  // day.
  const suitor = peopleAbout(world, player).find(
    townsman => relationOf(player, townsman) === Relation.stranger && !faultOf(world, townsman, player),
  );
  if (suitor) befriend(suitor, player);
});

/** Most say yes; the first of them never gets round to it, nor does who has moved away. */
function awaitAnswer(context: Context, townsman: Player, player: Player): void {
  if (townsfolkOf(context, townsman)[0] === townsman || !livesThere(townsman.id)) return;
  context.after(ANSWER, answer, { to: townsman.id, from: player.id });
}

/** Each for himself: what is possible with one is done, whatever is wrong with the others. */
function apply(player: Player, idList: string, context: Context): void {
  const faults: number[] = [];
  // Repeated ids count once, so a second mention does not fail as an application already made.
  const others = playersOf(context, [...new Set(numbersIn(idList))]);
  let applied = 0;
  for (const other of others) {
    const fault = faultOf(context, player, other);
    if (fault) {
      faults.push(fault);
      continue;
    }
    applied++;
    befriend(player, other);
    if (!isTownsman(other)) continue;
    // They are friends at once if the townsman had applied before; then only the coins are due.
    // Otherwise he has yet to answer.
    if (relationOf(player, other) === Relation.friend) context.after(COINS, dailyCoins, player.id);
    else awaitAnswer(context, other, player);
  }
  // Faults are told only if nobody could be applied to, and then just the first. An empty list has
  // none and gives invalid_input.
  if (applied === 0) refuse('nobody to apply to', faults[0] ?? ErrorCodes.invalid_input);
}

/** Once a day townsfolk think of him. */
function come(player: Player, context: Context): void {
  tellCounts(player);
  const today = dayNumber(context.now);
  // Entering again on the same day ends here, so the counts are told each time but the timers are
  // set once a day.
  if (player.rememberedDay === today) return;
  player.rememberedDay = today;
  context.after(COINS, dailyCoins, player.id);
  context.after(OFFER, offer, player.id);
}

const found = (context: Context, targetId: number): Player =>
  context.players.find(targetId) ?? refuse('no such player', ErrorCodes.invalid_input);

/** Positions count from 1. */
const page = <T>(list: readonly T[], startPos: number, endPos: number): T[] =>
  list.slice(Math.max(startPos, 1) - 1, endPos);

export default {
  begin(player, context) {
    // An existing list, even an empty one, means that this was done before; old friends are not
    // added twice.
    if (player.friends) return;
    player.friends = [];
    if (isTownsman(player)) return;
    // Old friends, of whom nothing has been heard for days.
    for (const friend of goneFrom(context, player)) {
      player.friends.push(friend.id);
      // The friendship must stand on both sides, so the player is entered with the old friend too.
      friend.friends = [...(friend.friends ?? []), player.id];
    }
  },
  entered: come,
  newDay: come,
  // Relations other than friend and blocked are shown as 0.
  shown: (player, viewer) => ({
    friendRelate: [Relation.friend, Relation.blocked].find(each => each === relationOf(viewer, player)) ?? 0,
  }),
  services: [
    serve('area.friendHandler.getFriends', (player, { startPos, endPos }, context) => {
      const { sent, waiting } = coinsOf(player, context);
      // Who is here counts as the latest of all and comes first; the others follow, the last to
      // leave before those who left earlier.
      const lastHere = (friend: Player) => (context.isHere(friend) ? Number.MAX_VALUE : friend.leftTime);
      const friends = playersOf(context, player.friends).sort((a, b) => lastHere(b) - lastHere(a));
      return {
        ...listed(context, player, page(friends, startPos, endPos)),
        total: friends.length,
        sendCoins: sent,
        getCoins: waiting,
      };
    }),
    serve('area.friendHandler.getOnlineFriends', (player, _, context) =>
      listed(context, player, playersOf(context, player.friends).filter(context.isHere)),
    ),
    serve('area.friendHandler.getApplys', (player, { startPos, endPos }, context) => {
      const suitors = playersOf(context, player.suitors);
      return { ...listed(context, player, page(suitors, startPos, endPos)), total: suitors.length };
    }),
    serve('area.friendHandler.addFriend', (player, { idList }, context) => {
      apply(player, idList, context);
      return {};
    }),
    serve('area.friendHandler.rejectAdd', (player, { idList }, context) => {
      for (const suitor of playersOf(context, numbersIn(idList))) reject(player, suitor);
      return {};
    }),
    serve('area.friendHandler.search', (player, { condition }, context) => {
      const text = condition.trim();
      // An id must match in full, while part of a name is enough. Empty text is ruled out because
      // every name includes it.
      const others = strangersTo(player, context).filter(
        ({ id, name }) => text !== '' && (String(id) === text || name.includes(text)),
      );
      return listed(context, player, first(others, context));
    }),
    serve('area.friendHandler.getSuggest', (player, _, context) => {
      const others = strangersTo(player, context).filter(({ id }) => !player.friends?.includes(id));
      const here = others.filter(({ isHere }) => isHere);
      // Those who are here come first. They are the same objects in both lists, so the Set drops
      // their second mention before the list is cut.
      return listed(context, player, first([...new Set([...here, ...others])], context));
    }),
    serve('area.friendHandler.delFriend', (player, { targetId }, context) => {
      const friend = found(context, targetId);
      if (relationOf(player, friend) !== Relation.friend) refuse('no friend', ErrorCodes.invalid_input);
      part(player, friend);
      return {};
    }),
    serve('area.friendHandler.getBlackList', (player, _, context) =>
      listed(context, player, playersOf(context, player.blocked)),
    ),
    serve('area.friendHandler.addBlack', (player, { targetId }, context) => {
      const other = found(context, targetId);
      if (other === player) refuse('blocks himself', ErrorCodes.invalid_input);
      // Friendship and the applications of both sides go before the block is noted, so none of
      // them outlives it.
      part(player, other);
      reject(player, other);
      reject(other, player);
      player.blocked = [...new Set([...(player.blocked ?? []), targetId])];
      return {};
    }),
    serve('area.friendHandler.delBlack', (player, { targetId }) => {
      player.blocked = player.blocked?.filter(id => id !== targetId);
      return {};
    }),
    serve('area.friendHandler.sendCoin', (player, { idList }, context) => {
      if (sendCoins(context, player, numbersIn(idList)) === 0) refuse('nobody to send coins to');
      return {};
    }),
    serve('area.friendHandler.getCoin', (player, { idList }, context) => {
      const ids = new Set(numbersIn(idList));
      const coins = coinsOf(player, context);
      // Picked before the waiting list is cut below. Only senders who wait count, each once,
      // whatever else the request names.
      const collected = coins.waiting.filter(id => ids.has(id));
      if (collected.length === 0) refuse('no coins');
      coins.waiting = coins.waiting.filter(id => !ids.has(id));
      tellCounts(player);
      const [itemId, amount] = friendCoin;
      // One gift for each sender: with 10 coins a gift, three senders give 30.
      giveAll(player, [[itemId, amount * collected.length]]);
      return {};
    }),
  ],
} satisfies Feature;

/**
 * What search and suggestions need to know of players and residents alike, so that a resident can
 * be compared without a Player.
 */
interface Stranger {
  id: number;
  name: string;
  isHere: boolean;
}

/** Whom he could get to know; who is blocked comes up nowhere. */
function strangersTo(player: Player, context: Context): Stranger[] {
  const players = context.players
    .ofArea(player.serverId)
    .filter(other => other !== player)
    .map(other => ({ id: other.id, name: other.info.name ?? '', isHere: context.isHere(other) }));
  const residents = residentsOf(context, player.serverId).map(({ id }) => {
    return { id, name: residentName(id), isHere: isAbout(id, context.now) };
  });
  // Only the player's own list is checked here; whoever has blocked him can still come up.
  return [...players, ...residents].filter(({ id }) => !player.blocked?.includes(id));
}

/**
 * Cut to 20 before the players are looked up, so a long list of residents costs few lookups.
 */
const first = (strangers: readonly Stranger[], context: Context): Player[] =>
  playersOf(
    context,
    strangers.slice(0, MOST).map(({ id }) => id),
  );
