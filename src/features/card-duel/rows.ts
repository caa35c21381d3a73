import type { ItemPair } from '#state/public-def/items';

/** A card of one of four kinds (`type`) in one of three qualities (6 to 8). */
export interface CardRow {
  id: number;
  type: number;
  quality: number;
  pic: string;
  /** Points without any event. */
  dot: number;
}

/** What raises cards for some rounds. */
export interface CardEventRow {
  id: number;
  /** 1 to 5, see `raised`. */
  type: number;
  effect: readonly [first: number, bonus: number];
}

export interface CardConfig {
  /** Seconds for which a round can be played. */
  game2PlayTime: number;
  /** Seconds between two faces. */
  game2ChatCD: number;
  /** Cards of a hand, and so the rounds of a duel. */
  hand: number;
  /** Rounds for which an event holds. */
  eventRounds: number;
  /** Free plays of each day, and the ticket that buys one more. */
  plays: number;
  ticket?: number;
}

/** What a duel is played for. */
export interface CardGameRow {
  id: number;
  group: number;
  /** `onStartAI` names it. A match against another player is `MATCH`. */
  type: number;
  name: string;
  text: string;
  icon: string;
  win: readonly ItemPair[];
  lose: readonly ItemPair[];
  /** For the ranking. */
  score: number;
}

export interface CardRankRow {
  group: number;
  section: readonly [first: number, last: number];
  reward: readonly ItemPair[];
}

/** Type of the row and of the view: against another player. */
export const MATCH = 3;
/** Of the view, for all others. */
export const PRACTICE = 1;

export const Result = { even: 0, won: 1, lost: 2 } as const;

/** What the server keeps of the player, by the run of the activity. */
export interface CardRecord {
  /** Of the run, from 1. */
  day: number;
  /** Plays left today. */
  plays: number;
  wins: number;
  score: number;
}

interface Card {
  type: number;
  quality: number;
  dot: number;
}

/** The points of a card in a hand with an event: the hand still holds the card. */
export function raised(card: Card, hand: readonly Card[], event: CardEventRow | undefined): number {
  if (!event) return card.dot;
  const [first, bonus] = event.effect;
  const missing = Math.max(0, first - hand.length);
  const times = {
    1: card.type === first ? hand.filter(({ type }) => type === first).length : 0,
    2: missing > 0 ? 1 : 0,
    3: missing,
    4: card.quality === first ? 1 : 0,
    5: card.type === first ? 1 : 0,
  }[event.type];
  return card.dot + bonus * (times ?? 0);
}

declare module '#state/tables/configuration' {
  interface Configuration {
    activityGenericGameCardPoolRef?: readonly CardRow[];
    activityGenericGameCardEventRef?: readonly CardEventRow[];
    activityGenericGameCardConfigRef?: CardConfig;
    activityGenericGameCardRef?: readonly CardGameRow[];
    activityGenericGameCardRankRef?: readonly CardRankRow[];
  }
}
