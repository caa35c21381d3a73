import { slot } from './slot';

/** What a feature tells the copy hub of its mode, beside the levels and tickets that the tables know. */
export interface HubMode {
  /** On the card of a mode without tickets: how far the player has come, or how often he may still try. Rich text. */
  progress?(): string;
  /** Lines for its row, such as who is first there or when it begins; nothing when the server does not answer. */
  news?(): Promise<string | undefined>;
  /** What can be won there, where no levels say it: item ids and amounts. */
  rewards?(): readonly (readonly [itemId: number, amount: number])[];
  /** What comes back with time in a mode without tickets. */
  refill?: {
    /** Stands before the time that is left. */
    title: string;
    /** When the next one comes, in server seconds; 0 while all are there. */
    next(): number;
    fetch(): Promise<unknown>;
  };
}

const modes = slot<HubMode>();

/** By their ids in the copy table. */
export function addHubModes(added: Readonly<Record<number, HubMode>>): void {
  for (const [id, mode] of Object.entries(added)) modes.set(Number(id), mode);
}

export const hubMode = (id: number): HubMode => modes.get(id) ?? {};
