import { list, record, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { MessageType, type RecordOf } from '#messages/message-type';
import { FishInfo, FishingProcess, RoomEvent } from '#messages/records/fish';
import { RankEntry } from '#messages/records/player-show';

/** `valueStr` of the player is the weight, or how many he has caught. */
const FishRank = new MessageType('FishRank', { fishId: uint32(1), playerInfo: record(2, RankEntry) });
export type FishRank = RecordOf<typeof FishRank>;

export const crossFishingHandler = handler('cross.crossFishingHandler', {
  getTeamFishing: route({}, { processes: list(1, FishingProcess) }),
  startTeamFishing: route({ guide: uint32(1) }),
  startPlayerFishing: route({}),
  pullPlayerFishing: route({ pullValue: uint32(1) }),
  getRoomEventList: route({}, { events: list(1, RoomEvent) }),
  readRoomEvent: route({ id: uint32(1) }),
  exchangeRoomEvent: route({ id: uint32(1), fishInfo: record(2, FishInfo) }),
  // `type` 1 ranks by weight, 2 by number. Places count from 1.
  onRankGet: route(
    { type: uint32(1), startPos: uint32(2), endPos: uint32(3) },
    { totalLen: uint32(1), list: list(2, FishRank) },
  ),
});
