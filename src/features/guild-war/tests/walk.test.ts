/*
 * Plays the war by tapping through the client while a test server runs beside it, and checks both
 * what the views show and what the server holds. startMember brings the player into an enlarged
 * guild on 3 June 2025, comeBack moves the clock and loads the game again, and openWar goes from
 * home to the scene. The steps of a test build on each other, so moving one changes what the later
 * ones find.
 */
import { expect, test, vi } from 'vitest';
import { ArenaFightView } from '#battle/ui/arena-fight-view';
import { game } from '#engine/game';
import { GuildWarReportItem } from '#features/guild-war/reports/guild-war-report-item';
import { GuildRoadItem } from '#features/guild-war/roads/guild-road-item';
import { GuildWarScene } from '#features/guild-war/scene/guild-war-scene';
import { enlarge } from '#features/guild-war/tests/large-guild';
import { guildOf, memberOf, part } from '#server/features/guild/guilds';
import { battleOf, warOf } from '#server/features/guild-war/war';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { __GuildPosType, GuildFarewell } from '#state/public-def/guild';
import { sysData } from '#state/sys-data';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';
import { viewManage } from '#ui/views/view-manage';

const MATERIAL = 70_004;

/** Some days and hours later the player opens the game again. */
async function comeBack(play: Play, time: string): Promise<void> {
  // The offset is fixed so that the result does not depend on the time zone of the machine:
  // 03T20:02:30 is 12:02:30 UTC.
  play.clock.setServerTime(Date.parse(`2025-06-${time}+08:00`));
  // Only a new login lets the client meet the new time as a returning player would.
  await play.reload();
  await play.run(1);
}

/** A member of a large guild, on the first war day. */
async function startMember(): Promise<Play> {
  const play = await startPlay();
  // Unlocked on the server, hence the reload before the first tap.
  for (const id of [Functions.GUILD, Functions.GUILD_WAR, Functions.ARTIFACTS_IN_WAR]) play.unlock(id);
  await play.reload();
  await play.tap('公会', 1);
  await play.tap('guild_view/快速加入', 1);
  // Works on the guild that he has just joined, so it cannot come before the two taps.
  enlarge(play.server, play.player);
  play.player.materialWeek = 0;
  await comeBack(play, '03T10:00:00');
  // Written straight into the server's player, so the client learns of it only through the reload
  // that follows. Later amounts are reckoned from these 400.
  play.player.items[MATERIAL] = 400;
  await play.reload();
  return play;
}

async function openWar(play: Play): Promise<void> {
  // At home, other events may have invited him.
  viewManage.closeAllView();
  // Gives the home view time to settle before the tap.
  await play.run(0.5);
  await play.tap('公会', 1);
  await play.tap('guild_view/公会战', 1);
  await play.until(() => play.views().includes('guildWarScene'), 'the war opens');
  await play.run(0.5);
}

/**
 * Looked up anew with each call, so it also holds after a reload or a new day.
 */
const campOf = (play: Play) => guildOf(play.server, play.player)!.war!;

test('he is invited, takes his place, and sees the fight, its reports and the result', async () => {
  const play = await startMember();
  await play.tap('公会', 1);
  await play.until(() => play.views().includes('guildWarStartTips'), 'he is invited');
  await play.run(0.5);
  await play.tap('guildWarStartTips/前往', 1);
  await play.until(() => play.views().includes('guildWarScene'), 'the war opens');
  await play.run(0.5);
  // Shortly after 10:00 more than nine hours are left, so this phase ends between 19:00 and 20:00.
  expect(play.text('guildWarScene')).toMatch(/调整期 09:\d\d/);

  await play.tap('own_middle/加入此路', 1);
  // The call is disturbed on purpose. The client must still come to show that he has joined, and
  // the server must have him on the middle road, index 1.
  play.server.faults.plan('cross.crossGuildWarHandler.onJoinSideRoad', 'cut');
  await play.tap('guildWarRoad/加入此路', 0.5);
  await play.until(() => !play.find('guildWarRoad/加入此路'), 'he learns that he stands there');
  expect(campOf(play).roads[1]).toContain(play.player.id);
  await play.run(1);
  await play.tap('guildWarRoad/神器加成', 1);
  await play.tap('guildWarRoad/放置神器', 1);
  // One artifact is placed, and the button that placed it is gone.
  expect([campOf(play).placed.length, play.find('guildWarRoad/放置神器')]).toEqual([1, undefined]);
  // Only the hand that points out his own road is left.
  const { blueList } = game.scene.getComponentInChildren(GuildWarScene)!;
  // Only the middle road has its prompt fixed to false; for the other two anything except null and
  // undefined will do.
  expect(blueList.map(({ arrow, prompt }) => [arrow.active, prompt.active])).toEqual([
    [false, expect.anything()],
    [true, false],
    [false, expect.anything()],
  ]);
  expectAgreement(play);

  await comeBack(play, '03T20:02:30');
  await openWar(play);
  // At 20:02:30 some 26 or 27 minutes remain, so the fight ends at about 20:30. The next visit at
  // 20:31 is therefore just after it.
  expect(play.text('guildWarScene')).toMatch(/战斗期 00:2[67]/);
  await play.until(() => playerData.guildWar.hasBattle, 'the fight is known');
  await play.run(0.3);
  await play.tap('fight_middle', 1);
  expect(play.text('guildBattleInfoView')).toMatch(/第3回合/);

  await comeBack(play, '03T20:31:00');
  // Nothing is tapped before this: the result has to appear by itself after the login.
  await play.until(() => play.views().includes('guildWarResultView'), 'he sees the result');
  await play.run(0.5);
  expect(play.text('guildWarResultView')).toMatch(/本场个人击败：\d/);
  await play.tap('guildWarResultView/赛季', 1);
  expect(play.text('guildWarMainView')).toMatch(/S\d赛季.*满足条件,已报名/);
  // He has not been on the scene since this login.
  await play.tap('guildWarMainView/分路', 1);
  expect(play.text('guildWarRoad')).toContain('上路');
  expect(play.find('guildWarRoad')!.getComponentsInChildren(GuildRoadItem).length).toBeGreaterThan(3);
  await play.tap('guildWarRoad/close', 0.5);
  await play.tap('guildWarMainView/战况', 1);
  expect(play.text('guildBattleInfoView')).toMatch(/第\d+回合/);
  await play.tap('guildBattleInfoView/close', 0.5);
  await play.tap('guildWarMainView/名人堂', 1);
  expect(play.text('guildHallFameView')).toMatch(/第\d赛季-第\d场/);
  await play.tap('guildHallFameView/close', 0.5);
  await play.tap('guildWarMainView/back', 0.5);
  await play.tap('guildWarResultView/close', 0.5);
  // The outcome is not fixed by the test, so either of the two mails is accepted.
  expect(play.player.mails!.some(({ cfg_id: id }) => id === 1601 || id === 1602)).toBe(true);
  await openWar(play);
  const scene = play.find('guildWarScene')!.getComponent(GuildWarScene)!;
  await play.until(() => playerData.guildWar.hasBattle, 'the fight is known');
  await play.run(0.3);
  // Heads of those who are left, also of those who never had to fight.
  for (const { faces, num } of scene.blueList)
    expect(faces.filter(({ node }) => node.active)).toHaveLength(Math.min(faces.length, Number(num.text)));
  await play.tap('guildWarScene/战报', 1);
  expect(play.text('guildWarReport')).toMatch(/20:01.*上路战报/);
  await play.tap('guildWarReport/中路', 1);
  const rows = play.find('guildWarReport')!.getComponentsInChildren(GuildWarReportItem);
  // Some rows may have no visible report, so the first one whose button is on screen is taken.
  await play.tap(rows.find(({ reportNode }) => reportNode.activeInScene)!.reportNode.child('replay')!, 2);
  expect(game.scene.getComponentInChildren(ArenaFightView)).not.toBeNull();
  // Once is enough.
  await play.reload();
  // Leaves the view time to appear; checked at once, its absence would prove nothing.
  await play.run(3);
  expect(play.views()).not.toContain('guildWarResultView');

  await comeBack(play, '04T10:00:00');
  const guild = guildOf(play.server, play.player)!;
  // Takes the opponent away by putting 0 in its place, which makes this a day without a fight. It
  // has to happen after the morning login and before the evening visit.
  battleOf(warOf(play.server, play.player), guild)!.guilds = [guild.gid, 0];
  await comeBack(play, '04T20:31:00');
  await openWar(play);
  await play.run(1);
  expect(play.text('guildWarScene')).toContain('本次轮空');
  expect(play.find('guildWarScene/战报')).toBeUndefined();
  await play.tap('guildWarScene/排行', 1);
  await play.tap('guildWarRankView/赛季', 1);
  // The server removes him while several war views are open. They must all close and leave only
  // home and the guild.
  part(play.server, guild, play.player, GuildFarewell.removed);
  await play.run(0.5);
  expect(play.views()).toEqual(['homeView', 'guild_view']);
}, 60_000);

test('the president changes the order of a road; what is given to the building is paid once', async () => {
  const play = await startMember();
  const guild = guildOf(play.server, play.player)!;
  // The old president steps down before the player is appointed; the other way round, the loop
  // would demote him as well.
  for (const member of guild.members) if (member.pos === __GuildPosType.hz) member.pos = __GuildPosType.cy;
  memberOf(guild, play.player.id)!.pos = __GuildPosType.hz;
  // Set before the reload so that the new login finds it and openWar is not held up by the
  // invitation.
  play.memory.set('guild_war_pop_view_check', String(4e9));
  await play.reload();
  await openWar(play);
  await play.tap('own_top', 1);
  // Taken before the tap, as the order on the server is about to change.
  const [first, second] = campOf(play).roads[0];
  const [row] = play.find('guildWarRoad')!.getComponentsInChildren(GuildRoadItem);
  await play.tap(row!.down, 0.3);
  await play.tap('guildWarRoad/close', 1);
  // Moving the first row down swaps the first two. The server is looked at only after the road
  // view has been closed.
  expect(campOf(play).roads[0].slice(0, 2)).toEqual([second, first]);
  expect(play.find('调整出战顺序成功')).toBeDefined();
  await play.run(2);

  await play.tap('guildWarScene/建造', 1);
  // A reference to the server's own object, so given and level read later are current; before, in
  // contrast, is a plain number.
  const { building } = campOf(play);
  const before = building.given[play.player.id] ?? 0;
  play.server.faults.plan('cross.crossGuildWarHandler.onBuildCost', 'cut');
  await play.tap('guildWarBuildView/一键建造', 0.3);
  await play.until(() => playerData.bag.getAmount(MATERIAL) === 0, 'he learns that it is paid');
  await play.run(2);
  // All 400 are credited exactly once. Had the disturbed call been repeated and counted again, the
  // difference would be larger.
  expect(building.given[play.player.id]! - before).toBe(400);
  expect(play.text('guildWarBuildView')).toContain(`Lv.${building.level}`);
  expectAgreement(play);

  // The button waits for its answer until it gives up.
  await play.run(5);
  const scene = play.find('guildWarScene')!.getComponent(GuildWarScene)!;
  // More than the building can still take: it reaches level 10 and some material stays in the bag,
  // which the change of week below needs.
  await play.give(MATERIAL, 9000);
  await play.tap('guildWarBuildView/一键建造', 1);
  expect([play.find('guildWarBuildView/一键建造'), building.level]).toEqual([undefined, 10]);
  expect(play.find('guildWarBuildView/已满级')).toBeDefined();
  await play.tap('guildWarBuildView/back', 0.5);
  // At level 10 the scene shows the third stage of the building in place of the second.
  expect([scene.buildLv2.active, scene.buildLv3.active]).toEqual([false, true]);
  expect(playerData.bag.getAmount(MATERIAL)).toBeGreaterThan(0);
  expectAgreement(play);

  // Who is led here from here finds one scene, which begins anew with the week.
  sysData.sysFuncOpen.goHome(Functions.GUILD_WAR);
  await play.run(2);
  expect(play.views()).toEqual(['homeView', 'guild_view', 'guildWarScene']);
  play.memory.set('gvg_pop_view_check', String(4e9));
  // A Sunday, 15 seconds before the new week, so that the change happens while the scene is open.
  await comeBack(play, '08T23:59:45');
  await openWar(play);
  await play.until(() => play.text('guildWarScene').includes('报名期'), 'a new week begins', 40);
  await play.run(1);
  const { redName, blueList, buildLv3 } = play.find('guildWarScene')!.getComponent(GuildWarScene)!;
  // With the new week the name of the opponent and the third stage of the building are gone.
  expect([redName.text, buildLv3.active]).toEqual(['', false]);
  for (const { num } of blueList) expect(Number(num.text)).toBeLessThan(3);
  await play.until(
    () => playerData.bag.getAmount(MATERIAL) === 0,
    'he learns that what was left is gone',
    60,
  );
}, 60_000);

test('the boss of the day is fought for building material', async () => {
  const play = await startMember();
  play.memory.set('guild_war_pop_view_check', String(4e9));
  await play.reload();
  await openWar(play);
  await play.tap('guildWarScene/boss', 1);
  expect(play.text('guildWarBossView')).toContain('今日次数：3/3');
  await play.tap('guildWarBossView/挑战', 8);
  expect(play.text('guild_war_boss_fight')).toContain('战争首领·战争巨象');
  await play.run(6);
  await play.tap('guild_war_boss_fight/退出', 2);
  expect(play.player.warBoss).toMatchObject({ count: 1 });
  expect(play.player.warBoss!.maxHurt).toBeGreaterThan(0);
  // The 400 from the start and 10 for this one fight.
  expect(playerData.bag.getAmount(MATERIAL)).toBe(410);
  expectAgreement(play);

  // A call keeps him away for too long.
  await play.tap('rewardView/确定', 1);
  await play.tap('guildWarBossView/挑战', 8);
  // Ten minutes pass in the middle of the fight. Leaving it then brings the message about the
  // interruption, and the count stays at 1.
  play.clock.advance(600_000);
  await play.tap('guild_war_boss_fight/退出', 1);
  expect([play.find('战斗中断太久，本次伤害未计入'), play.player.warBoss!.count]).toEqual([
    expect.anything(),
    1,
  ]);

  // He has seen today's boss, also after a restart; who logs in next on this device has not.
  await play.reload();
  await play.run(1);
  const { sysGuildWar } = sysData;
  // The client has started anew, so the flag must have come back from local storage.
  expect(sysGuildWar.getBossInfoTips()).toBe(1);
  // Only the id that the client reads is changed. The storage key then differs from the one the
  // flag was loaded with, so the answer is 0 without loading again.
  vi.spyOn(playerData, 'getPlayerId').mockReturnValue(play.player.id + 1);
  expect(sysGuildWar.getBossInfoTips()).toBe(0);
}, 60_000);
