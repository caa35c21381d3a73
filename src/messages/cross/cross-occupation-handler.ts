import { uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';

export const crossOccupationHandler = handler('cross.crossOccupationHandler', {
  getCrossOccPvPInfo: route(),
  getCrossOccPvPPlayerInfo: route(),
  getCrossOccPvPFinalsGroupInfo: route({ group: uint32(1) }),
  getCrossOccPvPFinalsInfo: route(),
  assistCrossOccPvPFinalsInfo: route({ assistType: uint32(1), option: uint32(2) }),
  getCrossOccPvPFinalsReplayInfo: route({ group: uint32(1), round: uint32(2), opponent: uint32(3) }),
  assistCrossOccPvPFinalsWatchInfo: route({ option: uint32(1) }),
  enterWatch: route(),
});
