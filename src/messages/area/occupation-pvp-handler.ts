import { uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';

export const occupationPvPHandler = handler('area.occupationPvPHandler', {
  getAreaOccPvPInfo: route(),
  joinAreaOccPvP: route(),
  getAreaOccPvPPreInfo: route(),
  getAreaOccPvPPreRankList: route({ startPos: uint32(1), endPos: uint32(2) }),
  getAreaOccPvPFinalsInfo: route(),
  getAreaOccPvPFinalsGroupInfo: route({ group: uint32(1) }),
  getAreaOccPvPFinalsWatchInfo: route(),
  getAreaOccPvPFinalsReplayInfo: route({ round: uint32(1), opponent: uint32(2) }),
  assistAreaOccPvPFinalsWatchInfo: route({ option: uint32(1) }),
  assistAreaOccPvPUpdateViewStatus: route({ viewStatus: uint32(1) }),
});
