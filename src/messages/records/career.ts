/*
 * Message types for awakening stamps and talent seats, flat records of unsigned numbers; each
 * TypeScript type is derived from its definition, so the fields are declared once.
 */
import { uint32 } from '#messages/fields';
import { MessageType, type RecordOf } from '#messages/message-type';

/** An awakening stamp; level 0 means not active. */
export const Stamp = new MessageType('Stamp', {
  id: uint32(1),
  iLv: uint32(2),
});
export type Stamp = RecordOf<typeof Stamp>;

export const TalentSeat = new MessageType('TalentSeat', {
  iType: uint32(1),
  iPos: uint32(2),
  iLv: uint32(3),
});
export type TalentSeat = RecordOf<typeof TalentSeat>;
