import { slot } from './slot';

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

const entrances = slot<Entrance>();

export function addEntrances(added: Readonly<Record<number, Entrance>>): void {
  for (const [functionId, entrance] of Object.entries(added)) entrances.set(Number(functionId), entrance);
}

export const entranceOf = (functionId: number): Entrance => entrances.get(functionId) ?? {};

export const entrancesWithPicture = (): number[] =>
  [...entrances].flatMap(([functionId, { picture }]) => (picture ? [functionId] : []));
