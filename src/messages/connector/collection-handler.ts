import { uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';

export const collectionHandler = handler('connector.collectionHandler', {
  onCollectionInfo: route(),
  onCollectionActive: route(),
  onCollectionActivePiece: route({ id: uint32(1) }),
  onCollectionLevelUp: route({ id: uint32(1) }),
  onCollectionStarUp: route({ id: uint32(1) }),
  onCollectionDecompose: route(),
});
