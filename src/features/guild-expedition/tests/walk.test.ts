/*
 * Plays the expedition through the views against the bench's server: joining a guild, fighting the
 * boss, snatching from another player, and then meeting the end of the fight and the closed hours.
 * The steps build on each other, since the score, the attempts left and the game clock carry over.
 * Checks look at both sides, at what the views show and at what the server has stored for the
 * player.
 */
import { expect, test } from 'vitest';
import { game } from '#engine/game';
import { GuildExpeditionView } from '#features/guild-expedition/guild-expedition-view';
import { GuildExpeditionSnatchItem } from '#features/guild-expedition/snatch/snatch-rows';
import { guildOf } from '#server/features/guild/guilds';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { expectAgreement } from '#tests/play/agreement';
import { startPlay } from '#tests/play/bench';

const HOUR = 3_600_000;

test('fight the boss for score, then take some from another player', async () => {
  const play = await startPlay();
  for (const id of [Functions.GUILD, Functions.GUILD_EXPEDITION]) play.unlock(id);
  await play.reload();
  await play.tap('公会', 1);
  await play.tap('guild_view/快速加入', 1);
  // The level is set directly on the server's guild, and the client learns of it with the reload
  // below.
  guildOf(play.server, play.player)!.level = 2;
  play.clock.advance(10 * HOUR);
  await play.reload();
  await play.tap('公会', 1);
  await play.tap('guild_view/公会远征', 2);
  expect(play.text('guildExpeditionView')).toMatch(/领主.*积分排行/);

  const view = game.scene.getComponentInChildren(GuildExpeditionView)!;
  // Kept for later: after the second fight the same node is tapped again, so it has to outlive
  // both fights.
  const boss = view.bossNode.parent!;
  await play.tap(boss, 4);
  await play.until(() => !!play.find('guild_expedition_fight'), 'the fight begins');
  await play.run(8);
  await play.tap('guild_expedition_fight/退出', 1);
  await play.until(
    () => play.views().includes('guildExpeditionClearanceView'),
    'he reads what it has brought',
  );
  // The score comes from the client's state and the highest damage from the server's player, so
  // this shows that the fight arrived on both sides.
  const { score = 0 } = playerData.guild.guildExpeditionData.geMainInfo!;
  expect([score > 0, play.player.expedition!.maxHurt > 0]).toEqual([true, true]);
  await play.tap('guildExpeditionClearanceView/确定', 0.5);

  await play.tap('guildExpeditionView/抢夺', 1);
  const target = play.find('guildExpeditionSnathView')!.getComponentInChildren(GuildExpeditionSnatchItem)!;
  await play.tap(target.node.child('button')!, 1);
  // The server has counted the snatch by now, before the client has shown its result, which is why
  // the next line waits with a larger limit.
  expect(play.player.expedition!.fought).toHaveLength(1);
  await play.until(() => play.views().includes('guildExpeditionPvpResultView'), 'the fight is shown', 150);
  await play.tap('guildExpeditionPvpResultView/确定', 0.5);
  expect(play.text('guildExpeditionView')).toContain('剩余抢夺次数：4/5');
  expectAgreement(play);

  // Who still fights as it ends comes back to it, and is told so.
  await play.tap('guildExpeditionView/挑战', 4);
  await play.until(() => !!play.find('guild_expedition_fight'), 'the fight begins');
  // Two hours pass in the middle of the fight, so its time is over when the player leaves it. The
  // tap on the boss then brings only the tip, and the expedition view stays on top.
  play.clock.advance(2 * HOUR);
  await play.run(4);
  await play.tap('guild_expedition_fight/退出', 1);
  await play.tap(boss, 1);
  expect([play.views().at(-1), play.text('tipsNode')]).toEqual(['guildExpeditionView', '讨伐活动已结束']);

  // At night nobody is there.
  play.clock.advance(4 * HOUR);
  await play.reload();
  // Goes in by way of the function and not by a tap, and expects a tip about the opening time.
  sysData.sysFuncOpen.goHome(Functions.GUILD_EXPEDITION);
  await play.run(0.5);
  expect(play.text('tipsNode')).toContain('后开启');
});
