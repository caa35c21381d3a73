/*
 * Checks on a server in the same process, with a clock moved by hand, that online time counts at
 * the claim itself.
 */
import { expect, it } from 'vitest';
import { Friend } from '#server/testing/friend';
import { startServerInProcess } from '#server/testing/in-process';
import { DAY } from '#startup/game-calendar';
import { CycleOperType } from '#state/public-def/counters';

it('counts the time online up to the moment of the claim', () => {
  const process = startServerInProcess();
  const bob = new Friend(process, 'bob');
  const { clock } = process;
  const claim = (taskId: number) => bob.ask('connector.playerHandler.taskFinish', { taskId }).errorCode ?? 0;
  clock.advance(3.5 * 60_000);
  expect(claim(9001)).not.toBe(0);
  // Now 5.5 minutes, or 330 seconds: 9001 can be claimed once, 9002 not yet.
  clock.advance(2 * 60_000);
  expect([claim(9001), claim(9001) !== 0, claim(9002) !== 0]).toEqual([0, true, true]);
  expect(bob.player.cycles[CycleOperType.Day0_onlineSec]).toBeGreaterThanOrEqual(330);
  // A day later the claim of 9001 must be forgotten.
  clock.advance(DAY * 1000);
  expect(bob.player.info.taskStatus?.[9001]).not.toBe(-1);
});
