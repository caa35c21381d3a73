import { record, uint32 } from '#messages/fields';
import { MessageType, type RecordOf } from '#messages/message-type';
import { PlayerShow } from './player-show';

/** Another player in a list of friends, applicants, suggestions or blocked ones. */
export const FriendEntry = new MessageType('FriendEntry', {
  showInfo: record(1, PlayerShow),
  // One of `Relation`.
  relate: uint32(2),
  // Server seconds at which he left; 0 while he is online.
  offlineDt: uint32(3),
});
export type FriendEntry = RecordOf<typeof FriendEntry>;
