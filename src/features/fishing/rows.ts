import type { ItemPair } from '#state/public-def/items';

export interface FishingParameters {
  /** Seconds for which a fish stays on the hook. */
  strengthTime: number;
  /** Seconds that a ticket lasts. */
  fishingDuration: number;
  dayFishingAdCountMax: number;
  /** That a catch brings an event, by the size of the team, in units of 100,000. */
  eventTriggerRate: readonly [one: number, two: number, three: number];
  /** Of each ticket that is bought on a day. */
  numberOfDiamondTickets: readonly number[];
  /** Hours of the day. */
  actTime: readonly [from: number, to: number];
  /** Days since the server was opened on which fishing is announced. */
  previewCloseTime: number;
  /** Free ones of each day. */
  freeTickets: number;
  /** Seconds until a bite, with and without bait. */
  wait: readonly [least: number, most: number];
  waitWithBait: readonly [least: number, most: number];
  /** That a cast brings no bite, in units of 100,000. */
  noBite: number;
}

export interface FishRow {
  /** Also that of its item. */
  id: number;
  /** Its kind. */
  type: number;
  name: string;
  quality: number;
  /** 0 for common fish, 2 for the rarest. */
  rarity: number;
  /** With a text, a catch is told to everybody. */
  iconDesc: readonly string[];
  /** Grams. */
  weight: readonly [least: number, most: number];
  /** How often it bites, compared to the others. */
  chance: number;
}

export const BookType = { Daily: 1, Activity: 2 } as const;
export type BookType = (typeof BookType)[keyof typeof BookType];

export interface FishBookRow {
  /** The kind of fish. */
  id: number;
  type: number;
  name: string;
  desc: string;
  /** All must hold, or the book is not shown. */
  hiddenIcon: readonly (readonly number[])[];
  /** For all fish of the kind. */
  rewards: readonly ItemPair[];
}

/** As the states of its screen. */
export const EventKind = { Notice: 0, Gift: 1, Exchange: 2, Confirm: 3 } as const;
export type EventKind = (typeof EventKind)[keyof typeof EventKind];

export interface FishEventRow {
  id: number;
  kind: EventKind;
  name: string;
  icon: string;
  desc: string;
  /** A kind of fish and how many, for an exchange. */
  cost: readonly number[];
  /** What it brings, if anything. */
  reward: readonly number[];
}

declare module '#state/tables/configuration' {
  interface Configuration {
    fishParameterRef: FishingParameters;
    fishRef: FishRow[];
    fishBookRef: FishBookRow[];
    fishEventRef: FishEventRow[];
  }
}
