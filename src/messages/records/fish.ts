import { list, uint32 } from '#messages/fields';
import { MessageType, type RecordOf } from '#messages/message-type';

/** The one record that requests, replies and the fish bag share. */
export const FishInfo = new MessageType('FishInfo', {
  fishId: uint32(1),
  fishWeight: uint32(2),
  fishCount: uint32(3),
});
export type FishInfo = RecordOf<typeof FishInfo>;

/** collectStatus: 0 nothing caught, 2 complete. */
export const FishCollection = new MessageType('FishCollection', {
  fishType: uint32(1),
  collectStatus: uint32(2),
  // What has been caught of the kind: the heaviest of each fish, and how many.
  caught: list(3, FishInfo),
});
export type FishCollection = RecordOf<typeof FishCollection>;

/** Somebody's line. Times in server seconds; without `fishTime` it is not in the water. */
export const FishingProcess = new MessageType('FishingProcess', {
  playerId: uint32(1),
  // The fish that will bite, 0 for none.
  fishId: uint32(2),
  fishTime: uint32(3),
  // Seconds until the bite.
  waitTime: uint32(4),
  fisingEndTime: uint32(5),
});
export type FishingProcess = RecordOf<typeof FishingProcess>;

/** Something that has happened at the pond while the player's team fished. */
export const RoomEvent = new MessageType('RoomEvent', {
  id: uint32(1),
  // Its row in the table of events.
  eventId: uint32(2),
  // Who has come upon it.
  playerId: uint32(3),
  endTime: uint32(4),
  isRead: uint32(5),
});
export type RoomEvent = RecordOf<typeof RoomEvent>;
