import { GameRoute } from '#messages/game-route';
import { askFor, askOnce } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    haloApi: HaloApi;
  }
}

/** Requests about halos. All give the reply, or nothing when the server refuses or does not answer. */
export class HaloApi {
  requestHaloInfo = askFor(GameRoute.connector_mountHandler_onMountInfo);
  /** `id` is the halo shown from then on, as it is for taking off. */
  requestPutOn = askFor(GameRoute.connector_mountHandler_onMountWear, 'id');
  requestTakeOff = askFor(GameRoute.connector_mountHandler_onMountDisboard);
  requestUpgradeOne = askOnce(GameRoute.connector_mountHandler_onUpgradeOne);
  requestUpgradeAll = askOnce(GameRoute.connector_mountHandler_onUpgradeAll);
  requestRefine = askOnce(GameRoute.connector_mountHandler_onMountRefine);
  requestRefineAll = askOnce(GameRoute.connector_mountHandler_onMountRefineAll);
  /** `num` is how many items are spent on the halo. */
  requestHaloEnhance = askOnce(GameRoute.connector_mountHandler_onMountEnhancement, 'id', 'num');
  requestAdvanceUnlock = askOnce(GameRoute.connector_mountHandler_onMountUnlock, 'id');
  requestUpgradeAdvance = askOnce(GameRoute.connector_mountHandler_onUpgradeAdvMount, 'id');
  requestSetSkill = askFor(GameRoute.connector_mountHandler_onSetMountSkill, 'id');
}
