import { record, string, uint32 } from '#messages/fields';
import { MessageType, type RecordOf } from '#messages/message-type';
import { PlayerShow } from './player-show';

export const ChatRecord = new MessageType('ChatRecord', {
  type: uint32(1),
  // Text, a face between two @, or the JSON text of a card.
  content: string(2),
  voice: string(3),
  // Server seconds.
  dtMill: uint32(4),
  showInfo: record(5, PlayerShow),
  contentType: string(6),
  fromId: uint32(7),
  toId: uint32(8),
  toShowInfo: record(9, PlayerShow),
  // Other than 0: also shown as a marquee.
  roll: uint32(10),
});
export type ChatRecord = RecordOf<typeof ChatRecord>;

export const PrivateChatEntry = new MessageType('PrivateChatEntry', {
  targetInfo: record(1, PlayerShow),
  lastChat: record(2, ChatRecord),
  unReadAmount: uint32(3),
});
export type PrivateChatEntry = RecordOf<typeof PrivateChatEntry>;
