import { expect, onTestFinished, test } from 'vitest';
import { host, useHost } from '#host/current';
import { hasDot } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { expectAgreement } from '#tests/play/agreement';
import { startPlay } from '#tests/play/bench';
import { openWelfare } from '#tests/play/welfare';

test('mini-game hosts have rewards for starts from the desktop', async () => {
  const play = await startPlay();
  await play.run(1);
  const before = { ...host };
  useHost({ ...before, kind: 'wechat' });
  onTestFinished(() => useHost(before));
  Object.assign(play.player.starts.desktop, { days: 4, rewards: [1] });
  await play.wait(playerData.tiktokData.getTikTokLoginInfo());
  overallEventTarget.emit('HomeEnterUpdate');
  expect(hasDot(Functions.DESKTOP)).toBe(true);
  await openWelfare(play, '桌面奖励');
  expect(play.text('activityTikTokDesktopView')).toMatch(/已累计登陆3天.*3天.*7天.*14天/);
  await play.tap('activityTikTokDesktopView/领取', 0.5);
  await play.tap('rewardView/close', 0.3);
  expect([play.player.starts.desktop.rewards, hasDot(Functions.DESKTOP)]).toEqual([[1, 2], false]);
  expectAgreement(play);
});
