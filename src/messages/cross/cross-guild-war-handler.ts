import { list, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';

export const crossGuildWarHandler = handler('cross.crossGuildWarHandler', {
  onGetGuildWarResultRecord: route(),
  // `day` is a weekday, 2 to 6.
  onGetGuildWarResult: route({ day: uint32(1) }),
  onAllocationInfo: route(),
  onSideRoadInfo: route({ guildId: uint32(1), road: uint32(2) }),
  onJoinSideRoad: route({ road: uint32(1) }),
  // `list` has the members of the road in their new order.
  onAllocationSideRoad: route({ road: uint32(1), list: list(2, uint32) }),
  onGetFightInfo: route(),
  onGetFightRecord: route({ road: uint32(1) }),
  onRankList: route(),
  onGetGodEquip: route({ guildId: uint32(1) }),
  onGodEquipPlace: route({ road: uint32(1) }),
  onBuildInfo: route({ guildId: uint32(1) }),
  onBuildCost: route({ costNum: uint32(1) }),
  onBuildRecord: route(),
  onBuildRank: route(),
  onHurtInfo: route(),
});
