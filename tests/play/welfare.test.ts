/*
 * Tests rewards that are claimed from pages behind the home screen: for minutes online, levels,
 * opened functions, invited friends and starts from the desktop. Each test first changes the
 * player on the server, lets the client learn of it by a reload or by hand, and then claims by
 * tapping. The player's record and the dot are checked together, because a dot that stays after
 * the claim would be as wrong as a missing reward.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { ActivityFunctionPreviewItem } from '#features/function-preview/function-preview-view';
import { nodeAt } from '#features/function-preview/preview-path';
import { host, useHost } from '#host/current';
import { contextOf } from '#server/context';
import { hasDot } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { TaskConditionType } from '#state/public-def/tasks';
import { sysData } from '#state/sys-data';
import { hasEntryDot } from '#ui/home/side/entry-dot';
import { HomeGuide } from '#ui/home/slots';
import { expectAgreement } from './agreement';
import { type Play, startPlay } from './bench';

/** Behind the entrances at the right of the home screen. */
async function openWelfare(play: Play, page: string): Promise<void> {
  // The entrance may not be there at once after a reload, so it is waited for before the first
  // tap.
  await play.until(() => !!play.find('福利'), 'the entrance is there');
  await play.tap('福利', 0.5);
  await play.tap('每日福利', 0.5);
  await play.until(() => play.views().includes('homeEnterLevel3View'), 'the pages are there');
  await play.run(0.3);
  await play.tap(`tabs/${page}`, 0.5);
}

test('minutes online and levels are rewarded once, though an answer is lost', async () => {
  // The answer to taskFinish is cut below, so errors that name it or a time out belong to this
  // test.
  const play = await startPlay({ errors: /time out|taskFinish/ });
  for (const id of [Functions.ONLINE_REWARDS, Functions.LEVEL_WELFARE]) play.unlock(id);
  play.player.info.level = 15;
  // Six minutes are enough for one reward: the dot is expected below before anything is claimed.
  play.clock.advance(6 * 60_000);
  await play.reload();
  await openWelfare(play, '在线奖励');
  expect([hasDot(Functions.ONLINE_REWARDS), play.text('onlineRewardView')]).toEqual([
    true,
    expect.stringMatching(/活动倒计时:\d/),
  ]);
  const stones = play.player.items[1003]!;
  play.server.faults.plan('connector.playerHandler.taskFinish', 'cut');
  await play.tap('领取', 0.5);
  await play.until(() => !play.find('领取'), 'it shows as claimed', 60);
  // Exactly 20 more. If the request were sent again after the lost answer and paid a second time,
  // it would be 40.
  expect([play.player.items[1003], hasDot(Functions.ONLINE_REWARDS)]).toEqual([stones + 20, false]);

  await play.tap('tabs/等级福利', 0.5);
  await play.tap('领取', 0.5);
  await play.tap('rewardView/close', 0.3);
  // At level 15 one reward can be claimed; after it, neither a button nor a dot is left.
  expect([play.player.levelRewards, hasDot(Functions.LEVEL_WELFARE), play.find('领取')]).toEqual([
    [1],
    false,
    undefined,
  ]);
  expectAgreement(play);
});

test('functions that open are told of one by one, and one tap claims for all of them', async () => {
  const play = await startPlay();
  await play.run(1);
  play.memory.delete('skip_new_player_guide');
  // The guides of so many functions would take their turns in between.
  vi.spyOn(play.find('homeView')!.getComponent(HomeGuide)!, 'exGuide').mockReturnValue();
  const button = play.find('functionPreviewBtn')!;
  expect(hasEntryDot(button)).toBe(false);
  const ways = [...sysData.sysActivity.activityFunctionPreviewPathConfigs.values()];
  // Every configured path must lead to a node of the home view. Comparing the failing ones with an
  // empty list makes a failure show which they are.
  expect(ways.filter(({ name }) => !nodeAt(play.find('homeView')!, name))).toEqual([]);
  // No login follows that would carry the new level over, so it is set on the server and in the
  // client's role, and the condition is reported as reached.
  play.player.info.level = 23;
  playerData.role.setLv(23);
  contextOf(play.player).reach(TaskConditionType.value_playerLevel, 23);
  const told: string[] = [];
  const tips = 'activityFunctionPreviewTips';
  // The wait for the second name starts only when the first has been seen, so the order is checked
  // as well.
  for (const name of ['阵法副本', '组队副本']) {
    await play.until(() => !!play.find(tips) && play.text(tips).includes(name), `${name} is announced`, 5);
    told.push(name);
  }
  await play.until(() => !play.find(tips), 'the picture has flown to its button', 5);
  expect([told.length, hasEntryDot(button), play.text(button)]).toEqual([
    2,
    true,
    expect.stringContaining('阵法副本'),
  ]);

  const gems = play.player.items[1006] ?? 0;
  await play.tap(button, 0.5);
  await play.until(() => play.views().includes('activityFunctionPreview'), 'the list opens');
  await play.run(0.3);
  const [first] = play.find('activityFunctionPreview')!.getComponentsInChildren(ActivityFunctionPreviewItem);
  await play.tap(first!.propItem, 0.5);
  expect(play.player.items[1006]! - gems).toBe(190);
  // One tap has claimed both previews, with 190 gems together. The server keeps them as a list of
  // numbers, the client as one text joined by commas.
  expect([play.player.previews, playerData.systemForecast]).toEqual([[1108, 1109], '1108,1109']);
  await play.tap('rewardView/close', 0.3);
  await play.tap('activityFunctionPreview/back', 0.5);
  expect(hasEntryDot(button)).toBe(false);
});

test('invited friends are rewarded', async () => {
  const play = await startPlay();
  play.unlock(Functions.INVITATIONS);
  play.player.invitations.friends = 4;
  await play.reload();
  await play.run(1);
  expect(hasDot(Functions.INVITATIONS)).toBe(true);
  await play.tap('toxiang', 0.3);
  await play.tap('邀请好友', 0.5);
  // Four friends are enough for two rewards, and each takes a tap of its own. A reward window is
  // closed first, as it would lie over the next button.
  for (let i = 0; i < 2; i++) {
    await play.tap('activityFriendInvitationView/领取', 0.5);
    if (play.find('rewardView')) await play.tap('rewardView/close', 0.3);
  }
  // Sorted, since the order in which the two were claimed does not matter.
  expect([play.player.invitations.rewards.sort(), hasDot(Functions.INVITATIONS)]).toEqual([[1, 2], false]);
  expectAgreement(play);
});

test('mini-game hosts have rewards for starts from the desktop', async () => {
  const play = await startPlay();
  await play.run(1);
  // A copy, so that the old host can be put back when the test ends, even if it fails. Otherwise
  // later tests would run as a mini-game.
  const before = { ...host };
  useHost({ ...before, kind: 'wechat' });
  onTestFinished(() => useHost(before));
  // Reward 1 counts as claimed already, so the single tap below has to add just 2.
  Object.assign(play.player.starts.desktop, { days: 4, rewards: [1] });
  // The player was changed after the login, so the client has to ask again. The event follows only
  // when the answer has arrived.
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
