/*
 * Message types for collections: `CollectionInfo` nests a list of `Collection`, which has to be
 * defined above it because the constant is read while the module loads.
 */
import { integer, list, uint32 } from '#messages/fields';
import { MessageType, type RecordOf } from '#messages/message-type';

export const Collection = new MessageType('Collection', {
  id: uint32(1),
  level: uint32(2),
  star: uint32(3),
  effect: integer(4),
  val: integer(5),
});
export type Collection = RecordOf<typeof Collection>;

export const CollectionInfo = new MessageType('CollectionInfo', {
  collectionList: list(1, Collection),
  kid: uint32(2),
});
export type CollectionInfo = RecordOf<typeof CollectionInfo>;
