/*
 * Drives runFrames with a fake clock and hand-fired animation frames, to check that no game frame
 * is drawn twice.
 */
import { expect, test, vi } from 'vitest';
import { game } from '#engine/game';
import { runFrames } from './frames';

test('a screen that is faster than the game shows no frame in which new things are not yet in their places', () => {
  vi.useFakeTimers();
  let next = () => {};
  vi.stubGlobal('requestAnimationFrame', (frame: () => void) => {
    next = frame;
  });
  const drawn: number[] = [];
  let time = 0;
  runFrames(seconds => {
    drawn.push(game.frame);
    time += seconds;
  });
  // 25 steps of 14 ms and 50 of 13 ms make 1000 ms, the second expected below.
  for (let i = 0; i < 75; i++) {
    vi.advanceTimersByTime(i % 3 ? 13 : 14);
    next();
  }
  vi.useRealTimers();
  vi.unstubAllGlobals();
  expect(new Set(drawn).size).toBe(drawn.length);
  expect(time).toBeCloseTo(1, 1);
});
