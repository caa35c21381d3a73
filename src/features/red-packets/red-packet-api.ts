import { GameRoute } from '#messages/game-route';
import { type Callback, gameApi, MsgCode, requestTo } from '#startup/game-api';
import { playerData } from '#state/player-data';

declare module '#startup/game-api' {
  interface GameApi {
    redPackApi: RedPacketApi;
  }
}

export class RedPacketApi {
  redpacketList = requestTo(GameRoute.area_areaHandler_redpacketList);
  /** Only looks into it. */
  redpacketRead = requestTo(GameRoute.area_areaHandler_redpacketRead, 'id');
  /** Hands out one of the player's own packets in so many shares. */
  redpacketSend = requestTo(GameRoute.area_areaHandler_redpacketSend, 'id', 'total');

  /** Takes a share. It lies in the bag before the callback runs. */
  redpacketGet(id: number, callback?: Callback<'area.areaHandler.redpacketGet'>) {
    return gameApi.request(GameRoute.area_areaHandler_redpacketGet, { id }, result => {
      if (result.code === MsgCode.OK) void playerData.bag.resultData(result.data.rewards);
      callback?.(result);
    });
  }
}
