/*
 * Plays guild life through the client's views against the test server, with friends who act as
 * other players by asking the server directly. The tests cover founding and leading a guild,
 * joining one and being removed, and donating across a lost answer and midnight. Steps tap or
 * type, let time run, then compare what the views show with the server's state. `expectAgreement`
 * closes the longer stretches; what one step leaves open or unpaid is the ground for the next.
 */
import { expect, test, vi } from 'vitest';
import { game } from '#engine/game';
import { GuildMap } from '#features/guild/grounds/guild-map';
import { GuildNPC } from '#features/guild/grounds/guild-npc';
import { GuildView } from '#features/guild/guild-view';
import { GuildHallMemberItem } from '#features/guild/hall/guild-hall-member-item';
import { GuildHallView } from '#features/guild/hall/guild-hall-view';
import { GuildHallViewItem } from '#features/guild/hall/guild-hall-view-item';
import { contextOf } from '#server/context';
import { guildOf, memberOf } from '#server/features/guild/guilds';
import { Friend } from '#server/testing/friend';
import { gameApi } from '#startup/game-api';
import { tellRed } from '#state/dots';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ChannelType } from '#state/public-def/chat';
import { CycleOperType } from '#state/public-def/counters';
import { Functions } from '#state/public-def/functions';
import { __GuildPosType } from '#state/public-def/guild';
import { RedPointType } from '#state/public-def/red-points';
import { getSecond } from '#state/utils';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';
import { unlock } from '#tests/play/unlock';
import { HomeInfo } from '#ui/home/info/home-info';
import { viewManage } from '#ui/views/view-manage';

const GOLD = 1006;

/**
 * The function and 2000 of item 1006 are given on the server's player, so the client is reloaded
 * to learn of them. Tests that change the player further before playing have to reload again.
 */
async function startMember(at = ''): Promise<Play> {
  const play = await startPlay({ at });
  play.unlock(Functions.GUILD);
  play.player.items[GOLD] = 2000;
  await play.reload();
  return play;
}

async function openGuild(play: Play): Promise<void> {
  await play.tap('公会', 1);
  await play.until(() => !!play.find('guild_view'), 'the guild opens');
}

/**
 * Takes 500 of the 2000 that `startMember` gives, and leaves the player on the grounds of his new
 * guild.
 */
async function found(play: Play): Promise<void> {
  await openGuild(play);
  await play.tap('guild_view/创建公会', 0.5);
  await play.type('changeNameEx/edit_box', '晨星');
  await play.tap('changeNameEx/确定', 1);
}

test('who founds a guild comes home to it, takes others in and sends them away', async () => {
  const play = await startMember();
  const bob = new Friend(play, 'bob');
  unlock(bob.player, Functions.GUILD);
  await found(play);
  // 2000 less the 500 for founding leaves 1500.
  expect([play.find('guild_view/公会大厅') !== undefined, playerData.bag.getAmount(GOLD)]).toEqual([
    true,
    1500,
  ]);

  const talkers = play.find('guild_view')!.getComponentsInChildren(GuildNPC);
  const said = talkers.filter(({ speech }) => speech.isOpen).map(({ speech }) => speech.text.text);
  // Two speak at once, and the set still has two entries, so neither repeats the other.
  expect([said.length, new Set(said).size], 'neighbours say different lines').toEqual([2, 2]);

  const running: string[] = [];
  // Listens before the push, since an event emitted earlier would not reach the list.
  overallEventTarget.on('ShowMarquee', text => running.push(text));
  const news = { type: ChannelType.SYSTEM, content: '今晚维护', roll: 1, dtMill: getSecond() };
  play.server.sessionOf(play.player)!.push('onChat', news);
  await play.tap('guild_view/back', 1);
  // The view was closed and opened again, so the message must still be there for a newly opened
  // view, while the marquee ran just once.
  await openGuild(play);
  expect([running, play.text('guild_view')]).toEqual([
    ['今晚维护'],
    expect.stringContaining('系统：今晚维护'),
  ]);

  const { guildId: gid } = playerData.guild.isguild;
  bob.ask('area.guildBaseHandler.onJoinGuild', { gid });
  await play.run(0.5);
  await play.tap('guild_view/公会大厅', 1);
  await play.tap('guild_hall_view/管理', 0.3);
  await play.tap('guild_hall_view/人员申请', 1);
  await play.tap('guild_hall_application/同意', 1);
  // Read from the server, not from the list on screen: the tap must have admitted Bob there.
  expect(guildOf(play.server, bob.player)?.gid).toBe(gid);
  await play.tap('guild_hall_application/close', 0.5);

  // What others do shows at once, and closes an open menu.
  await play.tap('guild_hall_view/管理', 0.3);
  bob.player.items[1002] = 2000;
  bob.ask('connector.guildHandler.onDonate', {});
  await play.run(1);
  expect(play.text('guild_hall_view')).toContain('10/130');
  // One tap opens the menu again because Bob's donation has closed it; the next line needs it
  // open.
  await play.tap('guild_hall_view/管理', 0.3);
  await play.tap('guild_hall_view/人员申请', 0.5);
  // The other setting goes along if the client knows it, and stays if not.
  const guild = guildOf(play.server, play.player)!;
  // The spy lets calls through, so the server still receives the settings that are checked here.
  const asked = vi.spyOn(gameApi, 'ask');
  await play.tap('guild_hall_application/不限', 0.3);
  await play.tap('guild_hall_application/不低于10级', 0.5);
  expect(asked).toHaveBeenCalledWith(expect.anything(), { autoapply: 0, autoapplyLevel: 10 });
  // Client and server are set apart on purpose: the client no longer knows `autoapply`, the server
  // holds 1. Choosing level 20 must leave that 1 alone, hence [1, 20] below.
  delete playerData.guild.guilddata!.autoapply;
  guild.autoapply = 1;
  await play.tap('guild_hall_application/levelLabel', 0.3);
  await play.tap('guild_hall_application/不低于20级', 0.5);
  expect([guild.autoapply, guild.autoapplyLevel]).toEqual([1, 20]);
  await play.tap('guild_hall_application/close', 0.5);

  bob.ask('area.guildBaseHandler.enterSpace', {});
  bob.ask('area.areaHandler.chat', { type: ChannelType.FAMILY, content: '我来啦' });
  await play.run(0.5);
  const rows = () => play.find('guild_hall_view')!.getComponentsInChildren(GuildHallMemberItem);
  // Searched anew at each call, since the list changes with its members. Rows that are not active
  // in the scene are passed over. The `!` checks nothing at run time: once Bob is gone this gives
  // undefined, which the end of the test relies on.
  const rowOfBob = () => rows().find(({ data, node }) => node.activeInScene && data.uid === bob.player.id)!;
  await play.tap(rowOfBob(), 0.3);
  const lines = play.find('guild_hall_view')!.getComponentsInChildren(GuildHallViewItem);
  // The line is found by its whole label: none of the two places for this post is taken yet.
  await play.tap(lines.find(({ label }) => label.text === '任命副会长(0/2)')!, 1);
  expect(memberOf(guild, bob.player.id)!.pos).toBe(__GuildPosType.fhz);
  await play.tap(rowOfBob(), 0.3);
  await play.tap('guild_hall_view/踢出公会', 0.5);
  await play.tap('commonMessageBox/确定', 1);
  // Gone from the guild on the server, and from the list on screen.
  expect([bob.player.guildId, rowOfBob()]).toEqual([undefined, undefined]);
  expectAgreement(play);
});

test('who is removed finds all doors of the guild closed, and hears it at once', async () => {
  const play = await startMember();
  const bob = new Friend(play, 'bob');
  unlock(bob.player, Functions.GUILD);
  // Exactly the price of founding.
  bob.player.items[GOLD] = 500;
  const { gid = 0 } = bob.ask('area.guildBaseHandler.onCreateGuild', { name: '晨星' }).info!;
  const carol = new Friend(play, 'carol');
  unlock(carol.player, Functions.GUILD);
  carol.player.items[GOLD] = 500;
  // This name contains the other guild's, so a search for the shorter one can be expected to list
  // it too.
  carol.ask('area.guildBaseHandler.onCreateGuild', { name: '晨星海' });
  const askCarol = async () => {
    await play.type('guild_view/edit_box', '晨星');
    await play.tap('guild_view/搜索', 0.5);
    await play.tap('guild_view/晨星海', 0.5);
    await play.tap('guild_hall_view_other/申请加入', 0.5);
  };
  // Level 50 is more than the player has, so the first attempt is refused with a tip; the second,
  // after the level is set to 0, goes through.
  carol.ask('area.guildBaseHandler.onGuildApplySet', { autoapply: 0, autoapplyLevel: 50 });
  await openGuild(play);
  await askCarol();
  expect(play.find('等级未达标')).toBeDefined();
  await play.tap('guild_hall_view_other/close', 0.5);
  carol.ask('area.guildBaseHandler.onGuildApplySet', { autoapply: 0, autoapplyLevel: 0 });
  await askCarol();
  // A single tap leaves no guild to apply to, because Carol's was already asked from its own hall.
  await play.tap('guild_view/申请', 0.5);
  expect([play.find('guild_view/申请'), play.find('guild_view/已申请')]).toEqual([
    undefined,
    expect.anything(),
  ]);
  // He looks at the hall of those who have invited him while they let him in.
  void viewManage.open(DRD.viewObject.guild_hall_view, view => {
    // The mode is set before `init`, so that it already holds while the hall is filled.
    view.isInvateMode = true;
    return view.init(gid);
  });
  await play.run(0.5);
  expect(play.text('guild_hall_view')).toContain('1/20');
  bob.ask('area.guildBaseHandler.onGuildApply', { uid: play.player.id, opt: 1 });
  await play.run(1);
  // The hall stayed open: the count goes from 1 to 2 and the donation button appears without
  // opening it again.
  expect(play.text('guild_hall_view')).toContain('2/20');
  expect(play.find('guild_hall_view/捐献')).toBeDefined();
  play.find('guild_hall_view')!.getComponent(GuildHallView)!.close();
  await play.until(() => !!play.find('guild_view/公会大厅'), 'the grounds take the place of the list');
  expect([playerData.guild.isguild.guildId, play.find('您已加入公会')]).toEqual([gid, expect.anything()]);

  const guildView = () => play.find('guild_view')!;
  guildView().getComponent(GuildView)!.close();
  // Appointed while the guild view is closed, so the rank over his figure has to be right when the
  // view is next opened.
  bob.ask('area.guildBaseHandler.onGuildAppiont', { uid: play.player.id, pos: __GuildPosType.jy });
  await play.run(1);
  await openGuild(play);
  await play.run(1);
  const { main, ground } = guildView().getComponentInChildren(GuildMap)!;
  expect(main!.figure.rank.text, 'what he has become meanwhile').toBe('精英');
  // Six seconds give him time to walk to the building.
  await play.tap('guild_view/公会讨伐', 6);
  expect(ground.doorAt(main!.node), 'no house hides him').toBeUndefined();

  // The shop stays open from here on; the end of the test expects the removal to close it.
  await play.tap('guild_view/公会商店', 1);
  expect(play.views()).toContain('guildAllShopView');
  // The news may leave out what has changed.
  const guild = guildOf(play.server, play.player)!;
  const hear = async () => {
    // A push without `info` or `reason` makes `follow` fetch the record anew, which is how the
    // client learns what was changed on the server behind its back.
    contextOf(play.player).push('onUpdateGuildInfo', {});
    await play.run(1);
  };
  memberOf(guild, play.player.id)!.pos = __GuildPosType.ghbb;
  await hear();
  expect(playerData.guild.getSelfPos()).toBe(__GuildPosType.ghbb);
  const type = CycleOperType.BoxUpgradeEnd;
  // Bob's timer has an hour left, so there is something to help with.
  bob.player.cycles[type] = play.server.now + 3600;
  bob.ask('connector.guildHandler.onReqHelp', { type });
  await play.run(1);
  const asking = () => game.scene.getComponentInChildren(HomeInfo)!.helpNode!.active;
  // Has the guild's red points told anew, then gives the home screen a second to show the request.
  tellRed(RedPointType.guild);
  await play.run(1);
  expect(asking()).toBe(true);
  // Both sides of the membership are undone on the server, the guild's list and the player's own
  // id; nothing tells the client until `hear`.
  guild.members = guild.members.filter(({ id }) => id !== play.player.id);
  delete play.player.guildId;
  await hear();
  expect(asking(), 'it is no longer his affair').toBe(false);
  expect([play.views().includes('guildAllShopView'), play.find('guild_view/快速加入') !== undefined]).toEqual(
    [false, true],
  );
  expectAgreement(play);
});

test('donations are paid once, also when the answer is lost, and can be made again after midnight', async () => {
  // Two minutes before midnight: enough for the donations to fall on the old day, and near enough
  // to reach the new one in short steps.
  const play = await startMember('monday 23:58');
  play.player.items[1002] = 5000;
  await play.reload();
  await found(play);
  await play.tap('guild_view/公会大厅', 1);
  await play.tap('guild_hall_view/捐献', 0.5);
  // The server carries out the donation but its answer is lost, so the client must find out in
  // another way.
  play.server.faults.plan('connector.guildHandler.onDonate', 'cut');
  await play.tap('guild_hall_donate/捐献', 0.5);
  // The server's count comes first, then the client's: waiting for both shows that the donation
  // was made and that news of it arrived.
  await play.until(() => play.player.cycles[CycleOperType.Day0_guild_donate] === 1, 'it is done');
  await play.until(
    () => playerData.cycle.getCysNum(CycleOperType.Day0_guild_donate) === 1,
    'the client learns of it',
  );
  // Leaves time for a repeated request to show itself. Had the lost donation been paid twice, the
  // count after the next tap would be 3 instead of 2.
  await play.run(4);
  expectAgreement(play);
  await play.tap('guild_hall_donate/捐献', 1);
  expect([play.player.cycles[CycleOperType.Day0_guild_donate], play.player.items[70_001]]).toEqual([2, 150]);
  expectAgreement(play);

  // Midnight comes while he stands there: short steps, since after a long one he would log in anew.
  for (let i = 0; playerData.cycle.getCysNum(CycleOperType.Day0_guild_donate) > 0 && i < 60; i++) {
    // At most 60 steps of four seconds, four minutes together, which is more than the two left
    // before midnight. The loop ends early once the client's own count is back at 0.
    play.clock.advance(4000);
    await play.run(0.2);
  }
  await play.run(1);
  const { jz_btn } = play.find('guild_hall_view')!.getComponent(GuildHallView)!;
  // The hall and the donation view have stayed open over midnight: the red point returns because
  // nothing is donated on the new day, and the count starts again at 0 of 3.
  expect([jz_btn.child('red_point')?.active, play.text('guild_hall_donate')]).toEqual([
    true,
    expect.stringContaining('今日捐献 0/3'),
  ]);
});
