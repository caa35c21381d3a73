/*
 * Plays one whole round of the guild boss against a test server: joining a guild, signing up,
 * watching the fight, reading the result and opening a box the next day. Time is moved in two
 * ways, by running the play for some seconds and by advancing the clock for hours. The steps build
 * on each other, so each needs the state that the earlier ones left. On the way the displayed
 * battle is compared with the computed one, and at the end the play is checked for agreement.
 */
import { expect, test } from 'vitest';
import { FF } from '#battle/field/ff';
import { game } from '#engine/game';
import { admit, guildOf } from '#server/features/guild/guilds';
import { Friend } from '#server/testing/friend';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { ChannelType } from '#state/public-def/chat';
import { Functions } from '#state/public-def/functions';
import { expectAgreement } from '#tests/play/agreement';
import { startPlay } from '#tests/play/bench';
import { unlock } from '#tests/play/unlock';
import { viewManage } from '#ui/views/view-manage';
import { PtyFight } from '../fight/pty-fight';

/**
 * In milliseconds, as the clock is advanced.
 */
const HOUR = 3_600_000;

test('sign up for the boss, fight it in the evening and take the boxes on the next day', async () => {
  const play = await startPlay();
  play.unlock(Functions.GUILD);
  await play.reload();
  await play.tap('公会', 1);
  await play.tap('guild_view/快速加入', 1);
  // Set straight on the server, so the client learns of it only through the reload that follows.
  guildOf(play.server, play.player)!.level = 2;
  await play.reload();
  await play.tap('公会', 1);
  await play.tap('guild_view/公会讨伐', 1);
  expect(play.text('guild_boss_view')).toMatch(/6月2日 21:00/);

  // The first sign-up runs into a planned fault. Six seconds later the view must still say that he
  // is signed up, and a further tap only brings the notice that he already is.
  play.server.faults.plan('area.guildChallengeHandler.onApply', 'cut');
  await play.tap('guild_boss_view/btn_dare', 0.2);
  await play.run(6);
  expect(play.text('guild_boss_view')).toContain('已报名');
  await play.tap('guild_boss_view/btn_dare', 0.3);
  expect(play.find('已报名讨伐')).toBeDefined();

  // Read from the screen on each call. If the text is missing this gives NaN, and the comparison
  // below fails.
  const signedUp = () => Number(/已报名人数：(\d+)/.exec(play.text('guild_boss_view'))?.[1]);
  const before = signedUp();
  const bob = new Friend(play, 'bob');
  admit(play.server, guildOf(play.server, play.player)!, bob.player);
  unlock(bob.player, Functions.GUILD_BOSS);
  // Another member signs up while the view is open; the number must rise by one without the player
  // doing anything.
  bob.ask('area.guildChallengeHandler.onApply', {});
  await play.run(0.5);
  expect(signedUp()).toBe(before + 1);

  play.clock.advance(11 * HOUR);
  viewManage.closeAllView();
  // The chat of the guild calls him there.
  unlock(play.player, Functions.CHAT);
  await play.run(12);
  viewManage.shortLoad(DRD.viewObject.chatView, view => {
    view.show();
    view.initView(ChannelType.FAMILY);
  });
  await play.run(1);
  await play.tap('chatView/前往', 1);
  await play.until(() => !!play.find('guild_boss_view/进入战斗'), 'the fight begins');
  await play.tap('guild_boss_view/btn_dare', 4);
  expect(play.text('guild_pty_fight')).toMatch(/我的排名:\d/);
  await play.run(34);
  expect(playerData.guild.ischallenged).toBe(true);
  await play.run(120);
  // Both are functions because the fight is left and entered again below, and a kept reference
  // would point to the closed one.
  const fight = () => play.find('guild_pty_fight')!.getComponentInChildren(PtyFight)!;
  const field = () => game.scene.getComponentsInChildren(FF).at(-1)!;
  const { bossHp, bossLevel } = fight().calculateResult;
  // He stands as the fight of the guild says, and so does the boss, whom all members have struck.
  const { main: hero, B: enemies } = field();
  expect([hero?.hp, enemies[0]?.hp, hero?.pet]).toEqual([fight().lastMyHp, bossHp, null]);
  // Within 0.05 of 1: the health on the field may differ slightly from the computed one, as it
  // moves between whole seconds.
  expect(fight().lastMyHp / fight().getMySim()!.hp).toBeCloseTo(1, 1);
  // The level is an index from 0, so index 0 reads Lv.1.
  expect(play.text('guild_pty_fight')).toContain(`Lv.${bossLevel + 1} `);
  // A boss who rises again has lost his last level.
  fight().calculateResult = { ...fight().calculateResult, bossHp: 1 };
  // The boss was left with 1 health, so the next strike fells him; the window must close by itself
  // within the limit.
  await play.until(() => !play.find('guild_pty_fight'), 'nobody needs to watch any longer', 5);
  await play.run(1);
  await play.tap('guild_boss_view/btn_dare', 4);
  await play.tap('guild_pty_fight/退出', 1);
  await play.tap('guild_boss_view/btn_dare', 4);
  // He falls when he has nothing left, also if the boss can't strike just then.
  field().B[0]!.setSkills([]);
  // A blow in ClashSimulation takes at least 1, so a member with 1 health falls to the next one.
  fight().getMySim()!.hp = 1;
  await play.until(() => !play.find('guild_pty_fight'), 'he has fallen', 5);
  await play.run(1);
  expect(play.text('guild_boss_view')).toContain('等待结算');

  play.clock.advance(HOUR);
  await play.run(2);
  viewManage.closeAllView();
  await play.until(() => play.views().includes('guildPtyRewardView'), 'he reads what it has brought');
  await play.run(0.5);
  await play.tap('guildPtyRewardView/知道了', 0.5);

  // On to the next day, when the boxes of this fight can be taken.
  play.clock.advance(15 * HOUR);
  await play.run(2);
  await play.tap('公会', 1);
  // The war calls, too.
  const [, , invitation] = play.views();
  // A third view is open only if another invitation came up; it would cover the guild's view, so
  // it is closed first.
  if (invitation) await play.tap(`${invitation}/close`, 0.5);
  await play.tap('guild_view/公会讨伐', 1);
  expect(play.text('guild_boss_view/events')).toMatch(/对Boss造成了.*为公会成员带来了/);
  await play.tap('guild_boss_view/usual', 1);
  expect(play.text('guildBossClearance')).toMatch(/\d/);
  expectAgreement(play);
});
