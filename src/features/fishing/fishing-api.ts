import { GameRoute } from '#messages/game-route';
import { requestOnce, requestTo } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    fishingApi: FishingApi;
  }
}

/** Requests about fishing: the pond belongs to all servers, what the player has to his own. */
export class FishingApi {
  reqGetFishingData = requestTo(GameRoute.connector_playerHandler_getFishingData);
  /** `dayAutoFishingTime` is the server second at which a video's grant ends. */
  reqSaveFishingCustomData = requestTo(
    GameRoute.connector_playerHandler_saveFishingCustomData,
    'adSave',
    'dayAutoFishingTime',
  );
  reqAddFishPlusTime = requestTo(GameRoute.connector_playerHandler_addFishPlusTime);
  /** With 1 the ticket waits for the next start, with 0 it prolongs the time that runs. */
  reqAddFishingTime = requestTo(GameRoute.connector_playerHandler_addFishingTime, 'preUsed');
  reqBuyFishingItem = requestOnce(GameRoute.connector_playerHandler_buyFishingItem, 'count');
  reqGetFishPackage = requestTo(GameRoute.connector_playerHandler_getFishPackage);
  reqGetFishCollection = requestTo(GameRoute.connector_playerHandler_getFishCollection);
  reqSellFishList = requestTo(GameRoute.connector_playerHandler_sellFishList, 'fishInfoList');
  reqActiveFishCollection = requestOnce(GameRoute.connector_playerHandler_activeFishCollection, 'fishType');
  reqGetTeamFishing = requestTo(GameRoute.cross_crossFishingHandler_getTeamFishing);
  /** `guide` is 1 for who is shown around. */
  reqStarTeamFishing = requestTo(GameRoute.cross_crossFishingHandler_startTeamFishing, 'guide');
  reqStarPlayerFishing = requestTo(GameRoute.cross_crossFishingHandler_startPlayerFishing);
  reqPullPlayerFishing = requestTo(GameRoute.cross_crossFishingHandler_pullPlayerFishing, 'pullValue');
  reqGetRoomEventList = requestTo(GameRoute.cross_crossFishingHandler_getRoomEventList);
  reqReadRoomEvent = requestTo(GameRoute.cross_crossFishingHandler_readRoomEvent, 'id');
  reqExchangeRoomEvent = requestTo(GameRoute.cross_crossFishingHandler_exchangeRoomEvent, 'id', 'fishInfo');
  /** `type` 1 ranks by weight, 2 by number. Places count from 1. */
  reqOnRankGet = requestTo(GameRoute.cross_crossFishingHandler_onRankGet, 'type', 'startPos', 'endPos');
}
