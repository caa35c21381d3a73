/*
 * Finds the sale price by quality: 3 takes the first entry, qualities past the end the last.
 */
import type { PetRow } from '#features/pets/rows';
import { sysData } from '#state/sys-data';

const LOWEST = 3;

/** Less than any summon costs. */
export function salePriceOf({ quality }: PetRow): number {
  const { sell } = sysData.sysTowerDefend.tdMainConfig;
  return sell[Math.min(quality - LOWEST, sell.length - 1)] ?? 0;
}
