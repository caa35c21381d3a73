import { GameRoute } from '#messages/game-route';
import { requestTo } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    careerApi: CareerApi;
  }
}

/** Requests about careers and stamps. */
export class CareerApi {
  requestZhuanZhi = requestTo(GameRoute.connector_roleHandler_onCareerAdvanceRecord);
  resetCareer = requestTo(GameRoute.connector_roleHandler_onCareerReset);
  requestEvolve = requestTo(GameRoute.connector_roleHandler_onCareerAdvance, 'iCareer');
  requestAwakenData = requestTo(GameRoute.connector_roleHandler_onAwakenInfo);
  /** The server picks the stamp. */
  requestUnlockStamp = requestTo(GameRoute.connector_roleHandler_onUnlockStamp);
  requestRoleAwaken = requestTo(GameRoute.connector_roleHandler_onRoleAwaken);
  /** By so many levels. */
  requestAwakenUpgrade = requestTo(GameRoute.connector_roleHandler_onAwakenUpgrade, 'iStampId', 'iLv');
  requestTransferItem = requestTo(GameRoute.connector_playerHandler_tranferItem, 'itemId', 'amount');
}
