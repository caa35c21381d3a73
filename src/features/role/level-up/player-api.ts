/*
 * Offers the level-up route as a callable request and declares its holder on GameApi.
 */
import { GameRoute } from '#messages/game-route';
import { requestTo } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    playerApi: PlayerApi;
  }
}

export class PlayerApi {
  reqOnLevelUp = requestTo(GameRoute.connector_playerHandler_onLevelUp);
}
