import { GameRoute } from '#messages/game-route';
import type { ReplyOf, RouteName } from '#messages/routes';
import { gameApi } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    collectionApi: CollectionApi;
  }
}

type Asked<R extends RouteName> = Promise<ReplyOf<R> | undefined>;

/** Requests of the collection. Refused ones bring nothing. */
export class CollectionApi {
  onCollectionInfo(): Asked<'connector.collectionHandler.onCollectionInfo'> {
    return gameApi.ask(GameRoute.connector_collectionHandler_onCollectionInfo, {});
  }

  onCollectionLevelUp(id: number): Asked<'connector.collectionHandler.onCollectionLevelUp'> {
    return gameApi.ask(GameRoute.connector_collectionHandler_onCollectionLevelUp, { id });
  }

  onCollectionStarUp(id: number): Asked<'connector.collectionHandler.onCollectionStarUp'> {
    return gameApi.ask(GameRoute.connector_collectionHandler_onCollectionStarUp, { id });
  }

  onCollectionActivePiece(id: number): Asked<'connector.collectionHandler.onCollectionActivePiece'> {
    return gameApi.ask(GameRoute.connector_collectionHandler_onCollectionActivePiece, { id });
  }

  /** Unlocks every card that the player holds as a whole. */
  onCollectionActive(): Asked<'connector.collectionHandler.onCollectionActive'> {
    return gameApi.ask(GameRoute.connector_collectionHandler_onCollectionActive, {});
  }

  /** Whole cards that the player has unlocked already become pieces. */
  onCollectionDecompose(): Asked<'connector.collectionHandler.onCollectionDecompose'> {
    return gameApi.ask(GameRoute.connector_collectionHandler_onCollectionDecompose, {});
  }
}
