/*
 * Describes as plain data what can be asked of `area.areaHandler`: entering an area, chat, looking
 * at other players, rankings, red packets, subscriptions and the waiting room. Each route gives
 * the fields of the request first and those of the answer second, and leaves out the second, or
 * both, where there are none. Nested records and both ranking answers come from the shared record
 * modules, so a change there reaches several routes at once, here and wherever else they are used.
 */
import { integer, list, map, record, string, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { ChatRecord, PrivateChatEntry } from '#messages/records/chat';
import { Collection } from '#messages/records/collection';
import { EquipRecord } from '#messages/records/equipment';
import { GodEquipInfo } from '#messages/records/god-equip';
import { HolyEquipShow } from '#messages/records/holy-equip';
import { MountShow } from '#messages/records/mount';
import { PlayerShow, ShowEntry } from '#messages/records/player-show';
import { activityRanking, ranking } from '#messages/records/ranking';
import { RedPacketRecord } from '#messages/records/red-packet';
import { SoulSpirit } from '#messages/records/soul-spirit';
import { WingInfo } from '#messages/records/wing';

/**
 * The number given to a field identifies it, not its place in the object: `enterArea` goes from 6
 * to 8 and from 9 to 11, so a new field must not shift those after it. Request and answer count
 * separately, each from 1. `activityRankGet` and `redisRankGet` have the same shape and differ in
 * name alone; `activityMultiRankGet` adds `rankId` as 4 to their request but answers with
 * `ranking`, as `getToplist` does, so its answer cannot be read as theirs.
 */
export const areaHandler = handler('area.areaHandler', {
  // `openDtMill` in server seconds.
  enterArea: route(
    { playerId: uint32(1) },
    {
      areaName: string(1),
      openDtMill: uint32(2),
      mailTipNum: uint32(3),
      detailExtend: map(4),
      chatInfo: record(5, ChatRecord),
      guildId: uint32(6),
      guildName: string(8),
      // Server seconds.
      joinGuildTime: uint32(9),
      // When he last left a guild by himself.
      leaveGuildTime: uint32(11),
    },
  ),
  // `type` is the channel; `toPlayerId` is 0 but in private chat.
  chat: route({ type: uint32(1), content: string(2), toPlayerId: uint32(3), voice: string(4) }),
  getChatRecord: route(
    { type: uint32(1), startPos: uint32(2), endPos: uint32(3), targetId: uint32(4) },
    { records: list(1, ChatRecord) },
  ),
  getPrivateChat: route({}, { list: list(1, PrivateChatEntry) }),
  // `type` 2 refuses team invitations while `value` is 1.
  setOutOption: route({ type: uint32(1), value: uint32(2) }),
  // `friendRelate`: 0 stranger, 1 friend, 2 black-listed.
  getPlayerDetailShow: route(
    { targetId: uint32(1), serverId: uint32(2) },
    {
      showInfo: record(1, PlayerShow),
      equips: list(2, EquipRecord),
      attrs: map(3, integer),
      skills: list(4, ShowEntry),
      companions: list(5, ShowEntry),
      reliques: list(6, ShowEntry),
      holyEquip: record(7, HolyEquipShow),
      wingInfo: record(8, WingInfo),
      godEquip: record(9, GodEquipInfo),
      soulSpirits: list(10, SoulSpirit),
      collectionList: list(11, Collection),
      mount: record(12, MountShow),
      friendRelate: uint32(13),
    },
  ),
  getToplist: route({ type: uint32(1), startPos: uint32(2), endPos: uint32(3) }, ranking),
  // `ids` are floors of the tower copy.
  getTownPlayers: route({ ids: list(1, uint32) }, { levelToPlayer: map(1, PlayerShow) }),
  redpacketList: route({}, { list: list(1, RedPacketRecord) }),
  redpacketRead: route({ id: uint32(1) }, { info: record(1, RedPacketRecord) }),
  redpacketSend: route({ id: uint32(1), total: uint32(2) }),
  // What the player has got stands among the shares of the packet.
  redpacketGet: route({ id: uint32(1) }, { info: record(1, RedPacketRecord) }),
  activityRankGet: route({ activityId: uint32(1), startPos: uint32(2), endPos: uint32(3) }, activityRanking),
  redisRankGet: route({ activityId: uint32(1), startPos: uint32(2), endPos: uint32(3) }, activityRanking),
  // `isCancel` is 0 when the host's player accepted.
  subscribe: route({ types: list(1, uint32), isCancel: uint32(2), game_id: string(3), open_id: string(4) }),
  waitRoomEnter: route({}, { list: list(1, PlayerShow) }),
  waitRoomQuit: route(),
  joinQuizContest: route(),
  activityMultiRankGet: route(
    { activityId: uint32(1), startPos: uint32(2), endPos: uint32(3), rankId: uint32(4) },
    ranking,
  ),
});
