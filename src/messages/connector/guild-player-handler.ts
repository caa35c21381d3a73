import { list, map, record, string, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { MessageType } from '#messages/message-type';
import { ItemChange } from '#messages/records/item-change';

/** Boxes that the guild has won from its boss, and those that the player has taken. */
const BossBoxes = new MessageType('BossBoxes', {
  nBoxHas: uint32(1),
  nBoxGot: uint32(2),
  sBoxList: list(3, uint32),
  sBoxGot: uint32(4),
});

export const guildPlayerHandler = handler('connector.guildPlayerHandler', {
  onSyncResult: route({ bossLevel: uint32(1), hurt: string(2) }),
  // `count` is 1 while a fight waits for the player. `sBoxList` are the levels that brought great boxes.
  onGuildBossInfo: route({}, { count: uint32(1), boxInfo: record(2, BossBoxes) }),
  // `type` 1: all usual boxes, 2: all great ones.
  onGetBoxReward: route({ type: uint32(1) }, { rewards: list(1, ItemChange) }),
  // The guild's activity of today; `list` has a 1 for each reward that the player has claimed.
  onScoreDetail: route({}, { totalScore: uint32(1), list: map(2) }),
  // Four goods that the player wants in tomorrow's pack.
  onSelectItem: route({ list: list(1, uint32) }),
  onSelfSelect: route({}, { list: list(1, uint32) }),
  onGetScoreReward: route({ id: uint32(1) }, { rewards: list(1, ItemChange) }),
  // `ret` is 1 when it was done.
  onActiveHelp: route(
    {},
    { ret: uint32(1), helpNum: uint32(2), curPrice: uint32(3), helpId: uint32(4), cut: uint32(5) },
  ),
  onActiveBuy: route({}, { ret: uint32(1), consumes: list(2, ItemChange), rewards: list(3, ItemChange) }),
});
