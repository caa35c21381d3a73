/*
 * Plays through both rewards on a host that passes for WeChat: a side bar claim that is refused
 * for want of days, then a desktop claim that succeeds. The starts are written into the played
 * server first, and the client must fetch them before its red point can show.
 */
import { expect, onTestFinished, test } from 'vitest';
import { host, useHost } from '#host/current';
import { hasDot } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { expectAgreement } from '#tests/play/agreement';
import { startPlay } from '#tests/play/bench';
import { openWelfare } from '#tests/play/welfare';

test('mini-game hosts have rewards for starts from the desktop and from the side bar', async () => {
  const play = await startPlay();
  await play.run(1);
  const before = { ...host };
  useHost({ ...before, kind: 'wechat' });
  onTestFinished(() => useHost(before));
  // Four days with reward 1 taken leave reward 2 to claim. The page will read 3 days, one fewer
  // than counted.
  Object.assign(play.player.starts.desktop, { days: 4, rewards: [1] });
  await play.wait(playerData.tiktokData.getTikTokLoginInfo());
  overallEventTarget.emit('HomeEnterUpdate');
  expect(hasDot(Functions.DESKTOP)).toBe(true);
  await openWelfare(play, '我的小程序奖励');
  expect(play.text('homeEnterLevel3View'), 'there is no side bar').not.toContain('侧边栏');
  await play.tap('activityTikTokSideView/领取奖励', 0.3);
  expect(play.find('按以上步骤进入游戏后即可领取'), 'he has not come from there yet').toBeDefined();
  await play.tap('tabs/桌面奖励', 0.5);
  expect(play.text('activityTikTokDesktopView')).toMatch(/已累计登陆3天.*3天.*7天.*14天/);
  expect(
    play.find('activityTikTokDesktopView/添加到桌面'),
    'only the menu of the host can do it',
  ).toBeUndefined();
  await play.tap('activityTikTokDesktopView/领取', 0.5);
  await play.tap('rewardView/close', 0.3);
  // Reward 2 was the only one within reach at 4 days, so claiming it also puts out the red point.
  expect([play.player.starts.desktop.rewards, hasDot(Functions.DESKTOP)]).toEqual([[1, 2], false]);
  expectAgreement(play);
});
