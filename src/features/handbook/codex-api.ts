import { GameRoute } from '#messages/game-route';
import type { ReplyOf } from '#messages/routes';
import { gameApi, type Result } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    codexApi: CodexApi;
  }
}

type Refined = (result: Result<ReplyOf<'connector.handbookHandler.onHandBookRefine'>>) => void;

/** Requests of the handbooks. */
export class CodexApi {
  getCodexData(callback: (result: Result<{ errorCode?: number }>) => void): void {
    gameApi.request(GameRoute.connector_handbookHandler_onHandBookRecord, {}, callback);
  }

  /** Activates an entry, or raises it by a level. */
  upCodex(id: number, callback: Refined): void {
    gameApi.request(GameRoute.connector_handbookHandler_onHandBookRefine, { id }, callback);
  }
}
