import { integer, list, record, string, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { FightRecord } from '#messages/records/fight-record';
import {
  ArtifactPlacement,
  GuildWarAllocation,
  RoadFight,
  WarDayResult,
  WarGuild,
  WarLegend,
} from '#messages/records/guild-war';
import { ItemChange } from '#messages/records/item-change';
import { PlayerShow, RankEntry } from '#messages/records/player-show';

/** Those who stand on a road, who fights first comes first. */
const members = { road: uint32(1), list: list(2, PlayerShow) };

/** Its level, and the material that it has got towards the next one. */
const building = { level: uint32(1), exp: uint32(2) };

export const crossGuildWarHandler = handler('cross.crossGuildWarHandler', {
  // The season of the own guild: its grade, and the four guilds around its place.
  onGetGuildWarResultRecord: route(
    {},
    {
      season: uint32(1),
      // Days of it, from 1.
      day: uint32(2),
      grade: uint32(3),
      score: uint32(4),
      guilds: list(5, WarGuild),
      fame: list(6, WarLegend),
    },
  ),
  // `day` is a weekday, 2 to 6.
  onGetGuildWarResult: route({ day: uint32(1) }, WarDayResult.fields),
  onAllocationInfo: route({}, GuildWarAllocation.fields),
  onSideRoadInfo: route({ guildId: uint32(1), road: uint32(2) }, members),
  onJoinSideRoad: route({ road: uint32(1) }, members),
  // `list` has the members of the road in their new order.
  onAllocationSideRoad: route({ road: uint32(1), list: list(2, uint32) }),
  // Of the last war day that was fought.
  onGetFightInfo: route(
    {},
    { top: record(1, RoadFight), mid: record(2, RoadFight), down: record(3, RoadFight) },
  ),
  onGetFightRecord: route({ road: uint32(1) }, { record: list(1, FightRecord) }),
  onRankList: route({}, { list: list(1, WarGuild), myRank: uint32(2), score: uint32(3) }),
  onGetGodEquip: route({ guildId: uint32(1) }, { godList: list(1, ArtifactPlacement) }),
  onGodEquipPlace: route({ road: uint32(1) }, { info: record(1, ArtifactPlacement) }),
  onBuildInfo: route({ guildId: uint32(1) }, building),
  onBuildCost: route({ costNum: uint32(1) }, { ...building, consumeItems: list(3, ItemChange) }),
  // JSON texts, the latest first.
  onBuildRecord: route({}, { list: list(1, string) }),
  onBuildRank: route({}, { list: list(1, RankEntry) }),
  // What both guilds of the day have dealt to the boss.
  onHurtInfo: route({}, { l_hurt: integer(1), r_hurt: integer(2) }),
});
