/*
 * Sends the requests about profiles and duels. Most members bind a route to the names of its body
 * fields; `getPlayerDetailInfo` alone goes on to the screen, from the request through the reply to
 * the loaded view.
 */
import { GameRoute } from '#messages/game-route';
import type { ReplyOf } from '#messages/routes';
import { CCError, CCLog } from '#startup/cc-log';
import { type Callback, gameApi, MsgCode, requestOnce, requestTo } from '#startup/game-api';
import { DRD } from '../drd';
import { type OpenedView, ports } from '../ports';

/**
 * Adds only the type; creating the instance and assigning it to `gameApi` is a separate step.
 */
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
  modifyPlayerName = requestOnce(GameRoute.connector_playerHandler_modifyName, 'sName');
  modifyPlayerSex = requestOnce(GameRoute.connector_playerHandler_modifySex, 'sex');
  modifyPlayerHead = requestTo(GameRoute.connector_playerHandler_modifyHead, 'head');

  getPlayerInfo(
    targetId: number,
    serverId: number | undefined,
    callback?: Callback<'area.areaHandler.getPlayerDetailShow'>,
  ) {
    // A missing server id goes out as 0, whereas `playerDuelchallenge` passes it on as given.
    const body = { targetId, serverId: serverId ?? 0 };
    return gameApi.request(GameRoute.area_areaHandler_getPlayerDetailShow, body, callback);
  }

  playerDuelchallenge(
    targetId: number,
    serverId: number | undefined,
    callback?: Callback<'area.arenaHandler.detailFight'>,
  ) {
    return gameApi.request(GameRoute.area_arenaHandler_detailFight, { targetId, serverId }, callback);
  }

  playerDuelFightSave = requestTo(GameRoute.area_arenaHandler_detailFightSave, 'winSide');
  playerDuelFightRead = requestTo(GameRoute.area_arenaHandler_detailFightRead, 'targetId', 'dtMill');
  playerSetOutOption = requestTo(GameRoute.area_areaHandler_setOutOption, 'type', 'value');
  getAreaInfo = requestTo(GameRoute.area_areaHandler_enterArea, 'playerId');
  getCrossJoinServers = requestTo(GameRoute.cross_crossHandler_getJoinServers, 'type');

  /** Opens the details of another player; `cutBattle` forbids duels from there. */
  getPlayerDetailInfo(targetId: number | undefined, serverId?: number, cutBattle = false): void {
    // Leaves before the loading sign starts, since no reply would come to end it.
    if (!targetId || targetId < 0) return;
    ports.viewManage.startShortLoad();
    this.getPlayerInfo(targetId, serverId, result => {
      // Ends the loading sign before the code is checked, so a refused request doesn't leave it on
      // screen.
      ports.viewManage.endShortLoad();
      if (result.code !== MsgCode.OK) {
        CCError('获取玩家信息失败:', result.msg);
        return;
      }
      CCLog('玩家信息 : %o', result);
      // The previous details close only once the new view is loaded. After a failed request or
      // load they stay open.
      ports.viewManage.shortLoad(DRD.viewObject.playerDetailInfo, (view: DetailView) => {
        // In place of the last one: the way back doesn't lead past all players who were looked at.
        ports.viewManage.getViewByName('PlayerDetailInfo')?.close();
        // Set before `show` and `initView`, so both can already rely on it.
        view.cutBattle = cutBattle;
        view.show();
        view.initView(result.data);
      });
    });
  }
}
