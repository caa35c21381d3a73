import { GameRoute } from '#messages/game-route';
import { askFor } from '#startup/game-api';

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
  requestUpgradeOne = askFor(GameRoute.connector_mountHandler_onUpgradeOne);
  requestUpgradeAll = askFor(GameRoute.connector_mountHandler_onUpgradeAll);
  requestRefine = askFor(GameRoute.connector_mountHandler_onMountRefine);
  requestRefineAll = askFor(GameRoute.connector_mountHandler_onMountRefineAll);
  /** `num` is how many items are spent on the halo. */
  requestHaloEnhance = askFor(GameRoute.connector_mountHandler_onMountEnhancement, 'id', 'num');
  requestAdvanceUnlock = askFor(GameRoute.connector_mountHandler_onMountUnlock, 'id');
  requestUpgradeAdvance = askFor(GameRoute.connector_mountHandler_onUpgradeAdvMount, 'id');
  requestSetSkill = askFor(GameRoute.connector_mountHandler_onSetMountSkill, 'id');
}
