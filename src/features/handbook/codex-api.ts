import { GameRoute } from '#messages/game-route';
import { type Callback, gameApi, type Result } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    codexApi: CodexApi;
  }
}

type Refined = Callback<'connector.handbookHandler.onHandBookRefine'>;

/** Requests of the handbooks. */
export class CodexApi {
  getCodexData(callback?: (result: Result<{ errorCode?: number }>) => void) {
    return gameApi.request(GameRoute.connector_handbookHandler_onHandBookRecord, {}, callback);
  }

  /** Activates an entry, or raises it by a level. */
  upCodex(id: number, callback?: Refined) {
    return gameApi.request(GameRoute.connector_handbookHandler_onHandBookRefine, { id }, callback);
  }
}
