import { expect, it, onTestFinished } from 'vitest';
import { onEngineError } from '#engine/errors';
import { addDots, dotOf, hasDot } from './dots';

it('a function has a dot when one of the features behind it has something, whatever happens to the others', () => {
  const errors: unknown[] = [];
  onEngineError(error => errors.push(error));
  onTestFinished(() => onEngineError((error, where) => console.error(where, error)));
  const [PARK, MINE] = [-1, -2];
  let answer: boolean | 'up' | undefined = 'up';
  addDots({ [PARK]: () => answer, [MINE]: () => undefined });
  addDots({
    [PARK]() {
      throw new Error('no table');
    },
  });
  expect([dotOf(PARK), hasDot(PARK), hasDot(MINE), hasDot(-3)]).toEqual(['up', true, false, false]);
  addDots({ [PARK]: () => true });
  expect(dotOf(PARK)).toBe(true);
  answer = undefined;
  expect([hasDot(PARK), errors.length]).toEqual([true, 4]);
});
