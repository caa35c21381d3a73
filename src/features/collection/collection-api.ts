import { GameRoute } from '#messages/game-route';
import { askFor, askOnce } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    collectionApi: CollectionApi;
  }
}

/** Requests of the collection. Refused ones bring nothing. */
export class CollectionApi {
  onCollectionInfo = askFor(GameRoute.connector_collectionHandler_onCollectionInfo);
  onCollectionLevelUp = askOnce(GameRoute.connector_collectionHandler_onCollectionLevelUp, 'id');
  onCollectionStarUp = askOnce(GameRoute.connector_collectionHandler_onCollectionStarUp, 'id');
  onCollectionActivePiece = askOnce(GameRoute.connector_collectionHandler_onCollectionActivePiece, 'id');
  /** Unlocks every card that the player holds as a whole. */
  onCollectionActive = askFor(GameRoute.connector_collectionHandler_onCollectionActive);
  /** Whole cards that the player has unlocked already become pieces. */
  onCollectionDecompose = askFor(GameRoute.connector_collectionHandler_onCollectionDecompose);
}
