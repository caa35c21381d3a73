import { GameRoute } from '#messages/game-route';
import { gameApi, MsgCode, type ResultOf } from '#startup/game-api';
import { playerData } from '#state/player-data';

declare module '#startup/game-api' {
  interface GameApi {
    redPackApi: RedPacketApi;
  }
}

export class RedPacketApi {
  redpacketList(callback: (result: ResultOf<'area.areaHandler.redpacketList'>) => void): void {
    gameApi.request(GameRoute.area_areaHandler_redpacketList, {}, callback);
  }

  /** Only looks into it. */
  redpacketRead(id: number, callback: (result: ResultOf<'area.areaHandler.redpacketRead'>) => void): void {
    gameApi.request(GameRoute.area_areaHandler_redpacketRead, { id }, callback);
  }

  /** Hands out one of the player's own packets in so many shares. */
  redpacketSend(
    id: number,
    total: number,
    callback: (result: ResultOf<'area.areaHandler.redpacketSend'>) => void,
  ): void {
    gameApi.request(GameRoute.area_areaHandler_redpacketSend, { id, total }, callback);
  }

  /** Takes a share. It lies in the bag before the callback runs. */
  redpacketGet(id: number, callback: (result: ResultOf<'area.areaHandler.redpacketGet'>) => void): void {
    gameApi.request(GameRoute.area_areaHandler_redpacketGet, { id }, result => {
      if (result.code === MsgCode.OK) void playerData.bag.resultData(result.data.rewards);
      callback(result);
    });
  }
}
