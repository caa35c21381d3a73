import { GameRoute } from '#messages/game-route';
import { type Callback, gameApi, MsgCode, requestOnce, requestTo } from '#startup/game-api';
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
  enter = requestTo(GameRoute.connector_stageHandler_enter);
  enterBoss = requestTo(GameRoute.connector_stageHandler_enterBoss);

  /** What has dropped is stored before the callback runs. */
  killMonster(monsterId: number, callback?: Callback<'connector.stageHandler.fightEnd'>) {
    const body = { monsterId, autoSell: autoSell() };
    return gameApi.request(GameRoute.connector_stageHandler_fightEnd, body, result => {
      const drops = result.code === MsgCode.OK ? result.data.dropItems : undefined;
      if (drops) void playerData.bag.resultData(drops);
      callback?.(result);
    });
  }

  requestReward = requestTo(GameRoute.connector_stageHandler_checkGuajiReward);
  receiveReward = requestOnce(GameRoute.connector_stageHandler_getGuajiReward, 'iType');
  requestOfflineReward = requestOnce(GameRoute.connector_stageHandler_getOfflineReward);
  getAdReward = requestOnce(GameRoute.connector_stageHandler_getAdReward);
}
