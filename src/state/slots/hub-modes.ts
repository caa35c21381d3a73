import type { PlayerShow } from '#messages/records/player-show';
import type { ItemPair } from '#state/public-def/items';
import { Slot } from './slot';

/** What the server tells of a mode. */
export interface HubNews {
  /** Who is first there, or the champions; one on each line. */
  text?: string;
  /** His figure stands in the picture of the mode. */
  first?: PlayerShow;
  /** What goes on now, or when it begins again. */
  time?: string;
}

/** What a feature tells the copy hub of its mode, beside the levels and tickets that the tables know. */
export interface HubMode {
  /** On the card of a mode without tickets: how far the player has come, or how often he may still try. Rich text. */
  progress?(): string;
  /** On its row in place of the next of its levels, such as the chapter that the player is at. */
  reached?(): string;
  /** On its row and card in place of tickets: how often one may still try, or a text that tells why one cannot. */
  tries?(): { left: number; of: number } | string | undefined;
  /** A line for its row that the client knows by itself. */
  note?(): string;
  /** Lines for its row, asked for when it shows and after each copy; nothing when the server does not answer. */
  news?(): Promise<string | HubNews | undefined>;
  /** What can be won there, where no levels say it: item ids and amounts. */
  rewards?(): readonly ItemPair[];
  /** What comes back with time in a mode without tickets. */
  refill?: {
    /** Stands before the time that is left. */
    title: string;
    /** When the next one comes, in server seconds; 0 while all are there. */
    next(): number;
    fetch(): Promise<unknown>;
  };
}

/** By their ids in the copy table. */
export const hubModes = new Slot<HubMode>();

export const hubMode = (id: number): HubMode => hubModes.get(id) ?? {};
