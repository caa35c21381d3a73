/*
 * Runs card duels inside activities: practice against the computer, answered within the request,
 * and matches between two players, driven by timers and pushes. Both kinds are kept in one shared
 * list, beside a queue of those waiting for an opponent. A match goes from lookFor to match to
 * beginRound; then each card, whether from a player, a townsman or the time limit, leads to
 * settle, which waits for both before roundsOf closes the round and begins the next or pays out.
 * Plays are spent when a duel starts, while wins and score reach the activity's record at its end.
 */
import { type CardGameRow, type CardRecord, MATCH } from '#features/card-duel/rows';
import type { DuelRound } from '#messages/records/card-duel';
import { type ActivityService, type Run, runsOf } from '#server/activities';
import { awaitPrizes } from '#server/activities/rank-prizes';
import { contextOf } from '#server/context';
import { type Context, type Feature, refuse, serve, type World } from '#server/feature';
import { giveAll, pay } from '#server/items';
import { isTownsman, peopleAbout, townsfolkOf } from '#server/people/townsfolk';
import { type Player, showOf } from '#server/players';
import { everywhere, shared } from '#server/shared';
import { tables } from '#server/tables';
import { timer } from '#server/timers';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import {
  chooseCard,
  config,
  type Duel,
  detailFor,
  endRound,
  hasWon,
  isOver,
  newDuel,
  playedCard,
} from './duel';

type CardRun = Run<CardRecord>;

const { POKER_NORMAL, POKER_ACTIVITY } = ACTIVITY_MODE_TYPE;

/** Seconds in which both look at the cards that have been played. */
const SHOW = 5;
/** Seconds after which one of the townsfolk takes the free place. */
const PATIENCE = 5;
/** How long they think: at least, and at most. */
const THOUGHT = [2, 9] as const;
/** Points of a resident for each time he has played. */
const USUAL_SCORE = 3;

const tablesOf = shared('card duels', () => ({
  duels: [] as Duel[],
  waiting: [] as { playerId: number; actId: number }[],
  last: 0,
}));

/**
 * Callers replace duels and waiting on this record, so read the lists through it each time instead
 * of keeping one.
 */
const at = (world: World) => tablesOf(world, everywhere);

/** Nothing once the activity has ended, as a contest may while its last duels are on. */
const findRun = (player: Player, actId: number): CardRun | undefined =>
  [POKER_NORMAL, POKER_ACTIVITY]
    .flatMap(kind => runsOf(player, kind))
    .find(({ row, isOver }) => row.id === actId && !isOver);

const runFor = (player: Player, actId: number): CardRun =>
  findRun(player, actId) ?? refuse('no card duel runs');

/**
 * The activity's first clientData entry names the group; group and type together pick the row.
 */
function rowOf(actId: number, type: number): CardGameRow | undefined {
  const [group] = tables.ActivityCommon?.find(({ id }) => id === actId)?.clientData ?? [];
  return (tables.activityGenericGameCardRef ?? []).find(row => row.group === group && row.type === type);
}

const duelOf = (world: World, { id }: Player): Duel | undefined =>
  at(world).duels.find(({ sides }) => sides.some(side => side.id === id));

/**
 * Takes for granted that the player sits at this duel: whoever is not the first counts as the
 * second.
 */
const sideOf = ({ sides }: Duel, { id }: Player): 0 | 1 => (sides[0].id === id ? 0 : 1);

const otherOf = (world: World, duel: Duel, side: 0 | 1) => {
  const other = world.players.find(duel.sides[1 - side]!.id);
  return other && showOf(other);
};

function start(world: World, actId: number, type: number, players: [number, number]): Duel {
  const state = at(world);
  // The timers find a duel by this number, so it has to be new for each one.
  const duel = newDuel({ id: ++state.last, actId, type }, players, world.random);
  state.duels.push(duel);
  return duel;
}

// Rounds

/** Plays whatever is missing when the time is up. */
const timeUp = timer('card duel: time is up', (world, { id, round }: { id: number; round: number }) => {
  const duel = at(world).duels.find(each => each.id === id);
  // Timers are not cancelled, so an old one must find nothing to do: if both played round 2 early,
  // its timer meets round 3 and stops. A duel that is gone gives undefined and stops here too.
  if (duel?.round !== round) return;
  // A card already chosen stays; only an empty place gets a random one.
  for (const side of duel.sides) side.played ||= chooseCard(duel, side, false, world.random);
  settle(world, duel);
});

const townsmanPlays = timer(
  'card duel: a townsman',
  (world, { id, round }: { id: number; round: number }) => {
    const duel = at(world).duels.find(each => each.id === id);
    if (duel?.round !== round) return;
    for (const side of duel.sides) {
      const player = world.players.find(side.id);
      if (player && isTownsman(player))
        side.played ||= chooseCard(duel, side, world.random.below(2) === 0, world.random);
    }
    // Does nothing yet if the other player has still to choose.
    settle(world, duel);
  },
);

function beginRound(world: World, duel: Duel, pause: number): void {
  // The pause comes on top of the playing time: at 100, with a pause of 5 and 20 seconds to play,
  // the round ends at 125 and timeUp runs at 126, a second after the deadline that the players
  // see.
  duel.until = world.now + pause + config.game2PlayTime;
  const round = { id: duel.id, round: duel.round };
  world.after(duel.until - world.now + 1, timeUp, round);
  const [least, most] = THOUGHT;
  world.after(pause + least + world.random.below(most - least), townsmanPlays, round);
}

/** What the duel has brought to the player of a side. */
function payOut(world: World, duel: Duel, side: 0 | 1): Pick<DuelRound, 'end' | 'isWin' | 'rewards'> {
  const player = world.players.find(duel.sides[side].id);
  if (!player || isTownsman(player)) return { end: 1 };
  const row = rowOf(duel.actId, duel.type)!;
  const isWin = hasWon(duel, side);
  // Without a running activity a win no longer counts in the record, but the rewards below are
  // still given.
  const run = findRun(player, duel.actId);
  if (isWin && run) {
    run.record.wins++;
    run.record.score += row.score;
    awaitPrizes(run);
  }
  return { end: 1, isWin: isWin ? 1 : 0, rewards: giveAll(player, isWin ? row.win : row.lose) };
}

/** Both cards are there: what each of the two learns of the round. */
function roundsOf(world: World, duel: Duel): [DuelRound, DuelRound] {
  // The order matters: endRound moves the round on, so the timers of beginRound carry the new
  // number, and the details built last show the new deadline. A finished duel leaves the list
  // before it is paid out, so its pending timers find nothing.
  const results = endRound(duel);
  const ended = isOver(duel);
  if (ended) at(world).duels = at(world).duels.filter(each => each !== duel);
  else if (duel.type === MATCH) beginRound(world, duel, SHOW);
  const forSide = (side: 0 | 1): DuelRound => ({
    round: results[side].round,
    selfCard: results[side].selfCard,
    otherCard: results[side].otherCard,
    result: results[side].result,
    detail: detailFor(duel, side, otherOf(world, duel, side)),
    ...(ended ? payOut(world, duel, side) : {}),
  });
  return [forSide(0), forSide(1)];
}

/** For matches, where both are told. */
function settle(world: World, duel: Duel): void {
  // Called after each card, from whichever source; the one that completes the pair closes the
  // round.
  if (duel.sides.some(({ played }) => !played)) return;
  const rounds = roundsOf(world, duel);
  for (const [i, { id }] of duel.sides.entries()) {
    const player = world.players.find(id);
    if (player && !isTownsman(player)) contextOf(player).push('onPushPokerPlayCard', rounds[i]!);
  }
}

// Finding an opponent

function match(world: World, actId: number, players: [Player, Player]): void {
  const state = at(world);
  const ids = players.map(({ id }) => id) as [number, number];
  // Both leave the queue, so that neither a later search nor findTownsman seats them a second
  // time.
  state.waiting = state.waiting.filter(({ playerId }) => !ids.includes(playerId));
  // Practice that was left ends here: nobody sits at two tables.
  const isPractice = ({ type, sides }: Duel) => type !== MATCH && ids.includes(sides[0].id);
  state.duels = state.duels.filter(duel => !isPractice(duel));
  // The play is spent here and not on joining the queue, so a search that is given up costs
  // nothing.
  for (const player of players) if (!isTownsman(player)) runFor(player, actId).record.plays--;
  const duel = start(world, actId, MATCH, ids);
  beginRound(world, duel, 1);
  for (const [side, player] of players.entries())
    if (!isTownsman(player))
      contextOf(player).push('onPushPokerDetail', {
        detail: detailFor(duel, side as 0 | 1, otherOf(world, duel, side as 0 | 1)),
      });
}

const findTownsman = timer('card duel: nobody came', (world, { playerId }: { playerId: number }) => {
  // No entry means that an opponent came or the player gave up in the meantime.
  const waits = at(world).waiting.find(each => each.playerId === playerId);
  const player = world.players.find(playerId);
  if (!waits || !player) return;
  const people = peopleAbout(world, player);
  const townsman = world.random.pick(people.length > 0 ? people : townsfolkOf(world, player));
  // Checked again after the wait, as runFor in match would refuse once the activity is over. If
  // anything fails, the player just drops out of the queue, with no play spent.
  if (townsman && world.isHere(player) && findRun(player, waits.actId))
    match(world, waits.actId, [player, townsman]);
  else at(world).waiting = at(world).waiting.filter(each => each !== waits);
});

function lookFor(player: Player, actId: number, context: Context): void {
  const state = at(context);
  if (runFor(player, actId).record.plays <= 0) refuse('no plays are left');
  if (duelOf(context, player)?.type === MATCH) refuse('a duel is on');
  // Asking twice must not queue the player twice or start a second timer.
  if (state.waiting.some(({ playerId }) => playerId === player.id)) return;
  // Entries of absent players are passed over but stay, for their own timer to deal with.
  const other = state.waiting
    .filter(each => each.actId === actId)
    .map(({ playerId }) => context.players.find(playerId))
    .find(each => each && context.isHere(each));
  if (other) {
    match(context, actId, [other, player]);
    return;
  }
  state.waiting.push({ playerId: player.id, actId });
  context.after(PATIENCE, findTownsman, { playerId: player.id });
}

/** Duels of two hands of cards, and the plays, points and prizes that go with them. */
const cardDuel: ActivityService<CardRecord> = {
  begin: () => ({ day: 0, plays: 0, wins: 0, score: 0 }),
  renew({ record, day }) {
    // Without this, plays would be filled up again each time renew is called on the same day.
    if (record.day === day) return;
    record.day = day;
    // Fills up but does not add: with 5 a day, 2 left become 5, while 7 stay 7.
    record.plays = Math.max(record.plays, config.plays);
  },
  rankedBy: ({ score }) => score,
  ofResidents: times => times * USUAL_SCORE,
  // Both ends of a section count: 4 to 10 covers rank 4 as well as rank 10. A rank outside the
  // group's sections gets undefined.
  prizeFor: (group, rank) =>
    (tables.activityGenericGameCardRankRef ?? []).find(
      ({ section: [first, last], ...row }) => row.group === group && first <= rank && rank <= last,
    )?.reward,
};

export default {
  activities: {
    [POKER_NORMAL]: cardDuel,
    [POKER_ACTIVITY]: cardDuel,
  },
  /** A match goes on while the player is away. */
  entered(player, context) {
    const duel = duelOf(context, player);
    // Practice is not pushed; onStartAI returns it when it is asked for again.
    if (duel?.type !== MATCH) return;
    const side = sideOf(duel, player);
    context.push('onPushPokerDetail', { detail: detailFor(duel, side, otherOf(context, duel, side)) });
  },
  services: [
    // A duel that was left goes on, without another play.
    serve('connector.pokerHandler.onStartAI', (player, { actId, type }, context) => {
      const { record } = runFor(player, actId);
      // The row has to exist, since payOut reads it without a check at the end.
      if (type === MATCH || !rowOf(actId, type)) refuse('no such opponent');
      const left = duelOf(context, player);
      if (left?.type === MATCH) refuse('a duel is on');
      // Side 0, as the player sits first in practice.
      if (left?.type === type && left.actId === actId) return { detail: detailFor(left, 0) };
      if (record.plays <= 0) refuse('no plays are left');
      record.plays--;
      const state = at(context);
      // Another unfinished practice is dropped, and the play spent on it is not given back.
      state.duels = state.duels.filter(each => each !== left);
      state.waiting = state.waiting.filter(({ playerId }) => playerId !== player.id);
      return { detail: detailFor(start(context, actId, type, [player.id, 0]), 0) };
    }),
    serve('connector.pokerHandler.onPlayCard', (player, { actId, id }, context) => {
      const duel = duelOf(context, player);
      if (!duel || duel.type === MATCH || duel.actId !== actId) refuse('no duel is on');
      const [own, computer] = duel.sides;
      if (!own.hand.some(card => card.id === id)) refuse('no such card in the hand');
      own.played = id;
      // chooseCard does not look at played, so the computer gains nothing from choosing second.
      // Types above 1 play cleverly.
      computer.played = chooseCard(duel, computer, duel.type > 1, context.random);
      return { round: roundsOf(context, duel)[0] };
    }),
    serve('connector.pokerHandler.onEmotion', () => refuse('the computer does not see it')),
    serve('connector.pokerHandler.onConvertCount', (player, { actId }) => {
      const { record } = runFor(player, actId);
      // A ticket buys one play at a time, and only when none is left.
      if (record.plays > 0) refuse('there are plays left');
      const consumeItems = pay(player, [config.ticket!, 1]);
      record.plays++;
      return { consumeItems };
    }),
    serve('cross.crossPokerHandler.onMatch', (player, { actId, status }, context) => {
      if (status === 1) lookFor(player, actId, context);
      else at(context).waiting = at(context).waiting.filter(({ playerId }) => playerId !== player.id);
      return {};
    }),
    serve('cross.crossPokerHandler.onGetPokerDetail', (player, { actId }, context) => {
      const duel = duelOf(context, player);
      // A match goes on wherever the player comes to the table.
      if (!duel || (duel.actId !== actId && duel.type !== MATCH)) return { end: 1 };
      const side = sideOf(duel, player);
      const own = duel.sides[side];
      const other = playedCard(duel, duel.sides[1 - side]!);
      return {
        detail: detailFor(duel, side, otherOf(context, duel, side)),
        cardBelong: player.id,
        time: duel.until,
        curServerTime: context.now,
        // Whoever has still to play learns only that the opponent has.
        otherCard: other && (own.played ? other : {}),
        myCard: own.played || undefined,
      };
    }),
    serve('cross.crossPokerHandler.onPlayCard', (player, { actId, id, round }, context) => {
      const duel = duelOf(context, player);
      if (duel?.type !== MATCH || duel.actId !== actId) refuse('no duel is on');
      // A card sent just as the time ran out would otherwise count for the next round.
      if (duel.round !== round) refuse('that round is over');
      const side = duel.sides[sideOf(duel, player)];
      if (!side.hand.some(card => card.id === id)) refuse('no such card in the hand');
      // Coming back sends the same card again.
      if (side.played && side.played !== id) refuse('a card has been played');
      side.played = id;
      settle(context, duel);
      return {};
    }),
    serve('cross.crossPokerHandler.onEmotion', (player, { id }, context) => {
      const duel = duelOf(context, player);
      if (duel?.type !== MATCH) refuse('no duel is on');
      const other = context.players.find(duel.sides[1 - sideOf(duel, player)]!.id);
      if (other && !isTownsman(other))
        context.push('onPushPokerOne', { playerId: player.id, faceId: id }, other);
      return {};
    }),
  ],
} satisfies Feature;
