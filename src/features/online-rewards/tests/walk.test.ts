/*
 * Spends six minutes online, claims the reward while the server's answer gets lost, and checks
 * that 20 of item 1003 arrive once and the dot goes out.
 */
import { expect, test } from 'vitest';
import { hasDot } from '#state/dots';
import { Functions } from '#state/public-def/functions';
import { expectAgreement } from '#tests/play/agreement';
import { startPlay } from '#tests/play/bench';
import { openWelfare } from '#tests/play/welfare';

test('minutes online are rewarded once, though an answer is lost', async () => {
  const play = await startPlay({ errors: /time out|taskFinish/ });
  play.unlock(Functions.ONLINE_REWARDS);
  play.clock.advance(6 * 60_000);
  await play.reload();
  await openWelfare(play, '在线奖励');
  expect([hasDot(Functions.ONLINE_REWARDS), play.text('onlineRewardView')]).toEqual([
    true,
    expect.stringMatching(/活动倒计时:\d/),
  ]);
  // Read before the claim, so that a reward given twice would show as 40 more.
  const stones = play.player.items[1003]!;
  play.server.faults.plan('connector.playerHandler.taskFinish', 'cut');
  await play.tap('领取', 0.5);
  // The long limit leaves time for the claim to come through after the lost answer.
  await play.until(() => !play.find('领取'), 'it shows as claimed', 60);
  expect([play.player.items[1003], hasDot(Functions.ONLINE_REWARDS)]).toEqual([stones + 20, false]);
  expectAgreement(play);
});
