import { GameRoute } from '#messages/game-route';
import { type Body, type Callback, gameApi } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    homePrayApi: HomePrayApi;
  }
}

const {
  connector_homePrayHandler_onSchemeInfo: INFO,
  connector_homePrayHandler_onPray: PRAY,
  connector_homePrayHandler_onUnlockItem: UNLOCK,
  connector_homePrayHandler_onChangeItemStatus: STATUS,
  connector_homePrayHandler_onPraySchemeName: NAME,
  connector_homePrayHandler_onUseScheme: USE,
} = GameRoute;

/** Requests of the first statue, whose prayers had named schemes. */
export class HomePrayApi {
  onSchemeInfo(done?: Callback<typeof INFO>) {
    return gameApi.request(INFO, {}, done);
  }

  onPray(id: number, done?: Callback<typeof PRAY>) {
    return gameApi.request(PRAY, { id }, done);
  }

  onUnlockStatus(body: Body<typeof UNLOCK>, done?: Callback<typeof UNLOCK>) {
    return gameApi.request(UNLOCK, body, done);
  }

  onChangeItemStatus(body: Body<typeof STATUS>, done?: Callback<typeof STATUS>) {
    return gameApi.request(STATUS, body, done);
  }

  onPraySchemeName(body: Body<typeof NAME>, done?: Callback<typeof NAME>) {
    return gameApi.request(NAME, body, done);
  }

  onUseScheme(id: number, done?: Callback<typeof USE>) {
    return gameApi.request(USE, { id }, done);
  }
}
