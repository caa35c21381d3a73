import { GameRoute } from '#messages/game-route';
import type { ReplyOf } from '#messages/routes';
import { CCError, CCLog } from '#startup/cc-log';
import { type Callback, gameApi, MsgCode } from '#startup/game-api';
import { DRD } from '../drd';
import { type OpenedView, ports } from '../ports';
import type { CrossSystemType } from '../public-def/cross-server';

declare module '#startup/game-api' {
  interface GameApi {
    setApi: SetApi;
  }
}

interface DetailView extends OpenedView {
  cutBattle: boolean;
  initView(data: ReplyOf<'area.areaHandler.getPlayerDetailShow'>): void;
}

/** The player's own profile, what others show of theirs, and duels against them. */
export class SetApi {
  modifyPlayerName(sName: string, callback?: Callback<'connector.playerHandler.modifyName'>) {
    return gameApi.request(GameRoute.connector_playerHandler_modifyName, { sName }, callback);
  }

  modifyPlayerSex(sex: number, callback?: Callback<'connector.playerHandler.modifySex'>) {
    return gameApi.request(GameRoute.connector_playerHandler_modifySex, { sex }, callback);
  }

  modifyPlayerHead(head: string, callback?: Callback<'connector.playerHandler.modifyHead'>) {
    return gameApi.request(GameRoute.connector_playerHandler_modifyHead, { head }, callback);
  }

  getPlayerInfo(
    targetId: number,
    serverId: number | undefined,
    callback?: Callback<'area.areaHandler.getPlayerDetailShow'>,
  ) {
    const body = { targetId, serverId: serverId ?? 0 };
    return gameApi.request(GameRoute.area_areaHandler_getPlayerDetailShow, body, callback);
  }

  playerDuelchallenge(
    targetId: number,
    serverId: number,
    callback?: Callback<'area.arenaHandler.detailFight'>,
  ) {
    return gameApi.request(GameRoute.area_arenaHandler_detailFight, { targetId, serverId }, callback);
  }

  playerDuelFightSave(winSide: number, callback?: Callback<'area.arenaHandler.detailFightSave'>) {
    return gameApi.request(GameRoute.area_arenaHandler_detailFightSave, { winSide }, callback);
  }

  playerDuelFightRead(
    targetId: number,
    dtMill: number,
    callback?: Callback<'area.arenaHandler.detailFightRead'>,
  ) {
    return gameApi.request(GameRoute.area_arenaHandler_detailFightRead, { targetId, dtMill }, callback);
  }

  playerSetOutOption(type: number, value: number, callback?: Callback<'area.areaHandler.setOutOption'>) {
    return gameApi.request(GameRoute.area_areaHandler_setOutOption, { type, value }, callback);
  }

  getAreaInfo(playerId: number, callback?: Callback<'area.areaHandler.enterArea'>) {
    return gameApi.request(GameRoute.area_areaHandler_enterArea, { playerId }, callback);
  }

  getCrossJoinServers(type: CrossSystemType, callback?: Callback<'cross.crossHandler.getJoinServers'>) {
    return gameApi.request(GameRoute.cross_crossHandler_getJoinServers, { type }, callback);
  }

  /** Opens the details of another player; `cutBattle` forbids duels from there. */
  getPlayerDetailInfo(targetId: number | undefined, serverId?: number, cutBattle = false): void {
    if (!targetId || targetId < 0) return;
    ports.viewManage.startShortLoad();
    this.getPlayerInfo(targetId, serverId, result => {
      ports.viewManage.endShortLoad();
      if (result.code !== MsgCode.OK) {
        CCError('获取玩家信息失败:', result.msg);
        return;
      }
      CCLog('玩家信息 : %o', result);
      ports.viewManage.shortLoad(DRD.viewObject.playerDetailInfo, (view: DetailView) => {
        // One after the other: the way back is not past everybody who was looked at.
        ports.viewManage.getViewByName('PlayerDetailInfo')?.close();
        view.cutBattle = cutBattle;
        view.show();
        view.initView(result.data);
      });
    });
  }
}
