/*
 * Plays a guild member's day by tapping through the views, and checks both the server's player and
 * the client's playerData. The first test goes from choosing goods through bargaining to buying,
 * with bob as a second member. The second follows the activity rewards, the log and a task that
 * leads home. Both begin with startMember.
 */
import { expect, test } from 'vitest';
import { GuildAssistItem } from '#features/guild-assist/activity/guild-assist-item';
import { GuildAssistGoodItem } from '#features/guild-assist/bargain/guild-goods-page';
import { contextOf } from '#server/context';
import { Friend } from '#server/testing/friend';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';
import { unlock } from '#tests/play/unlock';

const GOLD = 1006;

/**
 * Gold and the guild function are given to the server's player first; the reload then lets the
 * client begin with them.
 */
async function startMember(): Promise<Play> {
  const play = await startPlay();
  play.unlock(Functions.GUILD);
  play.player.items[GOLD] = 5000;
  await play.reload();
  await play.tap('公会', 1);
  await play.tap('guild_view/快速加入', 1);
  await play.until(() => !!play.find('guild_view/公会大厅'), 'he is a member');
  return play;
}

test('members choose goods, bargain and buy; a lost answer is paid once', async () => {
  const play = await startMember();
  const bob = new Friend(play, 'bob');
  unlock(bob.player, Functions.GUILD);
  bob.ask('area.guildBaseHandler.onJoinGuild', { gid: play.player.guildId! });
  await play.tap('guild_view/btn_npc', 1);
  expect(play.views()).toContain('guildAssistView');
  await play.tap('guildAssistView/心仪物品', 0.5);
  // A function and not a list, so that each use finds the cells as they are then, without the
  // locked ones.
  const goods = () =>
    play
      .find('guildAssistView')!
      .getComponentsInChildren(GuildAssistGoodItem)
      .filter(({ _lock }) => !_lock);
  // Three goods are one too few: the first confirmation has to be refused, and the fourth good
  // makes the next one count.
  for (const cell of goods().slice(0, 3)) await play.tap(cell, 0.1);
  await play.tap('guildAssistView/确定', 0.3);
  expect(play.find('需要选择4个心仪物品')).toBeDefined();
  await play.tap(goods()[3]!, 0.1);
  await play.tap('guildAssistView/确定', 0.3);
  expect(play.player.packWishes).toHaveLength(4);

  await play.tap('guildAssistView/公会砍价', 0.3);
  // Taken before bob helps, since his cut has to show here through the news alone.
  const before = playerData.guildAssist.getGuildAssistPrice();
  bob.ask('connector.guildPlayerHandler.onActiveHelp', {});
  await play.run(0.3);
  expect(playerData.guildAssist.getGuildAssistPrice()).toBeLessThan(before);
  // The news may leave out the price.
  contextOf(play.player).push('onPushActiveHelp', {});
  await play.run(0.3);
  // A price of 0 or NaN would fail here.
  expect(playerData.guildAssist.getGuildAssistPrice()).toBeGreaterThan(0);
  await play.tap('guildAssistView/砍一刀', 0.5);
  expect(play.find('guildAssistView/今天已砍价')).toBeDefined();

  const price = playerData.guildAssist.getGuildAssistPrice();
  // The purchase loses its answer, and the six seconds after the tap leave time to recover from
  // that.
  play.server.faults.plan('connector.guildPlayerHandler.onActiveBuy', 'cut');
  await play.tap('guildAssistView/购买礼包', 0.2);
  await play.run(6);
  // At a price of 512 this expects 4488 gold; a second payment would leave 3976.
  expect([play.player.items[GOLD], playerData.guildAssist.assistHelpInfo?.buy]).toEqual([5000 - price, 1]);
  expect(play.find('guildAssistView/今天已购买')).toBeDefined();
  expectAgreement(play);
});

test('what members do makes the guild active, and pays all of them', async () => {
  const play = await startMember();
  await play.tap('guild_view/活跃', 1);
  await play.tap('guildActivityView/领取', 1);
  expect(playerData.guildAssist.guildTodayActive).toBeGreaterThanOrEqual(10);
  await play.tap('rewardView/确定', 0.5);
  await play.tap('guildActivityView/昨天活跃', 1);
  expect(play.text('guildLogView')).toMatch(/活跃值.*昨天活跃/);
  expectAgreement(play);

  // The first task that is not done asks for boxes, which are opened at home.
  await play.tap('guildLogView/close', 0.5);
  const rows = play.find('guildActivityView')!.getComponentsInChildren(GuildAssistItem);
  const boxes = rows.find(({ _vo: task }) => task?.name === '开启30个宝箱')!;
  // The exact list also proves that the guild's views have closed on the way home.
  await play.tap(boxes.node_state[0]!, 1);
  expect(play.views()).toEqual(['homeView']);
});
