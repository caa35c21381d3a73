import type { ItemPair } from '#state/public-def/items';

/** `share` of 1000 draws bring it. Players read that in the help text, which comes from the same numbers. */
type Prize = readonly [itemId: number, amount: number, share: number];

export interface PrizeBoxRow {
  id: number;
  group: number;
  name: string;
  icon: string;
  /** Of one draw. */
  cost?: ItemPair;
  special: readonly Prize[];
  normal: readonly Prize[];
  /** A special prize comes with so many draws at the latest. */
  luck: number;
  /** The odds. */
  helpId: number;
}

/** What the server keeps of the player. */
export interface BoxDrawRecord {
  /** By box, draws since the last special prize. */
  luck: Record<number, number>;
}

/** The next draw brings a special prize. */
export const isSure = ({ luck }: BoxDrawRecord, box: PrizeBoxRow): boolean =>
  (luck[box.id] ?? 0) + 1 >= box.luck;

declare module '#state/tables/configuration' {
  interface Configuration {
    activityGenericBoxRef?: readonly PrizeBoxRow[];
  }
}
