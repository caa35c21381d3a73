import { record, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { FishInfo } from '#messages/records/fish';

export const crossFishingHandler = handler('cross.crossFishingHandler', {
  getTeamFishing: route(),
  startTeamFishing: route({ guide: uint32(1) }),
  startPlayerFishing: route(),
  pullPlayerFishing: route({ pullValue: uint32(1) }),
  getRoomEventList: route(),
  readRoomEvent: route({ id: uint32(1) }),
  exchangeRoomEvent: route({ id: uint32(1), fishInfo: record(2, FishInfo) }),
  // `type` 1 ranks by weight, 2 by number. Places count from 1.
  onRankGet: route({ type: uint32(1), startPos: uint32(2), endPos: uint32(3) }),
});
