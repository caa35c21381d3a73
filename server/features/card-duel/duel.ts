/*
 * Holds the rules of a card duel as functions over one mutable Duel, without timers or prizes.
 * newDuel deals both hands and draws the events in advance. A caller then puts a card id into
 * played on both sides and calls endRound, which compares the cards, counts, removes them and
 * moves on to the next round; isOver and hasWon are for asking after that. A card's points are
 * worked out afresh from its hand and the current event each time, so they can change from round
 * to round.
 */
import { type CardConfig, type CardEventRow, type CardRow, Result, raised } from '#features/card-duel/rows';
import type { DuelCard, DuelDetail, DuelRound } from '#messages/records/card-duel';
import type { PlayerShow } from '#messages/records/player-show';
import type { Random } from '#server/random';
import { tables } from '#server/tables';

interface Card {
  /** By which it is played, from 1. */
  id: number;
  cid: number;
  type: number;
  quality: number;
  dot: number;
}

export interface Side {
  /** The player, or 0 for the computer. */
  id: number;
  hand: Card[];
  /** The card of this round; 0 until it is there. */
  played: number;
  won: number;
  /** Of all cards that have been played. */
  points: number;
}

export interface Duel {
  id: number;
  actId: number;
  /** Of its row. */
  type: number;
  sides: [Side, Side];
  /** From 1. */
  round: number;
  /** One after the other. */
  events: number[];
  /** When the round ends, in server seconds; 0 against the computer. */
  until: number;
}

export const config: CardConfig = tables.activityGenericGameCardConfigRef!;
const pool: readonly CardRow[] = tables.activityGenericGameCardPoolRef ?? [];
const events: readonly CardEventRow[] = tables.activityGenericGameCardEventRef ?? [];

/**
 * Each place draws from the whole pool, so one row can appear twice in a hand; id, and not cid,
 * tells such cards apart.
 */
function deal(id: number, random: Random): Side {
  const hand = Array.from({ length: config.hand }, (_, i): Card => {
    const { id: cid, type, quality, dot } = random.pick(pool)!;
    return { id: i + 1, cid, type, quality, dot };
  });
  return { id, hand, played: 0, won: 0, points: 0 };
}

export function newDuel(
  { id, actId, type }: Pick<Duel, 'id' | 'actId' | 'type'>,
  players: [number, number],
  random: Random,
): Duel {
  // One event per block of rounds and one to spare, so that the last block still has a next event
  // to show: 5 cards with 2 rounds an event give 3 + 1 = 4.
  const rounds = Math.ceil(config.hand / config.eventRounds) + 1;
  return {
    id,
    actId,
    type,
    sides: [deal(players[0], random), deal(players[1], random)],
    round: 1,
    events: Array.from({ length: rounds }, () => random.pick(events)!.id),
    until: 0,
  };
}

/**
 * With 2 rounds an event, rounds 1 and 2 give index 0, rounds 3 and 4 index 1.
 */
const eventAt = ({ round, events: ids }: Duel) => Math.floor((round - 1) / config.eventRounds) % ids.length;

const pointsOf = (duel: Duel, { hand }: Side, card: Card): number =>
  raised(
    card,
    hand,
    events.find(({ id }) => id === duel.events[eventAt(duel)]),
  );

const shown = (duel: Duel, side: Side, card: Card): DuelCard => ({
  id: card.id,
  cid: card.cid,
  type: card.type,
  quality: card.quality,
  dot: card.dot,
  edot: pointsOf(duel, side, card),
});

export const playedCard = (duel: Duel, side: Side): DuelCard | undefined => {
  const card = side.hand.find(({ id }) => id === side.played);
  return card && shown(duel, side, card);
};

/** As the player of a side sees it: 0 for the first one. */
export function detailFor(duel: Duel, side: 0 | 1, other?: PlayerShow): DuelDetail {
  const [own, opposite] = [duel.sides[side], duel.sides[1 - side]!];
  const at = eventAt(duel);
  const cards = (of: Side) => of.hand.map(card => shown(duel, of, card));
  return {
    curRound: duel.round,
    curBuff: duel.events[at],
    nextBuff: duel.events[at + 1],
    buffRounds: config.eventRounds - ((duel.round - 1) % config.eventRounds),
    selfCard: cards(own),
    otherCard: cards(opposite),
    selfWon: own.won,
    otherWon: opposite.won,
    time: duel.until || undefined,
    other,
    actId: duel.actId,
  };
}

/** Any card, or the cheapest that beats most of what the opponent holds. */
export function chooseCard(duel: Duel, side: Side, isClever: boolean, random: Random): number {
  if (!isClever) return random.pick(side.hand)!.id;
  const opposite = duel.sides.find(each => each !== side)!;
  const theirs = opposite.hand.map(card => pointsOf(duel, opposite, card)).sort((a, b) => a - b);
  // The upper middle of the opponent's points: of 3, 5, 8 and 9 it is 8, so a card needs more than
  // 8. If none has that, the lowest card is given up.
  const aim = theirs[Math.floor(theirs.length / 2)] ?? 0;
  const own = side.hand
    .map(card => ({ id: card.id, points: pointsOf(duel, side, card) }))
    .sort((a, b) => a.points - b.points);
  return (own.find(({ points }) => points > aim) ?? own[0]!).id;
}

type SideResult = Pick<DuelRound, 'round' | 'selfCard' | 'otherCard' | 'result'>;

/** Both have played: the higher card wins, and both are gone. */
export function endRound(duel: Duel): [SideResult, SideResult] {
  // Taken before the hands shrink, as both the lookup and the points need the card still in its
  // hand.
  const cards = duel.sides.map(side => playedCard(duel, side)!) as [DuelCard, DuelCard];
  const [first, second] = cards.map(({ edot = 0 }) => edot) as [number, number];
  const resultFor = (side: 0 | 1): SideResult => {
    const ahead = side === 0 ? first - second : second - first;
    const result = ahead === 0 ? Result.even : ahead > 0 ? Result.won : Result.lost;
    return { round: duel.round, selfCard: cards[side], otherCard: cards[1 - side]!, result };
  };
  const results: [SideResult, SideResult] = [resultFor(0), resultFor(1)];
  for (const [i, side] of duel.sides.entries()) {
    side.points += cards[i]!.edot ?? 0;
    if (results[i]!.result === Result.won) side.won++;
    side.hand = side.hand.filter(({ id }) => id !== side.played);
    side.played = 0;
  }
  duel.round++;
  return results;
}

/**
 * Both hands start equal and lose one card each round, so the first speaks for both.
 */
export const isOver = ({ sides }: Duel): boolean => sides[0].hand.length === 0;

/** More rounds, or with as many the higher cards. */
export function hasWon({ sides }: Duel, side: 0 | 1): boolean {
  const [own, other] = [sides[side], sides[1 - side]!];
  // Equal in rounds and in points, neither side has won.
  return own.won === other.won ? own.points > other.points : own.won > other.won;
}
