import { Slot } from './slot';

/** What the entrance of a function on the home screen needs besides the function being open, and what it shows. */
export interface Entrance {
  /** `isOver` says that its time has come, which only the buttons of the first level know. */
  isShown?(isOver: boolean): boolean;
  /** Server seconds; 0 for no end, below 0 for never. */
  endsAt?(): number;
  /** Runs once at that time. */
  ended?(): void;
  /** In place of the one in its row; for `setSprite`. */
  picture?(): string | undefined;
  title?(): string | undefined;
}

export const entrances = new Slot<Entrance>();

export const entranceOf = (functionId: number): Entrance => entrances.get(functionId) ?? {};

export const entrancesWithPicture = (): number[] =>
  [...entrances].flatMap(([functionId, { picture }]) => (picture ? [functionId] : []));
