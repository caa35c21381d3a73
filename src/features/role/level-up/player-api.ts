import { GameRoute } from '#messages/game-route';
import type { ReplyOf } from '#messages/routes';
import { gameApi, type Result } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    playerApi: PlayerApi;
  }
}

export class PlayerApi {
  reqOnLevelUp(callback: (result: Result<ReplyOf<'connector.playerHandler.onLevelUp'>>) => void): void {
    gameApi.request(GameRoute.connector_playerHandler_onLevelUp, {}, callback);
  }
}
