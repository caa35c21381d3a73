import type { AttrPair } from '#features/equipment/rows';

/** What the pieces of a suit are, and what their ids name. */
export const SuitType = {
  /** Looks of equipment: their `sort`, which no other part may use. */
  equipment: 1,
  /** Rows of `dressSumRef`. */
  fashion: 2,
  /** Items that turn into equipment. */
  items: 3,
} as const;
export type SuitType = (typeof SuitType)[keyof typeof SuitType];

export interface SuitRow {
  /** Names its rows of `IllustratedRef`. */
  book_id: number;
  /** The page of the book, 1 or 2. */
  tab: number;
  type: SuitType;
  packageContent: number[];
  /** A word for each piece. */
  label?: string[];
  name: string;
  /** Rows of `attrForeverRef` whose attributes its looks raise, in their order. */
  attrForever: number[];
}

/** What a suit brings from a number of active pieces on. */
export interface SuitAttrRow {
  id: number;
  book_id: number;
  activationConditions: number;
  addition: AttrPair[];
  /** Fight score that it adds. */
  ComatRef: number;
}

declare module '#state/tables/configuration' {
  interface Configuration {
    fashionIllustratedRef: SuitRow[];
    IllustratedRef: SuitAttrRow[];
  }
}
