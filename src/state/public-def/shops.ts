import { dayNumber, nextMonthStart, weekNumber } from '#startup/game-calendar';

/** The shops among which the goods are divided. */
export const _ShopType = {
  /** Goods for gold. */
  GOODS: 1,
  /** Gift packs. */
  LB: 2,
  /** Gold for money. */
  GOLD: 3,
  /** The guild's. */
  GH: 5,
  /** What is there for a limited time. */
  TIME: 9,
  /** Of the manor. */
  MANOR: 12,
  /** Of the practice hall. */
  PRACTICE: 13,
  /** For what the sprints bring. */
  SPRINT: 14,
  /** Of a server's first week, each to be had once. */
  PEAK: 19,
  /** For star stones. */
  SOUL: 18,
  /** For what victories in the arena across servers bring. */
  MEDALS: 20,
  /** For what guilds win in their war. */
  GUILD_WAR: 22,
  /** Of the activity with gifts for targets; its goods come back each day. */
  DREAM: 24,
  /** Gifts that the player composes himself. */
  SELECT: 30,
  /** Of the map on which guilds of all servers fight. */
  GVG: 31,
  /** For item 1053. */
  TOKENS: 34,
  /** Of fishing. */
  DY: 41,
  /** Of the statue. */
  SX: 42,
  /** Looks of the hero. */
  FASHION: 43,
  /** Gifts of which each opens the next. */
  CHAIN: 44,
  /** Gifts that an activity sells on its own page, by its own limits. */
  ACTIVITY: 45,
  /** What is offered on one day of an event. */
  EVENT: 46,
  /** Where fish are worth something. */
  FISHING: 47,
} as const;
export type _ShopType = (typeof _ShopType)[keyof typeof _ShopType];

/** By the `quota` of goods whose limit begins anew each day, week or month: what tells its periods from each other. */
const limitPeriods: Readonly<Record<number, (time: number) => number>> = {
  1: dayNumber,
  2: weekNumber,
  3: nextMonthStart,
};

/** Whether a purchase of that time still counts against the limit. */
export function countsAt(now: number, quota: number, boughtAt: number): boolean {
  const periodOf = limitPeriods[quota];
  return !periodOf || periodOf(boughtAt) === periodOf(now);
}
