/*
 * Holds the constants that the fishing code shares, mostly as objects of numbers with a type of
 * the same name made from their values.
 */
import { _ShopType } from '#state/public-def/shops';

/**
 * Not interchangeable with FishingRodAnimate: Bait is 1 here and 2 there.
 */
export const FishingState = { Idle: 0, Bait: 1, PullTimeOut: 2, FishingTimeOut: 3, Await: 4 } as const;
export type FishingState = (typeof FishingState)[keyof typeof FishingState];

/** What a `FishingRefresh` is about. */
export const FishingRefreshType = { FishingRequestTeam: 1, FishingRefreshAuto: 2, FishingOver: 3 } as const;
export type FishingRefreshType = (typeof FishingRefreshType)[keyof typeof FishingRefreshType];

export const FishingRodAnimate = { Swing: 0, Pull: 1, Bait: 2, Idle: 3, Await: 4 } as const;
export type FishingRodAnimate = (typeof FishingRodAnimate)[keyof typeof FishingRodAnimate];

export const FishingSoundPath = {
  BG: 'sound/music_pond',
  Swing: 'sound/fish_swing',
  Pull: 'sound/fish_pull',
  Bait: 'sound/fish_bite',
} as const;

/** The shop where fish are worth something. */
export const FishingStoreType = _ShopType.FISHING;

/** In the order in which new players pass them. */
export const GuideFishingId = {
  Park: 1,
  Team: 2,
  Start: 3,
  Pull: 4,
  Bag: 5,
  SellMode: 6,
  Select: 7,
  Sell: 8,
  Store: 9,
  Buy: 10,
} as const;
/**
 * The union of 1 to 10. The numbers are also compared by size, as in lastStep() > Park, so their
 * order matters.
 */
export type GuideFishingId = (typeof GuideFishingId)[keyof typeof GuideFishingId];
