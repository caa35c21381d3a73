import { uint32 } from '#messages/fields';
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
});
export type FishCollection = RecordOf<typeof FishCollection>;
