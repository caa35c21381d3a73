import { uint32 } from '#messages/fields';
import { MessageType, type RecordOf } from '#messages/message-type';

/** When the boss can be fought and, within that time, other players; in server seconds. */
export const ExpeditionWindow = new MessageType('ExpeditionWindow', {
  startTime: uint32(1),
  endTime: uint32(2),
  startFightTime: uint32(3),
  endFightTime: uint32(4),
});
export type ExpeditionWindow = RecordOf<typeof ExpeditionWindow>;
