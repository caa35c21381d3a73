/*
 * Fills the windows of the guild map with made-up data, so that each can be shown without a
 * running season. `sampleSeason` sets the player's guild and season and registers a reply for each
 * route, all built from the same guilds, people and real places of map 1. `sampleMap` then loads
 * those replies through the usual api into a `GvgData` and wraps it as the main view which the
 * other windows expect. The exported table pairs a view's name with the call that opens it, and
 * the season has to be set before that call.
 */
import type { Samples } from '#debug/samples';
import { leadSampleGuild, sampleFolk, sampleGuilds, sampleReplies } from '#features/guild/tests/sample-guild';
import { GameRoute } from '#messages/game-route';
import type { MapCity, MapFight } from '#messages/records/guild-map';
import { gameApi } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';
import { setLocalStorage } from '#state/utils/local-storage';
import type { GvgObjectInfoView } from '../cities/gvg-city-wall-info-view';
import type { GvgCityWallView } from '../cities/gvg-city-wall-view';
import type { GvgRelationshipView } from '../cities/gvg-relationship-view';
import type { GvgGuildStartTipsView } from '../entrance/gvg-guild-start-tips-view';
import type { GvgHelpView } from '../entrance/gvg-help-view';
import { HELP_SEEN } from '../entrance/help-seen';
import { GvgData } from '../gvg-data';
import { GvgObjectType, GvgTechViewType } from '../kinds';
import type { GvgBornInfoView } from '../places/gvg-born-info-view';
import type { GvgMapBossView } from '../places/gvg-map-boss-view';
import type { GvgMilitaryBuyView } from '../places/gvg-military-buy-view';
import type { GvgMineView } from '../places/gvg-mine-view';
import type { GvgOccupyAwardView } from '../places/gvg-occupy-award-view';
import type { GvgAwardPreview } from '../ranks/gvg-award-preview';
import type { GvgRankView } from '../ranks/gvg-rank-view';
import type { GvgFightRecordView } from '../records/gvg-fight-record-view';
import type { GvgMainView } from '../screen/gvg-main-view';
import type { GvgTechView } from '../tech/gvg-tech-view';

/**
 * Places, season and replies all use this map; a season with another id would not fit the places
 * that are picked here.
 */
const MAP = 1;
const guilds = sampleGuilds.map(({ gid, name, flag1, flag2 }) => ({
  guildId: gid,
  name,
  guildFlag1: flag1,
  guildFlag2: flag2,
}));

const placesOf = (kind: number) =>
  [...sysData.sysCrossGVG.crossGVGArchConfig.values()].filter(
    ({ mapId, type }) => mapId === MAP && type === kind,
  );

/**
 * Each shift halves the damage, so the list is already in the order of its ranks: 98,765,432 for
 * the first, 49,382,716 for the second. The samples reach up to index 6, so there must be at least
 * seven people.
 */
const hurts = sampleFolk.map(({ name }, i) => ({ name, damage: 98_765_432 >> i, rank: i + 1 }));

/** In the middle of a season, with some cities taken and troops on their way. */
function sampleSeason(): void {
  leadSampleGuild();
  const now = getSecond();
  const info = { isOpen: 1, isJoin: 1, startDt: now - 100_000, endDt: now + 190_000, mapId: MAP };
  playerData.guild.gvgInfo = info;
  // Kept under the end of this very season, so it has to be the same number as in `info`.
  setLocalStorage(HELP_SEEN, String(info.endDt));
  // The remainders mix the cases. Cities 0, 5 and 10 belong to nobody, every third one is
  // protected for 500 seconds, and city 6 is being given up. The walls come first, in the order of
  // `placesOf`; later indexes into this list count on that.
  const cityList: MapCity[] = [
    ...placesOf(GvgObjectType.CITY_WALL).map(({ id, guardNumber }, i) => ({
      id,
      garrisonCount: i % 4,
      guardCount: guardNumber,
      guild: i % 5 ? guilds[i % 6] : undefined,
      protectDt: i % 3 ? 0 : now + 500,
      resetDt: 0,
      giveupDt: i === 6 ? now + 200 : 0,
      military: 220,
    })),
    ...placesOf(GvgObjectType.BOSS).map(({ id }, i) => ({
      id,
      garrisonCount: Number(i > 0),
      resetDt: now + 9000,
    })),
  ];
  const [born] = placesOf(GvgObjectType.BORN);
  // From the birthplace to its first neighbour, so that the marches follow a road which is on the
  // map.
  const route = [born!.id, born!.near[0]!];
  // Both marches take 300 seconds. The player's own began 145 seconds ago and has 155 to go; the
  // other one comes towards him with 250 left. Its route is turned on a copy, because `reverse`
  // works in place and would turn his as well.
  const view = {
    cityId: born!.id,
    military: 64,
    score: 3280,
    source: 1240,
    action: 16,
    cityList,
    events: [
      { type: 1, player: { id: playerData.getPlayerId() }, route, seconds: [300], startDt: now - 145 },
      { type: 1, player: sampleFolk[1], route: [...route].reverse(), seconds: [300], startDt: now - 50 },
    ],
    guild: {
      birthCity: born!.id,
      score: 12_345,
      source: 1234,
      targets: [cityList[3]!.id!],
      friends: [guilds[1]!.guildId!],
      friendApplys: [guilds[2]!.guildId!],
      technologys: { 1: 5, 2: 2, 3: 1, 4: 2, 5: 1 },
      tactics: [{ id: 2, dt: now + 900 }],
      tacticsUse: { 2: 1 },
    },
  };
  // The guild's fields overwrite the person's `name`, so it is set again after the spread, and the
  // guild's goes into `guildName`.
  const ranked = sampleFolk.map((player, i) => ({
    ...player,
    ...guilds[i % 6],
    guildName: guilds[i % 6]!.name,
    name: player.name,
    value: 98_765 >> i,
    serverName: '24服 灯塔海角',
  }));
  // Wins and defeats take turns, and the troops agree with them: where `isWin` is 1 the left side
  // keeps 64 of 100 and the right has 0 of 90, otherwise the left has 0 and the right keeps 35.
  const fights: MapFight[] = sampleFolk.map((right, i) => ({
    type: 2 + (i % 2),
    cityId: cityList[i]!.id,
    dt: now - 1000 * i,
    isWin: i % 2,
    left: { ...sampleFolk[0], guildName: '星辰之约', fightScore: '1284000' },
    right: { ...right, guildName: '晨曦骑士团', fightScore: '987654' },
    leftTroop: [i % 2 ? 64 : 0, 100],
    rightTroop: [i % 2 ? 0 : 35, 90],
    record: { leftFights: [] },
  }));
  // Some replies show gaps on purpose-built places: the mine has nobody at position 3, the
  // player's own damage is sixth and so outside the three that are listed, and every third tactics
  // record has city 0.
  sampleReplies({
    [GameRoute.cross_crossGVGHandler_getInfo]: info,
    [GameRoute.cross_crossGVGHandler_openView]: view,
    [GameRoute.cross_crossGVGHandler_getToplist]: { list: ranked, selfRank: 12, totalLen: 9 },
    [GameRoute.cross_crossGVGHandler_getRecord]: { list: fights },
    [GameRoute.cross_crossGVGHandler_getMineInfo]: {
      list: [1, 2, 4].map(pos => ({
        pos,
        guildId: guilds[pos - 1]!.guildId,
        currEff: 20 * pos,
        showInfo: { ...sampleFolk[pos], guildName: guilds[pos - 1]!.name },
      })),
    },
    [GameRoute.cross_crossGVGHandler_getCityHurtRank]: {
      list: hurts.slice(0, 3),
      self: hurts[5],
      life: 12_345_678,
      lifeMax: 23_456_789,
    },
    [GameRoute.cross_crossGVGHandler_getGuildList]: {
      list: guilds
        .slice(1)
        .map((guild, i) => ({ ...guild, serverName: '24服 灯塔海角', score: 5000 - i, cities: i })),
    },
    [GameRoute.cross_crossGVGHandler_tacticsRecords]: {
      list: cityList.slice(0, 8).map(({ id }, i) => ({
        dt: now - 999 * i,
        guild: guilds[i % 6]!.name,
        cityId: i % 3 ? id : 0,
        id: 1 + (i % 4),
      })),
    },
    [GameRoute.cross_crossGVGHandler_getCityInfo]: {
      id: cityList[2]!.id,
      guildId: guilds[2]!.guildId,
      guildName: guilds[2]!.name,
      firstGuild: '云海茶馆',
      garrison: [100, 64, 56],
      guard: 2,
      military: 220,
      protectDt: now + 500,
    },
  });
}

/** What the windows read of the map. */
async function sampleMap(): Promise<GvgMainView> {
  // Has to come first: the lines below read the season that it stores and ask for the view that it
  // registers.
  sampleSeason();
  const gvgData = new GvgData();
  gvgData.gvgInfoData = playerData.guild.gvgInfo;
  gvgData.gvgViewData = (await gameApi.gvgApi.openGvgView()) ?? undefined;
  gvgData.updateCityWallData();
  // Windows get no more of the main view than these three members; one that reads another finds
  // undefined, and the cast keeps the type check silent.
  return { gvgData, valid: true, showGvgServerList: () => {} } as unknown as GvgMainView;
}

/**
 * The third city wall is the one that the reply of `getCityInfo` describes, as `cityList[2]`.
 * Other kinds take their first place.
 */
const first = (kind: number) => placesOf(kind)[kind === GvgObjectType.CITY_WALL ? 2 : 0]!;

/**
 * The main view loads its own data in `init` and needs just the season; the help view does too.
 * The others are handed the finished map.
 */
export default {
  'view/gvgMainView': async (view: GvgMainView) => {
    sampleSeason();
    await view.init();
  },
  'view/gvgMapCityWallView': async (view: GvgObjectInfoView) =>
    view.init(first(GvgObjectType.CITY_WALL), await sampleMap()),
  'view/gvgCityWallView': async (view: GvgCityWallView) => view.init(await sampleMap()),
  'view/gvgRelationshipView': async (view: GvgRelationshipView) => view.init(await sampleMap()),
  'view/gvgMapBornView': async (view: GvgBornInfoView) =>
    view.init(first(GvgObjectType.BORN), await sampleMap()),
  'view/gvgMilitaryBuyView': async (view: GvgMilitaryBuyView) => view.init(await sampleMap()),
  'view/gvgMineView': async (view: GvgMineView) => view.init(first(GvgObjectType.MINE), await sampleMap()),
  'view/gvgMapBossView': async (view: GvgMapBossView) =>
    view.init(first(GvgObjectType.BOSS), await sampleMap()),
  'view/gvgOccupyAwardView': async (view: GvgOccupyAwardView) =>
    view.init(first(GvgObjectType.CITY_WALL).id, await sampleMap()),
  'view/gvgAwardPreview': async (view: GvgAwardPreview) =>
    view.init({ level: 2 }, hurts.slice(0, 3), hurts[6]!, await sampleMap()),
  'view/gvgRankView': async (view: GvgRankView) => view.init(await sampleMap()),
  'view/gvgTechView': async (view: GvgTechView) => view.init(await sampleMap(), GvgTechViewType.TECH_UPGRAGE),
  'view/gvgFightRecordView': async (view: GvgFightRecordView) => view.init(await sampleMap()),
  'view/gvgHelpView': (view: GvgHelpView) => {
    sampleSeason();
    view.init();
  },
  'view/gvgGotoView': (view: GvgGuildStartTipsView) => view.init(getSecond() + 190_000),
} satisfies Samples;
