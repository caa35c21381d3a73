/*
 * Checks how the answers of several features behind one function are combined, and that one that
 * throws is reported without hiding the others.
 */
import { expect, it, onTestFinished } from 'vitest';
import { onEngineError } from '#engine/errors';
import { dotOf, dots, hasDot } from './dots';

it('a function has a dot when one of the features behind it has something, whatever happens to the others', () => {
  const errors: unknown[] = [];
  onEngineError(error => errors.push(error));
  onTestFinished(() => onEngineError((error, where) => console.error(where, error)));
  const [PARK, MINE] = [-1, -2];
  let answer: boolean | 'up' | undefined = 'up';
  dots.add({ [PARK]: () => answer, [MINE]: () => undefined });
  dots.add({
    [PARK]() {
      throw new Error('no table');
    },
  });
  expect([dotOf(PARK), hasDot(PARK), hasDot(MINE), hasDot(-3)]).toEqual(['up', true, false, false]);
  dots.add({ [PARK]: () => true });
  expect(dotOf(PARK)).toBe(true);
  answer = undefined;
  // The throwing dot runs once per question about `PARK`: two above, one after `true` was added
  // and one here make four errors.
  expect([hasDot(PARK), errors.length]).toEqual([true, 4]);
});
