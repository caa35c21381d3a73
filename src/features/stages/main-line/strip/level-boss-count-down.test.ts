/*
 * Steps the countdown by hand against a plain fight object, whose speed and pause change between
 * updates.
 */
import { expect, test, vi } from 'vitest';
import type { FF } from '#battle/field/ff';
import { Node } from '#engine/node';
import { Label } from '#engine/ui/label';
import { LevelBossCountDown } from './level-boss-count-down';

test('the time of a boss follows the speed and the pauses of the fight, and ends once', () => {
  const clock = new Node().addComponent(LevelBossCountDown, {
    countDown: new Node().addComponent(Label),
  });
  const ff = { pause: false, timeScale: 1 };
  const endCb = vi.fn();
  Object.assign(clock, { ff: ff as FF, endCb });
  const pass = (seconds: number) => {
    clock.update(seconds);
    return clock.countDown.text;
  };
  clock.setTime(40);
  expect([pass(0.1), pass(9.9)]).toEqual(['40s', '30s']);
  ff.pause = true;
  expect(pass(100)).toBe('30s');
  Object.assign(ff, { pause: false, timeScale: 2 });
  // At double speed 10 seconds take 20 off the 30, and 4.9 take 9.8. The 0.2 left rounds up to 1s.
  expect([pass(10), pass(4.9), endCb.mock.calls.length]).toEqual(['10s', '1s', 0]);
  // The first update ends the countdown; the second finds it stopped and returns early.
  pass(1);
  pass(1);
  expect([endCb.mock.calls.length, clock.node.active]).toEqual([1, false]);
});
