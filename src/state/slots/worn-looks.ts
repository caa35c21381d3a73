import { Slot } from './slot';

export interface LookRow {
  id: number;
  name: string;
  icon: string;
  quality: number;
}

/** Something that shows on heroes and has a screen of its own, such as wings. */
export interface WornLook {
  /** The id of what the player's own hero shows; 0 for nothing. */
  worn(): number;
  /** The name of its model. */
  modelOf(id: number): string | undefined;
  /** For the wardrobe: all that there are, and whether the player has one. */
  all?(): readonly LookRow[];
  has?(id: number): boolean;
  /** It does not stand on the ground. */
  floats?(id: number): boolean;
}

/** By their `SkinType`. */
export const wornLooks = new Slot<WornLook>();

export const wornLook = (type: number): WornLook | undefined => wornLooks.get(type);
