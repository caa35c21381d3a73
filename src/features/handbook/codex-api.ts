import { GameRoute } from '#messages/game-route';
import { gameApi, type Result, requestOnce } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    codexApi: CodexApi;
  }
}

/** Requests of the handbooks. */
export class CodexApi {
  getCodexData(callback?: (result: Result<{ errorCode?: number }>) => void) {
    return gameApi.request(GameRoute.connector_handbookHandler_onHandBookRecord, {}, callback);
  }

  /** Activates an entry, or raises it by a level. */
  upCodex = requestOnce(GameRoute.connector_handbookHandler_onHandBookRefine, 'id');
}
