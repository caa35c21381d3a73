import { GameRoute } from '#messages/game-route';
import type { ReplyOf } from '#messages/routes';
import { gameApi, type Result } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    haloApi: HaloApi;
  }
}

/** `id` is the halo shown from then on. */
type Worn = (result: Result<ReplyOf<'connector.mountHandler.onMountWear'>>) => void;

/** What other features ask of halos. */
export class HaloApi {
  requestPutOn(id: number, done: Worn): void {
    gameApi.request(GameRoute.connector_mountHandler_onMountWear, { id }, done);
  }

  requestTakeOff(done: Worn): void {
    gameApi.request(GameRoute.connector_mountHandler_onMountDisboard, {}, done);
  }
}
