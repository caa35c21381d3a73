import { GameRoute } from '#messages/game-route';
import { type Callback, gameApi, MsgCode } from '#startup/game-api';
import { playerData } from '#state/player-data';

declare module '#startup/game-api' {
  interface GameApi {
    stageApi: StageApi;
  }
}

/** 1 while the server is to sell what the player does not want. */
export const autoSell = (): number => (playerData.role.getAutoData().autoType ? 1 : 0);

/** Requests around the idle income of the main line. */
export class StageApi {
  enter(callback?: Callback<'connector.stageHandler.enter'>) {
    return gameApi.request(GameRoute.connector_stageHandler_enter, {}, callback);
  }

  enterBoss(callback?: Callback<'connector.stageHandler.enterBoss'>) {
    return gameApi.request(GameRoute.connector_stageHandler_enterBoss, {}, callback);
  }

  /** What has dropped is stored before the callback runs. */
  killMonster(monsterId: number, callback?: Callback<'connector.stageHandler.fightEnd'>) {
    const body = { monsterId, autoSell: autoSell() };
    return gameApi.request(GameRoute.connector_stageHandler_fightEnd, body, result => {
      const drops = result.code === MsgCode.OK ? result.data.dropItems : undefined;
      if (drops) void playerData.bag.resultData(drops);
      callback?.(result);
    });
  }

  requestReward(callback?: Callback<'connector.stageHandler.checkGuajiReward'>) {
    return gameApi.request(GameRoute.connector_stageHandler_checkGuajiReward, {}, callback);
  }

  receiveReward(iType: number, callback?: Callback<'connector.stageHandler.getGuajiReward'>) {
    return gameApi.request(GameRoute.connector_stageHandler_getGuajiReward, { iType }, callback);
  }

  requestOfflineReward(callback?: Callback<'connector.stageHandler.getOfflineReward'>) {
    return gameApi.request(GameRoute.connector_stageHandler_getOfflineReward, {}, callback);
  }

  getAdReward(callback?: Callback<'connector.stageHandler.getAdReward'>) {
    return gameApi.request(GameRoute.connector_stageHandler_getAdReward, {}, callback);
  }
}
