/*
 * Adds the request for a promotion to gameApi as tittleApi and names the type of its reply for the
 * page.
 */
import { GameRoute } from '#messages/game-route';
import type { ReplyOf } from '#messages/routes';
import { requestOnce } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    tittleApi: TittleApi;
  }
}

export type PromotionReply = ReplyOf<'connector.playerHandler.titleUpgrade'>;

export class TittleApi {
  onTitleUpgrade = requestOnce(GameRoute.connector_playerHandler_titleUpgrade);
}
