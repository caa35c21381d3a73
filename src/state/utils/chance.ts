import { application } from '#engine/application';
import { WHOLE } from './number-texts';

// The luck of the client, for looks and for games that it plays alone. The words are those of the server's `Random`.

/** A whole number from 0 to `count` − 1. */
export const below = (count: number): number => Math.floor(application.random() * count);

/** A whole number between two others, both included. */
export const between = (least: number, most: number): number => least + below(most - least + 1);

/** Nothing of an empty list. */
export function pick<T>(list: readonly [T, ...T[]]): T;
export function pick<T>(list: readonly T[]): T | undefined;
export function pick<T>(list: readonly T[]): T | undefined {
  return list[below(list.length)];
}

/** Chances are in units of 100,000. */
export const hits = (chance: number): boolean => below(WHOLE) < chance;
