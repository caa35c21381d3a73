/*
 * Sends the requests of the older statue to homePrayHandler, partly through ready-made senders and
 * partly through methods that pass a typed body and an optional callback on to gameApi.request.
 * The declaration merges homePrayApi into GameApi, so callers reach it there with its types.
 */
import { GameRoute } from '#messages/game-route';
import { type Body, type Callback, gameApi, requestOnce, requestTo } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    homePrayApi: HomePrayApi;
  }
}

/** Requests of the first statue, whose prayers had named schemes. */
export class HomePrayApi {
  onSchemeInfo = requestTo(GameRoute.connector_homePrayHandler_onSchemeInfo);
  onPray = requestOnce(GameRoute.connector_homePrayHandler_onPray, 'id');

  /**
   * Goes to the route onUnlockItem, in spite of its own name; body and callback take their types
   * from that route.
   */
  onUnlockStatus(
    body: Body<'connector.homePrayHandler.onUnlockItem'>,
    done?: Callback<'connector.homePrayHandler.onUnlockItem'>,
  ) {
    return gameApi.request(GameRoute.connector_homePrayHandler_onUnlockItem, body, done);
  }

  onChangeItemStatus(
    body: Body<'connector.homePrayHandler.onChangeItemStatus'>,
    done?: Callback<'connector.homePrayHandler.onChangeItemStatus'>,
  ) {
    return gameApi.request(GameRoute.connector_homePrayHandler_onChangeItemStatus, body, done);
  }

  onPraySchemeName(
    body: Body<'connector.homePrayHandler.onPraySchemeName'>,
    done?: Callback<'connector.homePrayHandler.onPraySchemeName'>,
  ) {
    return gameApi.request(GameRoute.connector_homePrayHandler_onPraySchemeName, body, done);
  }

  onUseScheme = requestTo(GameRoute.connector_homePrayHandler_onUseScheme, 'id');
}
