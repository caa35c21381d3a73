/*
 * Checks when an activity shows its dot and when its kind can be looked up. The kinds go into one
 * shared slot that is not cleared between tests, so each test takes negative numbers of its own.
 */
import { expect, it } from 'vitest';
import { type Activity, type ActivityKinds, activityKind, activityKinds, hasActivityDot } from './activities';

const add = (kinds: Record<number, object>) => activityKinds.add(kinds as ActivityKinds);

it('the flag of the server counts where the client finds nothing, if the kind does not ignore it', () => {
  let answer: boolean | undefined;
  add({ [-7]: { isRed: () => answer }, [-6]: { isRed: () => answer, ignoresFlag: true } });
  // Pairs for redPoint 0 and 1: -8 is unregistered, -7 joins flag and answer, -6 drops the flag
  // once isRed answers.
  const flags = () =>
    [-8, -7, -6].flatMap(actType =>
      [0, 1].map(redPoint => hasActivityDot({ actId: 1, actType, redPoint } as Activity)),
    );
  expect(flags()).toEqual([false, true, false, true, false, true]);
  answer = false;
  expect(flags()).toEqual([false, true, false, true, false, false]);
  answer = true;
  expect(flags()).toEqual([false, true, true, true, true, true]);
});

it('a kind belongs to one feature, and is there if the player can see it', () => {
  add({ [-9]: { isRed: () => true }, [-10]: { page: 'view/bag' } });
  expect(activityKind(-9)).toBeUndefined();
  expect(activityKind(-10)?.page).toBe('view/bag');
  expect(() => add({ [-10]: { isRed: () => true } })).toThrow('two features bring activities');
});
