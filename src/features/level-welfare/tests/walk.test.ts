/*
 * Plays one claim at level 15, where only the reward of level 10 is within reach. Afterwards the
 * server holds id 1, the dot is out and no button for claiming is left.
 */
import { expect, test } from 'vitest';
import { hasDot } from '#state/dots';
import { Functions } from '#state/public-def/functions';
import { expectAgreement } from '#tests/play/agreement';
import { startPlay } from '#tests/play/bench';
import { openWelfare } from '#tests/play/welfare';

test('levels are rewarded once', async () => {
  const play = await startPlay();
  play.unlock(Functions.LEVEL_WELFARE);
  play.player.info.level = 15;
  await play.reload();
  await openWelfare(play, '等级福利');
  await play.tap('领取', 0.5);
  await play.tap('rewardView/close', 0.3);
  expect([play.player.levelRewards, hasDot(Functions.LEVEL_WELFARE), play.find('领取')]).toEqual([
    [1],
    false,
    undefined,
  ]);
  expectAgreement(play);
});
