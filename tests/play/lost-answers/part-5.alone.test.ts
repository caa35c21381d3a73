/*
 * Hands part number 5 to tapAll and allows it an hour.
 */
import { test } from 'vitest';
import { tapAll } from './tap-all';

test(
  'after a lost answer each view shows what is true, and the next tap does not pay again',
  () => tapAll(5),
  3_600_000,
);
