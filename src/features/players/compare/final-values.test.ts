/*
 * Checks final health, attribute 46: worked out where it is missing, kept where it was sent, and
 * undefined for an empty record.
 */
import { expect, it } from 'vitest';
import { withFinalValues } from './final-values';

it.each([
  ['from base and both bonuses, rounded down', { 2: 1000, 5: 20_000, 50: 10_000 }, 1320],
  ['from the base alone', { 2: 1000 }, 1000],
  ['as the server has sent them', { 2: 1000, 5: 20_000, 46: 7 }, 7],
  ['from nothing without any value', {}, undefined],
])('final health comes %s', (_, attrs, health) => expect(withFinalValues(attrs)[46]).toBe(health));
