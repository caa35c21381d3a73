import type { FishInfo, FishingProcess } from '#messages/records/fish';
import { calendarTime } from '#startup/game-calendar';
import type { FishingParameters, FishRow } from './rows';

// The client and the server go by the same rules.

/** For which fish can be sold. */
export const FISH_COIN = 300_002;

/** Weights differ by steps, so that equal fish lie together in the bag. */
export const WEIGHT_STEPS = 20;

/** How well the rod was pulled. `Missed` gives up the line, whatever hangs on it. */
export const PullValue = { Missed: 0, Poor: 1, Good: 2, Perfect: 3 } as const;
export type PullValue = (typeof PullValue)[keyof typeof PullValue];

const prices = [2, 4, 8, 16, 36, 80];

/** Of one fish; the heaviest of its sort is worth twice as much as the lightest. */
export function priceOf({ quality, weight: [least, most] }: FishRow, grams: number): number {
  const share = Math.min(1, Math.max(0, (grams - least) / (most - least)));
  return Math.round((prices[quality - 1] ?? prices.at(-1)!) * (1 + share));
}

export const isInHours = ({ actTime: [from, to] }: FishingParameters, now: number): boolean => {
  const { hour } = calendarTime(now);
  return from <= hour && hour < to;
};

/** The fish is on the hook between these seconds; where none bites, the line comes out at the second one. */
export function biteOf(
  { fishTime = 0, waitTime = 0 }: FishingProcess,
  { strengthTime }: FishingParameters,
): { start: number; end: number } {
  const start = fishTime + waitTime;
  return { start, end: start + strengthTime };
}

/** Price of the next tickets of a day on which so many have been bought. */
export const ticketPrice = (
  { numberOfDiamondTickets }: FishingParameters,
  bought: number,
  count: number,
): number => numberOfDiamondTickets.slice(bought, bought + count).reduce((sum, price) => sum + price, 0);

/** With the same fish of the same weight in one entry. */
export function addFish(
  list: readonly FishInfo[],
  { fishId, fishWeight, fishCount = 0 }: FishInfo,
): FishInfo[] {
  const isSame = (each: FishInfo) => each.fishId === fishId && each.fishWeight === fishWeight;
  const count = (list.find(isSame)?.fishCount ?? 0) + fishCount;
  const others = list.filter(each => !isSame(each));
  return count > 0 ? [...others, { fishId, fishWeight, fishCount: count }] : others;
}
