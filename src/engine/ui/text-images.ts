import type { SpriteFrame } from '../asset';

/** Finds a picture by the name that texts call it, now or after loading; null when there is none. */
export type TextImages = (name: string, found: (frame: SpriteFrame | null) => void) => void;

let images: TextImages = (_, found) => found(null);

export function setTextImages(next: TextImages): void {
  images = next;
}

export const findTextImage: TextImages = (name, found) => images(name, found);
