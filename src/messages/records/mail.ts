import { list, string, uint32 } from '#messages/fields';
import { MessageType, type RecordOf } from '#messages/message-type';
import { ItemChange } from './item-change';

export const Mail = new MessageType('Mail', {
  id: uint32(1),
  // One of `MailStatus`.
  status: uint32(2),
  // The row of its text, whose places `strlist` fills.
  cfg_id: uint32(3),
  title: string(4),
  strlist: list(5, string),
  rewards: list(6, ItemChange),
  // The reward that stands for all of them.
  showItemId: uint32(7),
  showItemAmount: uint32(8),
  // Server seconds at which it was sent.
  dt: uint32(9),
});
export type Mail = RecordOf<typeof Mail>;
