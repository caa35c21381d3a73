import { GameRoute } from '#messages/game-route';
import type { ReplyOf } from '#messages/routes';
import { type Body, gameApi, type Result } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    homePrayApi: HomePrayApi;
  }
}

type Route =
  (typeof GameRoute)[`connector_homePrayHandler_${'onSchemeInfo' | 'onPray' | 'onUnlockItem' | 'onChangeItemStatus' | 'onPraySchemeName' | 'onUseScheme'}`];
type Callback<R extends Route> = (result: Result<ReplyOf<R>>) => void;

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
  onSchemeInfo(done: Callback<typeof INFO>): void {
    gameApi.request(INFO, {}, done);
  }

  onPray(id: number, done: Callback<typeof PRAY>): void {
    gameApi.request(PRAY, { id }, done);
  }

  onUnlockStatus(body: Body<typeof UNLOCK>, done: Callback<typeof UNLOCK>): void {
    gameApi.request(UNLOCK, body, done);
  }

  onChangeItemStatus(body: Body<typeof STATUS>, done: Callback<typeof STATUS>): void {
    gameApi.request(STATUS, body, done);
  }

  onPraySchemeName(body: Body<typeof NAME>, done: Callback<typeof NAME>): void {
    gameApi.request(NAME, body, done);
  }

  onUseScheme(id: number, done: Callback<typeof USE>): void {
    gameApi.request(USE, { id }, done);
  }
}
