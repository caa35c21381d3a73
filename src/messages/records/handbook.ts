/*
 * Message types for a list of ids, each with its level; HandbookEntry stands first because
 * HandbookInfo takes it as a value.
 */
import { list, uint32 } from '#messages/fields';
import { MessageType, type RecordOf } from '#messages/message-type';

export const HandbookEntry = new MessageType('HandbookEntry', {
  id: uint32(1),
  iLv: uint32(2),
});
export type HandbookEntry = RecordOf<typeof HandbookEntry>;

export const HandbookInfo = new MessageType('HandbookInfo', {
  infos: list(1, HandbookEntry),
});
export type HandbookInfo = RecordOf<typeof HandbookInfo>;
