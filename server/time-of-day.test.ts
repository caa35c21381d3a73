/*
 * Checks `nextTime` against one fixed moment, then a `GameServer` whose clock is set by such a
 * text. The last test starts three servers in turn on one machine clock and one saved state, so
 * its steps depend on their order.
 */
import { expect, test } from 'vitest';
import { secondOf } from '#startup/game-calendar';
import { HandClock } from './hand-clock';
import { GameServer } from './server';
import type { Storage } from './storage';
import { nextTime } from './time-of-day';

/** A Monday. */
const now = secondOf([2025, 6, 2, 10, 0, 0]);

// The present moment itself counts as next, while a minute earlier means a week's wait: 10:00
// gives 2 June, 9:59 gives 9 June.
test.each([
  ['19:55', [2025, 6, 2, 19, 55, 0]],
  ['9:55', [2025, 6, 3, 9, 55, 0]],
  ['Saturday 19:55', [2025, 6, 7, 19, 55, 0]],
  ['monday 10:00', [2025, 6, 2, 10, 0, 0]],
  ['monday 9:59', [2025, 6, 9, 9, 59, 0]],
] as const)('the next %s', (text, time) => {
  expect(nextTime(text, now)).toBe(secondOf(time));
});

test.each(['tonight', '24:00', '12:60', 'someday 12:00', '19'])('"%s" is refused', text => {
  expect(() => nextTime(text, now)).toThrow('is no time');
});

test('a clock that was set ahead goes on from there after the next start, and never back', () => {
  let saved: ReturnType<Storage['load']>;
  const storage: Storage = {
    // Through JSON, so that a server gets a copy, as from a file.
    load: () => saved && JSON.parse(JSON.stringify(saved)),
    save(next) {
      saved = next;
    },
  };
  const machine = new HandClock(now * 1000);
  const start = (at?: string) => new GameServer({ clock: machine.server, storage, at });
  const first = start('saturday 19:55');
  expect(first.now).toBe(secondOf([2025, 6, 7, 19, 55, 0]));
  machine.advance(60_000);
  first.close();
  const second = start();
  expect(second.now).toBe(secondOf([2025, 6, 7, 19, 56, 0]));
  second.close();
  expect(start('12:00').now).toBe(secondOf([2025, 6, 8, 12, 0, 0]));
});
