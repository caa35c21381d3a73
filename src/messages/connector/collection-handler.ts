import { list, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { Collection } from '#messages/records/collection';
import { ItemChange } from '#messages/records/item-change';

/** `list` holds further cards that the operation has changed. */
export const collectionHandler = handler('connector.collectionHandler', {
  onCollectionInfo: route({}, { collectionList: list(1, Collection), kid: uint32(2) }),
  onCollectionActive: route({}, { collectionList: list(1, uint32), consumeItems: list(2, ItemChange) }),
  onCollectionActivePiece: route({ id: uint32(1) }, { consumeItems: list(1, ItemChange) }),
  onCollectionLevelUp: route(
    { id: uint32(1) },
    { id: uint32(1), level: uint32(2), consumeItems: list(3, ItemChange), list: list(4, Collection) },
  ),
  onCollectionStarUp: route(
    { id: uint32(1) },
    { id: uint32(1), star: uint32(2), consumeItems: list(3, ItemChange), list: list(4, Collection) },
  ),
  onCollectionDecompose: route({}, { consumeItems: list(1, ItemChange), rewards: list(2, ItemChange) }),
});
