import { GameRoute } from '#messages/game-route';
import type { FishInfo } from '#messages/records/fish';
import { type Callback, gameApi } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    fishingApi: FishingApi;
  }
}

/** Requests about fishing: the pond belongs to all servers, what the player has to his own. */
export class FishingApi {
  reqGetFishingData(callback?: Callback<'connector.playerHandler.getFishingData'>) {
    return gameApi.request(GameRoute.connector_playerHandler_getFishingData, {}, callback);
  }

  /** `dayAutoFishingTime` is the server second at which a video's grant ends. */
  reqSaveFishingCustomData(
    adSave: number,
    dayAutoFishingTime: number,
    callback?: Callback<'connector.playerHandler.saveFishingCustomData'>,
  ) {
    const body = { adSave, dayAutoFishingTime };
    return gameApi.request(GameRoute.connector_playerHandler_saveFishingCustomData, body, callback);
  }

  reqAddFishPlusTime(callback?: Callback<'connector.playerHandler.addFishPlusTime'>) {
    return gameApi.request(GameRoute.connector_playerHandler_addFishPlusTime, {}, callback);
  }

  /** With 1 the ticket waits for the next start, with 0 it prolongs the time that runs. */
  reqAddFishingTime(preUsed: number, callback?: Callback<'connector.playerHandler.addFishingTime'>) {
    return gameApi.request(GameRoute.connector_playerHandler_addFishingTime, { preUsed }, callback);
  }

  reqBuyFishingItem(count: number, callback?: Callback<'connector.playerHandler.buyFishingItem'>) {
    return gameApi.request(GameRoute.connector_playerHandler_buyFishingItem, { count }, callback);
  }

  reqGetFishPackage(callback?: Callback<'connector.playerHandler.getFishPackage'>) {
    return gameApi.request(GameRoute.connector_playerHandler_getFishPackage, {}, callback);
  }

  reqGetFishCollection(callback?: Callback<'connector.playerHandler.getFishCollection'>) {
    return gameApi.request(GameRoute.connector_playerHandler_getFishCollection, {}, callback);
  }

  reqSellFishList(fishInfoList: FishInfo[], callback?: Callback<'connector.playerHandler.sellFishList'>) {
    return gameApi.request(GameRoute.connector_playerHandler_sellFishList, { fishInfoList }, callback);
  }

  reqActiveFishCollection(
    fishType: number,
    callback?: Callback<'connector.playerHandler.activeFishCollection'>,
  ) {
    return gameApi.request(GameRoute.connector_playerHandler_activeFishCollection, { fishType }, callback);
  }

  reqGetTeamFishing(callback?: Callback<'cross.crossFishingHandler.getTeamFishing'>) {
    return gameApi.request(GameRoute.cross_crossFishingHandler_getTeamFishing, {}, callback);
  }

  /** `guide` is 1 for who is shown around. */
  reqStarTeamFishing(guide: number, callback?: Callback<'cross.crossFishingHandler.startTeamFishing'>) {
    return gameApi.request(GameRoute.cross_crossFishingHandler_startTeamFishing, { guide }, callback);
  }

  reqStarPlayerFishing(callback?: Callback<'cross.crossFishingHandler.startPlayerFishing'>) {
    return gameApi.request(GameRoute.cross_crossFishingHandler_startPlayerFishing, {}, callback);
  }

  reqPullPlayerFishing(
    pullValue: number,
    callback?: Callback<'cross.crossFishingHandler.pullPlayerFishing'>,
  ) {
    return gameApi.request(GameRoute.cross_crossFishingHandler_pullPlayerFishing, { pullValue }, callback);
  }

  reqGetRoomEventList(callback?: Callback<'cross.crossFishingHandler.getRoomEventList'>) {
    return gameApi.request(GameRoute.cross_crossFishingHandler_getRoomEventList, {}, callback);
  }

  reqReadRoomEvent(id: number, callback?: Callback<'cross.crossFishingHandler.readRoomEvent'>) {
    return gameApi.request(GameRoute.cross_crossFishingHandler_readRoomEvent, { id }, callback);
  }

  reqExchangeRoomEvent(
    id: number,
    fishInfo: FishInfo,
    callback?: Callback<'cross.crossFishingHandler.exchangeRoomEvent'>,
  ) {
    return gameApi.request(GameRoute.cross_crossFishingHandler_exchangeRoomEvent, { id, fishInfo }, callback);
  }

  /** `type` 1 ranks by weight, 2 by number. Places count from 1. */
  reqOnRankGet(
    type: number,
    startPos: number,
    endPos: number,
    callback?: Callback<'cross.crossFishingHandler.onRankGet'>,
  ) {
    const body = { type, startPos, endPos };
    return gameApi.request(GameRoute.cross_crossFishingHandler_onRankGet, body, callback);
  }
}
