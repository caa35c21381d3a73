import { GameRoute } from '#messages/game-route';
import { type Callback, gameApi } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    playerApi: PlayerApi;
  }
}

export class PlayerApi {
  reqOnLevelUp(callback?: Callback<'connector.playerHandler.onLevelUp'>) {
    return gameApi.request(GameRoute.connector_playerHandler_onLevelUp, {}, callback);
  }
}
