/*
 * Follows one way in through visits, changes of what waits there, another player, a new login and
 * the next day, each step building on what the earlier ones noted.
 */
import { expect, test, vi } from 'vitest';
import { startPlayer } from '#tests/player-stage';
import { dots } from './dots';
import { entranceDot, noteVisit } from './entrance-dots';
import { playerData } from './player-data';
import { forgetLogin } from './restart';
import * as time from './utils/server-time';

const WAY = -1;

test('a way in stays dark for today once the player has been there, unless there is something new', async () => {
  await startPlayer();
  let waits: boolean | 'up' = true;
  dots.add({ [WAY]: () => waits });
  const shown = (next: typeof waits) => {
    waits = next;
    return entranceDot(WAY);
  };
  expect([shown('up'), shown(true)]).toEqual(['up', true]);

  noteVisit(WAY);
  // The visit notes weight 2, so `true` (2) is not more; `false` lowers the note to 0, and the
  // next `true` exceeds it.
  expect([shown(true), shown(false), shown(true)]).toEqual([false, false, true]);
  noteVisit(WAY);
  // He has taken something, and then there is more to take.
  expect([shown('up'), shown(true)]).toEqual([false, true]);

  noteVisit(WAY);
  const playerId = vi.spyOn(playerData, 'getPlayerId').mockReturnValue(2);
  expect(shown(true)).toBe(true);
  playerId.mockRestore();
  expect(shown(true)).toBe(false);
  // After a reload nothing is known of what waits until it has been fetched.
  forgetLogin();
  // The first `false` is ignored, as the way is not yet known; `true` makes it known, so the
  // second `false` counts.
  expect([shown(false), shown(true), shown(false), shown(true)]).toEqual([false, false, false, true]);
  noteVisit(WAY);
  const tomorrow = time.getNextSomeDay(1);
  vi.spyOn(time, 'getSecond').mockReturnValue(tomorrow);
  expect(shown(true)).toBe(true);
});
