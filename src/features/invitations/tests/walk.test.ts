/*
 * Plays the claim with four invited friends: after a reload the dot shows, two rewards are claimed
 * in turn, and the dot is out once the server holds both ids.
 */
import { expect, test } from 'vitest';
import { hasDot } from '#state/dots';
import { Functions } from '#state/public-def/functions';
import { expectAgreement } from '#tests/play/agreement';
import { startPlay } from '#tests/play/bench';

test('invited friends are rewarded', async () => {
  const play = await startPlay();
  play.unlock(Functions.INVITATIONS);
  play.player.invitations.friends = 4;
  await play.reload();
  await play.run(1);
  expect(hasDot(Functions.INVITATIONS)).toBe(true);
  await play.tap('toxiang', 0.3);
  await play.tap('邀请好友', 0.5);
  // Each claim opens a reward window, which is closed before the next tap.
  for (let i = 0; i < 2; i++) {
    await play.tap('activityFriendInvitationView/领取', 0.5);
    await play.tap('rewardView/close', 0.3);
  }
  expect([play.player.invitations.rewards.sort(), hasDot(Functions.INVITATIONS)]).toEqual([[1, 2], false]);
  expectAgreement(play);
});
