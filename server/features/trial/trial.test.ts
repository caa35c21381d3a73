/*
 * Checks, with a server in the same process, that a bonus video is refused while the last one
 * still counts.
 */
import { expect, it } from 'vitest';
import { Friend } from '#server/testing/friend';
import { startServerInProcess } from '#server/testing/in-process';
import { Functions } from '#state/public-def/functions';
import { unlock } from '#tests/play/unlock';

it('a video counts once, and the next one when its bonus has run out', () => {
  const process = startServerInProcess();
  const { ask, player } = new Friend(process, 'ann');
  unlock(player, Functions.TRIAL_BONUSES);
  const watch = () => ask('connector.copyHandler.copyAttrAd', {}).adCount;
  // A refused request brings no adCount, hence undefined.
  expect([watch(), watch()]).toEqual([1, undefined]);
  // In milliseconds: half an hour.
  process.clock.advance(1800_000);
  expect(watch()).toBe(2);
});
