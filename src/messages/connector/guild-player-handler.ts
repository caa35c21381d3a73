import { list, map, string, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { ItemChange } from '#messages/records/item-change';

export const guildPlayerHandler = handler('connector.guildPlayerHandler', {
  onSyncResult: route({ bossLevel: uint32(1), hurt: string(2) }),
  onGuildBossInfo: route(),
  onGetBoxReward: route({ type: uint32(1) }),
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
