import { uint32 } from '#messages/fields';
import { MessageType, type RecordOf } from '#messages/message-type';

/** A running activity. Times are server seconds. */
export const ActivityEntry = new MessageType('ActivityEntry', {
  actId: uint32(1),
  // Its kind.
  actType: uint32(2),
  openTime: uint32(3),
  endTime: uint32(4),
  // Its button stays until then, so that rewards can still be taken.
  closeTime: uint32(5),
  // When it opens again; 0 when it doesn't.
  cycleTime: uint32(6),
  // 1 while something waits there.
  redPoint: uint32(7),
});
export type ActivityEntry = RecordOf<typeof ActivityEntry>;
