import { GameRoute } from '#messages/game-route';
import { type Callback, gameApi } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    talantApi: TalentApi;
  }
}

/** Requests about talents. */
export class TalentApi {
  getTalant(callback?: Callback<'connector.roleHandler.onTalentInfo'>) {
    return gameApi.request(GameRoute.connector_roleHandler_onTalentInfo, {}, callback);
  }

  addTanlant(
    iTalentType: number,
    iTalentPos: number,
    callback?: Callback<'connector.roleHandler.onTalantAllot'>,
  ) {
    return gameApi.request(
      GameRoute.connector_roleHandler_onTalantAllot,
      { iTalentType, iTalentPos },
      callback,
    );
  }

  resetTalant(callback?: Callback<'connector.roleHandler.onTalantReset'>) {
    return gameApi.request(GameRoute.connector_roleHandler_onTalantReset, {}, callback);
  }
}
