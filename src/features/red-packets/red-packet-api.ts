import { GameRoute } from '#messages/game-route';
import { requestOnce, requestTo } from '#startup/game-api';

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
  /** Takes a share. */
  redpacketGet = requestOnce(GameRoute.area_areaHandler_redpacketGet, 'id');
}
