import { integer, list, record, string, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import {
  BossHurt,
  MapCity,
  MapFight,
  MapMarch,
  MapRankEntry,
  MapRival,
  MineSlot,
  OwnMapGuild,
  ownTroop,
  recovery,
  TacticRecord,
} from '#messages/records/guild-map';
import { ItemChange } from '#messages/records/item-change';

/** The guild map across servers. */
export const crossGVGHandler = handler('cross.crossGVGHandler', {
  // The season that runs or comes next, in server seconds.
  getInfo: route(
    {},
    {
      isOpen: uint32(1),
      isJoin: uint32(2),
      startDt: uint32(3),
      endDt: uint32(4),
      mapId: uint32(5),
      redpoint: uint32(6),
    },
  ),
  openView: route(
    {},
    {
      ...ownTroop,
      ...recovery,
      // Merit that waits to be claimed.
      gongxun: uint32(12),
      events: list(13, MapMarch),
      cityList: list(14, MapCity),
      guild: record(15, OwnMapGuild),
    },
  ),
  closeView: route(),
  updateSelf: route({}, { ...ownTroop, militaryWaitEnd: recovery.militaryWaitEnd }),
  militaryGetFinish: route({}, { military: uint32(2), consumeItems: list(20, ItemChange) }),
  getServerList: route({}, { list: list(1, string) }),
  getGuildList: route({}, { list: list(1, MapRival) }),
  tacticsRecords: route({}, { list: list(1, TacticRecord) }),
  getGongxun: route({}, { rewards: list(1, ItemChange) }),
  getCityInfo: route(
    { cityId: uint32(1) },
    {
      id: uint32(1),
      guildId: uint32(2),
      guildName: string(3),
      firstGuild: string(4),
      // The strength of each troop.
      garrison: list(5, uint32),
      guard: uint32(6),
      military: uint32(7),
      protectDt: uint32(8),
      resetDt: uint32(9),
      giveupDt: uint32(10),
    },
  ),
  // The best, the player himself, and how much life is left.
  getCityHurtRank: route(
    { cityId: uint32(1) },
    { list: list(1, BossHurt), self: record(2, BossHurt), life: integer(3), lifeMax: integer(4) },
  ),
  getHurtRankAll: route(
    { cityId: uint32(1), type: uint32(2) },
    { list: list(1, BossHurt), self: record(2, BossHurt) },
  ),
  // `route` lists the cities from here to the target, both included; `pos` only for a place in a mine.
  toCity: route({ route: list(1, uint32), pos: uint32(2) }),
  militaryGet: route({ count: uint32(1) }, { military: uint32(2), source: uint32(4), ...recovery }),
  // `type` 1 ranks guilds, 2 players. Places count from 0.
  getToplist: route(
    { type: uint32(1), startPos: uint32(2), endPos: uint32(3) },
    {
      // Those of guilds have the guild's name and id.
      list: list(1, MapRankEntry),
      selfRank: uint32(2),
      totalLen: uint32(3),
    },
  ),
  // `type` is one of `GvgFightRecordType`, 0 for all.
  getRecord: route(
    { type: uint32(1), startPos: uint32(2), endPos: uint32(3) },
    { list: list(1, MapFight), totalLen: uint32(2) },
  ),
  setGuildTarget: route({ cityId: uint32(1), isCancel: uint32(2) }),
  giveupCity: route({ cityId: uint32(1) }),
  getMineInfo: route({ cityId: uint32(1) }, { list: list(1, MineSlot) }),
  friendApply: route({ id: uint32(1) }),
  friendReject: route({ id: uint32(1) }),
  friendCancel: route({ id: uint32(1) }),
  technologyUp: route({ id: uint32(1) }),
  // `cityId` is 0 when the map itself is meant.
  tacticsUse: route({ id: uint32(1), cityId: uint32(2) }),
});
