import { GameRoute } from '#messages/game-route';
import type { ReplyOf } from '#messages/routes';
import { gameApi, type Result } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    tittleApi: TittleApi;
  }
}

export type PromotionReply = ReplyOf<'connector.playerHandler.titleUpgrade'>;

export class TittleApi {
  onTitleUpgrade(callback?: (result: Result<PromotionReply>) => void) {
    return gameApi.request(GameRoute.connector_playerHandler_titleUpgrade, {}, callback);
  }
}
