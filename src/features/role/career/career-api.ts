/*
 * Builds the functions that send career, stamp and awakening requests, each bound to one server
 * route, and adds them to the GameApi type. The names after a route label the arguments in call
 * order: requestAwakenUpgrade(3, 2) passes 3 as iStampId and 2 as iLv, the number of levels to
 * add.
 */
import { GameRoute } from '#messages/game-route';
import { requestOnce, requestTo } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    careerApi: CareerApi;
  }
}

/** Requests about careers and stamps. */
export class CareerApi {
  requestZhuanZhi = requestTo(GameRoute.connector_roleHandler_onCareerAdvanceRecord);
  resetCareer = requestOnce(GameRoute.connector_roleHandler_onCareerReset);
  requestEvolve = requestOnce(GameRoute.connector_roleHandler_onCareerAdvance, 'iCareer');
  requestAwakenData = requestTo(GameRoute.connector_roleHandler_onAwakenInfo);
  /** The server picks the stamp. */
  requestUnlockStamp = requestOnce(GameRoute.connector_roleHandler_onUnlockStamp);
  requestRoleAwaken = requestOnce(GameRoute.connector_roleHandler_onRoleAwaken);
  /** By so many levels. */
  requestAwakenUpgrade = requestOnce(GameRoute.connector_roleHandler_onAwakenUpgrade, 'iStampId', 'iLv');
  requestTransferItem = requestOnce(GameRoute.connector_playerHandler_tranferItem, 'itemId', 'amount');
}
