import { expect, it } from 'vitest';
import { type Activity, type ActivityKinds, activityKind, activityKinds, hasActivityDot } from './activities';

const add = (kinds: Record<number, object>) => activityKinds.add(kinds as ActivityKinds);

it('the flag of the server counts, also where the client finds nothing', () => {
  let answer: boolean | undefined;
  add({ [-7]: { isRed: () => answer } });
  const flags = () =>
    [-7, -8].flatMap(actType =>
      [0, 1].map(redPoint => hasActivityDot({ actId: 1, actType, redPoint } as Activity)),
    );
  expect(flags()).toEqual([false, true, false, true]);
  answer = false;
  expect(flags()).toEqual([false, true, false, true]);
  answer = true;
  expect(flags()).toEqual([true, true, false, true]);
});

it('a kind belongs to one feature, and is there if the player can see it', () => {
  add({ [-9]: { isRed: () => true }, [-10]: { page: 'view/bag' } });
  expect(activityKind(-9)).toBeUndefined();
  expect(activityKind(-10)?.page).toBe('view/bag');
  expect(() => add({ [-10]: { isRed: () => true } })).toThrow('two features bring activities');
});
