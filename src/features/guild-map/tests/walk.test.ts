/*
 * Plays whole visits to the guild map against a test server, from the way in through a march, an
 * upgrade and a season's end to the ranking. The tests tap what the player would tap and then
 * compare the client's views and data with the server's own realm, which they also change directly
 * to set a scene. Time is driven by hand: `play.run` lets the game go on for some seconds, while
 * `play.clock.advance` jumps by milliseconds. Planned faults delay, refuse or cut single requests,
 * and they have to be planned before the tap that sends them.
 */
import { expect, test, vi } from 'vitest';
import { resources } from '#engine/bundles';
import { game } from '#engine/game';
import { ModelView } from '#engine/motion/model';
import type { GuildView } from '#features/guild/guild-view';
import { guildOf, memberOf } from '#server/features/guild/guilds';
import { birthOf, cityOf, placeRow, placesOf } from '#server/features/guild-map/realm';
import { playerPlaces, realmOf } from '#server/features/guild-map/seasons';
import { gameApi } from '#startup/game-api';
import { hasDot } from '#state/dots';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { __GuildPosType } from '#state/public-def/guild';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';
import { type Play, startPlay } from '#tests/play/bench';
import { Greeting, greetings } from '#ui/home/greetings';
import { viewManage } from '#ui/views/view-manage';
import { GvgHelpView } from '../entrance/gvg-help-view';
import { GvgCwOccupyState, GvgObjectType } from '../kinds';
import { GvgRankView } from '../ranks/gvg-rank-view';
import { GvgMainView } from '../screen/gvg-main-view';

/** Some days and hours later the player opens the game again. */
async function comeBack(play: Play, time: string): Promise<void> {
  // `time` is a day of June 2025 with an hour, such as 13T11:00:00, read at +08:00 whatever the
  // zone of the machine. The clock is set before the reload, so that the game starts in the new
  // time.
  play.clock.setServerTime(Date.parse(`2025-06-${time}+08:00`));
  await play.reload();
  await play.run(1);
}

/** The vice president of a guild, on the first day of a season. */
async function startMember(time = '13T11:00:00'): Promise<Play> {
  // The guild is joined by taps, but its level and his post are set on the server behind the
  // client's back. The reload in `comeBack` comes last because the client learns of them there.
  const play = await startPlay();
  play.unlock(Functions.GUILD);
  await play.reload();
  await play.tap('公会', 1);
  await play.tap('guild_view/快速加入', 1);
  const guild = guildOf(play.server, play.player)!;
  guild.level = 3;
  memberOf(guild, play.player.id)!.pos = __GuildPosType.fhz;
  play.unlock(Functions.GUILD_MAP);
  await comeBack(play, time);
  return play;
}

/**
 * The `!` hides that there may be no map yet; whoever asks while it is loading needs `?.`.
 */
const mapOf = () => game.scene.getComponentInChildren(GvgMainView)!;

async function openMap(play: Play): Promise<void> {
  sysData.sysFuncOpen.goHome(Functions.GUILD_MAP);
  await play.until(() => play.views().includes('gvgMainView'), 'the map opens');
  await play.run(2);
}

/** A neighbour of the place where he begins, which nobody holds. */
function freeCity(play: Play) {
  // Changes the server's own record in place and hands it out, so `holding` later shows what the
  // march has done to it. The marches of all others are dropped, so that nobody gets there first.
  const realm = realmOf(play.server, play.player);
  const { near } = placeRow(birthOf(realm, play.player.guildId!))!;
  const city = near
    .map(id => placeRow(id)!)
    .find(row => row.type === GvgObjectType.CITY_WALL && row.openTime === 0)!;
  const holding = cityOf(realm, city.id);
  Object.assign(holding, { gid: 0, guard: 2, resetDt: 0, protectDt: 0, garrison: [] });
  realm.marches = [];
  return { city, holding };
}

/**
 * Looked up anew at each call, so the values are those of the moment.
 */
const troopOf = (play: Play) => realmOf(play.server, play.player).troops[play.player.id]!;

// A cut answer means that the server has acted and the client doesn't hear of it; the march has to
// show nevertheless.
test('he takes a city though the answer is lost, and comes home to recover', async () => {
  const play = await startMember();
  const { city, holding } = freeCity(play);
  await openMap(play);
  expect(play.views()).toContain('gvgHelpView');
  game.scene.getComponentInChildren(GvgHelpView)!.close();
  await play.run(1);
  // On a slow line he taps again before the window is there.
  play.server.faults.plan('cross.crossGVGHandler.getCityInfo', { delay: 800 }, 2);
  // Just 0.3 seconds pass, so the second tap meets a request that is still open. It may find
  // nothing to tap, which is why its failure is caught. The exact list of views below shows that
  // one window opened, not two.
  await play.tap(`gvgMainView/${city.name}`, 0.3);
  await play.tap(`gvgMainView/${city.name}`).catch(() => 'the wait keeps it away');
  await play.run(2);
  expect(play.views()).toEqual(['homeView', 'gvgMainView', 'gvgMapCityWallView']);
  expect(play.text('gvgMapCityWallView')).toContain(`${city.name}(${city.level}级)`);
  play.server.faults.plan('cross.crossGVGHandler.toCity', 'cut');
  await play.tap('gvgMapCityWallView/进攻', 12);
  expect(mapOf().gvgMap!.playerIsMoveing()).toBe(true);
  // Showing him again in the middle of the march stands for a figure that arrives late.
  const { main } = mapOf().gvgMap!;
  main.showPlayer({ id: play.player.id });
  await play.run(0.5);
  const clip = main.troop.body.getComponentInChildren(ModelView)!.clips.current!;
  expect(clip.name, 'a figure that comes on the way walks as well').toBe('run');
  // A slow device draws fewer frames than the clock has seconds; the troop keeps up with the clock.
  play.clock.advance(8000);
  // Eight seconds have gone by without a frame. With 20 seconds left before, the troop must now
  // count about 12 and then fall with the clock, not go on from 20.
  await play.run(3);
  const march = realmOf(play.server, play.player).marches.find(({ id }) => id === play.player.id)!;
  expect(mapOf().gvgMap!.main.troop.left - (march.endDt - play.server.now)).toBeLessThan(3);
  await play.until(() => !!play.find('gvgMainView/胜'), 'he sees that he has won', 60);
  await play.run(5);
  // The server's side first: the city belongs to his guild and his troop stands in it. The
  // client's own picture of the city follows.
  expect([holding.gid, troopOf(play).cityId]).toEqual([play.player.guildId, city.id]);
  const state = mapOf().gvgData.gvgCityWallData.get(city.id)!;
  expect([state.occState, state.num, state.isProtect]).toEqual([GvgCwOccupyState.OUR_OCC, 1, true]);
  expect(play.player.items[71_003]).toBeGreaterThan(0);
  await play.tap('gvgMainView/战报', 1);
  expect(play.text('gvgFightRecordView')).toContain('城池守卫');
  await play.tap('gvgFightRecordView/close', 0.5);

  // The way home has to fit into the 45 seconds that run here.
  mapOf().gotoBorn(mapOf().gvgData.guild.birthCity!);
  await play.run(45);
  expect(troopOf(play).cityId).toBe(mapOf().gvgData.guild.birthCity);
  await play.tap('gvgMainView/恢复', 1);
  await play.tap('gvgMilitaryBuyView/最大', 0.5);
  await play.tap('gvgMilitaryBuyView/恢复', 1);
  // The strength he asked for takes time to come. Speeding it up needs the item given below, and
  // then the wait is 0 and the strength full at 100.
  expect(troopOf(play).wait).toBeGreaterThan(0);
  await play.give(1006, 1000);
  await play.tap('gvgMainView/加速', 1);
  await play.tap('confirmwindow/确定', 1);
  expect([troopOf(play).wait, troopOf(play).military]).toEqual([0, 100]);

  // Nobody tells when a protection ends.
  const { protect } = mapOf().gvgMap!.gvgObjects.get(city.id)!.gvgStateItem!;
  expect(protect.active).toBe(true);
  // Both values are seconds and the clock takes milliseconds, hence the factor. This lands on the
  // very end of the protection.
  play.clock.advance(1000 * (holding.protectDt - play.server.now));
  await play.run(2);
  // Compared with the server's state, not with a fixed false, so the two have to agree whatever it
  // says at that moment.
  expect(protect.active).toBe(holding.protectDt > play.server.now);
});

// Three things go wrong in turn here: he leaves during a request, the map's files and its first
// data fail, and an upgrade is carried out without any word of it.
test('from the grounds of the guild he is led to the map, where officers learn and members are refused', async () => {
  const play = await startMember('15T11:00:00');
  // Who leaves while the server is asked is not called back.
  play.server.faults.plan('cross.crossGVGHandler.getInfo', { delay: 1500 }, 3);
  // He is gone after half a second while the answer still takes its time; the four seconds
  // afterwards let it arrive, and nothing may open then.
  await play.tap('公会', 0.5);
  viewManage.getViewByName<GuildView>('GuildView')!.close();
  await play.run(4);
  expect(play.views()).toEqual(['homeView']);
  await play.tap('公会', 1);
  await play.until(() => play.views().includes('gvgGotoView'), 'he is invited');
  await play.run(0.5);
  const load = resources.load.bind(resources);
  const isMap = (path: string) => path.startsWith('view/gvg/gvg_map/map/');
  const loads = vi
    .spyOn(resources, 'load')
    .mockImplementation(async (...what) => (isMap(what[1]) ? new Error('no such file') : load(...what)));
  play.server.faults.plan('cross.crossGVGHandler.openView', { refuse: 500 });
  const realm = realmOf(play.server, play.player);
  const beasts = placesOf(realm, GvgObjectType.BOSS);
  // All beasts are dead and return 600 seconds apart: the first after 600, the second after 1200.
  // Once the clock has jumped by 600, one is back and the next is due in 600 less the seconds
  // played meanwhile, so the timer reads 9 or 8 minutes.
  for (const [i, { id }] of beasts.entries())
    realm.beasts[id] = { life: 0, lifeMax: 1, resetDt: play.server.now + 600 * (i + 1), hurts: {} };
  await play.tap('gvgGotoView/前往', 3);
  expect(play.find('gvgMainView/城池'), 'nothing can be done without a map').toBeUndefined();
  // From here on the files load again, so the next attempt can succeed.
  loads.mockRestore();
  await play.until(
    () => mapOf()?.gvgData?.gvgCityWallData.size > 0,
    'what did not come is asked for again',
    30,
  );
  await play.run(2);
  expect(play.find('gvgMainView/城池')).toBeDefined();
  play.clock.advance(600_000);
  await play.run(1);
  const { gvgBossTips, bossTimer } = mapOf();
  expect([gvgBossTips.active, bossTimer.text]).toEqual([true, expect.stringMatching(/00:0[89]/)]);
  expect(play.views()).not.toContain('guild_view');
  game.scene.getComponentInChildren(GvgHelpView)!.close();
  await play.run(1);
  const { guild } = mapOf().gvgData;
  // The ids of each map have their own hundred: 3 on map 1, 103 on map 2.
  const id = 100 * (mapOf().gvgData.mapId - 1) + 3;
  await play.tap('gvgMainView/科技', 1);
  play.server.faults.plan('cross.crossGVGHandler.technologyUp', 'cut');
  // The news for all members is lost, too.
  vi.spyOn(play.server.sessionOf(play.player)!, 'push').mockReturnValue();
  await play.tap('gvg_technology_item3', 0.5);
  await play.tap('gvgTechView/升级', 1);
  await play.tap('confirmwindow/升级', 8);
  // With both answer and news lost, the new level can get here just by asking the server again.
  expect(mapOf().gvgData.guild.technologys?.[id]).toBe(1);
  // `guild` was taken before the upgrade. The sum works out because the refresh puts a new object
  // in its place; one changed in place would be compared with itself.
  expect(mapOf().gvgData.guild.source).toBe(guild.source! - 60);
  expect(play.text('gvgTechView')).toContain('斥候(1/5)');

  // His post changes on the server alone, so the client still offers the button. The refusal has
  // to come from the server, and the level stays 1.
  memberOf(guildOf(play.server, play.player)!, play.player.id)!.pos = __GuildPosType.cy;
  await play.tap('gvgTechView/升级', 1);
  await play.tap('confirmwindow/升级', 1);
  expect(mapOf().gvgData.guild.technologys?.[id]).toBe(1);

  viewManage.getTopView()!.close();
  await play.tap('gvgMainView/back', 1);
  // He came from the grounds of the guild, so the way back leads there and not to the home screen
  // alone.
  expect(play.views()).toEqual(['homeView', 'guild_view']);
});

test('a server hears of the map on its sixth day, and on the eighth its own guilds meet there', async () => {
  const play = await startPlay();
  play.unlock(Functions.GUILD);
  await play.reload();
  await play.tap('公会', 1);
  await play.tap('guild_view/快速加入', 1);
  // Leaves out the first two views, home and the guild's grounds. What remains is any window that
  // opened by itself, then the text of the button; a list of one therefore means that none opened.
  const visit = async (time: string) => {
    await comeBack(play, time);
    await play.tap('公会', 2);
    return [...play.views().slice(2), play.text('guild_view/btn_gvg')];
  };
  // The season begins on the 9th at 10:00, 46 hours from here. That is 1 day and 22 hours, and the
  // seconds already played make it 21:59.
  expect(await visit('07T12:00:00')).toEqual(['gvgGotoView', expect.stringContaining('1天21:59')]);
  expect(play.text('gvgGotoView')).toContain('1天21:59');
  play.server.faults.plan('cross.crossGVGHandler.getInfo', { refuse: 500 }, 9);
  expect(await visit('07T13:00:00'), 'nobody knows the time').toEqual([expect.stringContaining('次日开启')]);
  // Drops what is left of the nine refusals, which would otherwise spoil the next visit.
  play.server.faults.clear();
  expect(await visit('08T12:00:00')).toEqual([expect.stringContaining('距离下次开启:\n21:59')]);
  // Nothing opens over what he looks at meanwhile.
  play.server.faults.plan('cross.crossGVGHandler.getInfo', { delay: 1000 });
  // A tenth of a second is too short for the answer, so the bag is open by the time it comes.
  await play.tap('guild_view/btn_gvg', 0.1);
  sysData.sysFuncOpen.goHome(Functions.BAG);
  await play.run(3);
  expect(play.views().slice(2)).toEqual(['bag_view']);
  await play.tap('bag_view/close', 1);
  await play.tap('guild_view/btn_gvg', 1);
  expect(play.text('gvgGotoView')).toContain('活动开启倒计时：');
  expect(await visit('09T10:01:00')).toEqual(['gvgGotoView', expect.stringContaining('战斗中')]);
  await play.tap('gvgGotoView/前往', 1);
  await play.until(() => play.views().includes('gvgMainView'), 'the map opens');
  await play.run(2);
  game.scene.getComponentInChildren(GvgHelpView)!.close();
  await play.run(1);
  mapOf().onclickButton(null, '1');
  await play.run(2);
  expect(play.text('gvgRelationshipView').match(/积分/g)!.length).toBeGreaterThan(2);

  // What his troop has won calls him until he has it.
  troopOf(play).merit = 10;
  // The merit was put straight into the server's troop; the reload lets the client find it and set
  // the dot. Opening the map pays it out as 10 of the item, and the dot goes.
  await play.reload();
  expect(hasDot(Functions.GUILD_MAP)).toBe(true);
  await openMap(play);
  expect([hasDot(Functions.GUILD_MAP), play.player.items[71_003]]).toEqual([false, 10]);

  // Twenty seconds before the end: 60 hours after the 9th at 10:00 is the 11th at 22:00. The next
  // season begins on the 13th at 10:00, 36 hours later, so the button soon shows 1 day and 11:59.
  expect(await visit('11T21:59:40')).toContainEqual(expect.stringContaining('战斗中'));
  await play.until(
    () => play.text('guild_view/btn_gvg').includes('1天11:59'),
    'it waits for the next one',
    40,
  );
});

// No reload happens after the start, so the client has to notice both the beginning and the end by
// its own clock.
test('who leaves the game open sees the way in when a season begins, and its ranking when it ends', async () => {
  const play = await startMember('12T21:00:00');
  // The page stays open all night.
  play.clock.advance(Date.parse('2025-06-13T09:59:40+08:00') - 1000 * play.server.now);
  // It is twenty seconds before ten now, when the season begins; the way in must not be there yet.
  await play.run(1);
  // It may lie with others behind 更多.
  const hasWay = () => play.text('homeView/rightNode').includes('次元战争');
  expect(hasWay()).toBe(false);
  await play.until(hasWay, 'the way in is there', 60);
  // And until the end, though the device sleeps.
  play.clock.advance(Date.parse('2025-06-15T21:59:40+08:00') - 1000 * play.server.now);
  await openMap(play);
  mapOf().onclickButton(null, '3');
  // The server's own clock may be some seconds behind.
  const { gvgApi } = gameApi;
  const season = playerData.guild.gvgInfo!;
  const ask = gvgApi.getGvgInfo.bind(gvgApi);
  vi.spyOn(gvgApi, 'getGvgInfo').mockImplementation(async showTip =>
    getSecond() < season.endDt! + 3 ? season : ask(showTip),
  );
  const greeted = vi.spyOn(greetings, 'add');
  await play.until(() => play.views().includes('gvgRankView'), 'the last ranking opens', 60);
  await play.run(1);
  // The map and whatever was open over it have closed; the ranking lies on the home screen alone.
  expect(play.views()).toEqual(['homeView', 'gvgRankView']);
  expect(play.text('gvgRankView')).toMatch(/积分：\d+/);
  expect(hasWay()).toBe(false);
  await play.run(5);
  // The spy lets the calls through and counts them: the end of a season may bring the offer once,
  // not again with each further question.
  expect(greeted.mock.calls.filter(([kind]) => kind === Greeting.offer)).toHaveLength(1);
});

// Two lists share one window here, and the answer for the first arrives after he has turned to the
// second.
test('who turns to the players before the guilds are there reads their ranking without a gap', async () => {
  const play = await startMember();
  await openMap(play);
  play.server.faults.plan('cross.crossGVGHandler.getToplist', { delay: 300 }, 2);
  mapOf().onclickButton(null, '5');
  const view = () => game.scene.getComponentInChildren(GvgRankView);
  await play.until(() => !!view(), 'the ranking opens');
  // Not awaited, so that the switch happens while the delayed requests are still on their way.
  void view()!.onClickToggle(null, '2');
  await play.run(1);
  // Each round goes up and down again, so that the end of the list is reached anew and more of it
  // is asked for.
  for (let i = 0; i < 3; i++) {
    view()!.rankSV.scrollToTop();
    view()!.rankSV.scrollToBottom(0.1);
    await play.run(0.5);
  }
  const { list = [] } = mapOf().gvgData.gvgPersonalRankData ?? {};
  const places = playerPlaces(play.server, realmOf(play.server, play.player));
  expect(list.length).toBeGreaterThan(20);
  // The server's order is the measure: a gap, a double entry or a guild among the players would
  // shift the ids. The length checked above keeps a short list from counting as proof.
  expect(list.map(({ id }) => id)).toEqual(places.slice(0, list.length).map(({ id }) => id));
});
