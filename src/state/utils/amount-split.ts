import { application } from '#engine/application';
import { shuffleArray } from './lists';

/** Scatters an amount into two to four piles of uneven size; small amounts lie in ones. */
export function andomSplit(amount: number): number[] {
  const count = 2 + Math.floor(application.random() * 3);
  if (amount <= count) return new Array(amount).fill(1);

  const base = Math.floor(amount / count);
  const piles = Array.from({ length: count }, (_, i) => base + (i < amount % count ? 1 : 0));
  for (let i = 0; i + 1 < count; i += 2) {
    const offset = Math.floor(application.random() * base - base / 2);
    // A pile of 0 would be a drop of nothing.
    const moved = Math.max(offset, 1 - piles[i]!);
    piles[i]! += moved;
    piles[i + 1]! -= moved;
  }
  return shuffleArray(piles);
}
