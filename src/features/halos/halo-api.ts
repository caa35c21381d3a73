import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    haloApi: HaloApi;
  }
}

/** Requests about halos. All give the reply, or nothing when the server refuses or does not answer. */
export class HaloApi {
  requestHaloInfo() {
    return gameApi.ask(GameRoute.connector_mountHandler_onMountInfo, {});
  }

  /** `id` is the halo shown from then on, as it is for taking off. */
  requestPutOn(id: number) {
    return gameApi.ask(GameRoute.connector_mountHandler_onMountWear, { id });
  }

  requestTakeOff() {
    return gameApi.ask(GameRoute.connector_mountHandler_onMountDisboard, {});
  }

  requestUpgradeOne() {
    return gameApi.ask(GameRoute.connector_mountHandler_onUpgradeOne, {});
  }

  requestUpgradeAll() {
    return gameApi.ask(GameRoute.connector_mountHandler_onUpgradeAll, {});
  }

  requestRefine() {
    return gameApi.ask(GameRoute.connector_mountHandler_onMountRefine, {});
  }

  requestRefineAll() {
    return gameApi.ask(GameRoute.connector_mountHandler_onMountRefineAll, {});
  }

  /** `num` is how many items are spent on the halo. */
  requestHaloEnhance(id: number, num: number) {
    return gameApi.ask(GameRoute.connector_mountHandler_onMountEnhancement, { id, num });
  }

  requestAdvanceUnlock(id: number) {
    return gameApi.ask(GameRoute.connector_mountHandler_onMountUnlock, { id });
  }

  requestUpgradeAdvance(id: number) {
    return gameApi.ask(GameRoute.connector_mountHandler_onUpgradeAdvMount, { id });
  }

  requestSetSkill(id: number) {
    return gameApi.ask(GameRoute.connector_mountHandler_onSetMountSkill, { id });
  }
}
