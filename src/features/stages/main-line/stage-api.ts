import { GameRoute } from '#messages/game-route';
import type { ReplyOf, RouteName } from '#messages/routes';
import { gameApi, MsgCode, type Result } from '#startup/game-api';
import { playerData } from '#state/player-data';

declare module '#startup/game-api' {
  interface GameApi {
    stageApi: StageApi;
  }
}

type Callback<R extends RouteName> = (result: Result<ReplyOf<R>>) => void;

/** 1 while the server is to sell what the player does not want. */
export const autoSell = (): number => (playerData.role.getAutoData().autoType ? 1 : 0);

/** Requests around the idle income of the main line. */
export class StageApi {
  enter(callback: Callback<'connector.stageHandler.enter'>): void {
    gameApi.request(GameRoute.connector_stageHandler_enter, {}, callback);
  }

  enterBoss(callback: Callback<'connector.stageHandler.enterBoss'>): void {
    gameApi.request(GameRoute.connector_stageHandler_enterBoss, {}, callback);
  }

  /** What has dropped is stored before the callback runs. */
  killMonster(monsterId: number, callback: Callback<'connector.stageHandler.fightEnd'>): void {
    const body = { monsterId, autoSell: autoSell() };
    gameApi.request(GameRoute.connector_stageHandler_fightEnd, body, result => {
      const drops = result.code === MsgCode.OK ? result.data.dropItems : undefined;
      if (drops) void playerData.bag.resultData(drops);
      callback(result);
    });
  }

  requestReward(callback: Callback<'connector.stageHandler.checkGuajiReward'>): void {
    gameApi.request(GameRoute.connector_stageHandler_checkGuajiReward, {}, callback);
  }

  receiveReward(iType: number, callback: Callback<'connector.stageHandler.getGuajiReward'>): void {
    gameApi.request(GameRoute.connector_stageHandler_getGuajiReward, { iType }, callback);
  }

  requestOfflineReward(callback: Callback<'connector.stageHandler.getOfflineReward'>): void {
    gameApi.request(GameRoute.connector_stageHandler_getOfflineReward, {}, callback);
  }

  getAdReward(callback: Callback<'connector.stageHandler.getAdReward'>): void {
    gameApi.request(GameRoute.connector_stageHandler_getAdReward, {}, callback);
  }
}
