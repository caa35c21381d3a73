import { list, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';

/** The guild map across servers. */
export const crossGVGHandler = handler('cross.crossGVGHandler', {
  getInfo: route(),
  openView: route(),
  closeView: route(),
  updateSelf: route(),
  militaryGetFinish: route(),
  getServerList: route(),
  getGuildList: route(),
  tacticsRecords: route(),
  getGongxun: route(),
  getCityInfo: route({ cityId: uint32(1) }),
  getCityHurtRank: route({ cityId: uint32(1) }),
  getHurtRankAll: route({ cityId: uint32(1), type: uint32(2) }),
  // `route` lists the cities from here to the target, both included; `pos` only for a place in a mine.
  toCity: route({ route: list(1, uint32), pos: uint32(2) }),
  militaryGet: route({ count: uint32(1) }),
  // `type` 1 ranks guilds, 2 players. Places count from 0.
  getToplist: route({ type: uint32(1), startPos: uint32(2), endPos: uint32(3) }),
  getRecord: route({ type: uint32(1), startPos: uint32(2), endPos: uint32(3) }),
  setGuildTarget: route({ cityId: uint32(1), isCancel: uint32(2) }),
  giveupCity: route({ cityId: uint32(1) }),
  getMineInfo: route({ cityId: uint32(1) }),
  friendApply: route({ id: uint32(1) }),
  friendReject: route({ id: uint32(1) }),
  friendCancel: route({ id: uint32(1) }),
  technologyUp: route({ id: uint32(1) }),
  // `cityId` is 0 when the map itself is meant.
  tacticsUse: route({ id: uint32(1), cityId: uint32(2) }),
});
