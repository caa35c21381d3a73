import { GameRoute } from '#messages/game-route';
import { type Callback, gameApi } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    careerApi: CareerApi;
  }
}

/** Requests about careers and stamps. */
export class CareerApi {
  requestZhuanZhi(callback?: Callback<'connector.roleHandler.onCareerAdvanceRecord'>) {
    return gameApi.request(GameRoute.connector_roleHandler_onCareerAdvanceRecord, {}, callback);
  }

  resetCareer(callback?: Callback<'connector.roleHandler.onCareerReset'>) {
    return gameApi.request(GameRoute.connector_roleHandler_onCareerReset, {}, callback);
  }

  requestEvolve(iCareer: number, callback?: Callback<'connector.roleHandler.onCareerAdvance'>) {
    return gameApi.request(GameRoute.connector_roleHandler_onCareerAdvance, { iCareer }, callback);
  }

  requestAwakenData(callback?: Callback<'connector.roleHandler.onAwakenInfo'>) {
    return gameApi.request(GameRoute.connector_roleHandler_onAwakenInfo, {}, callback);
  }

  /** The server picks the stamp. */
  requestUnlockStamp(callback?: Callback<'connector.roleHandler.onUnlockStamp'>) {
    return gameApi.request(GameRoute.connector_roleHandler_onUnlockStamp, {}, callback);
  }

  requestRoleAwaken(callback?: Callback<'connector.roleHandler.onRoleAwaken'>) {
    return gameApi.request(GameRoute.connector_roleHandler_onRoleAwaken, {}, callback);
  }

  /** By so many levels. */
  requestAwakenUpgrade(
    iStampId: number,
    iLv: number,
    callback?: Callback<'connector.roleHandler.onAwakenUpgrade'>,
  ) {
    return gameApi.request(GameRoute.connector_roleHandler_onAwakenUpgrade, { iStampId, iLv }, callback);
  }

  requestTransferItem(
    itemId: number,
    amount: number,
    callback?: Callback<'connector.playerHandler.tranferItem'>,
  ) {
    return gameApi.request(GameRoute.connector_playerHandler_tranferItem, { itemId, amount }, callback);
  }
}
