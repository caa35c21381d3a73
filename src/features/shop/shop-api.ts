import { GameRoute } from '#messages/game-route';
import { type Callback, gameApi, MsgCode } from '#startup/game-api';
import { playerData } from '#state/player-data';

declare module '#startup/game-api' {
  interface GameApi {
    shopApi: ShopApi;
  }
}

/** Requests of the shops. `type` of a purchase for money is a `rechargeType`, `typeId` the bought thing within it. */
export class ShopApi {
  /** `type` 1 draws skills, 2 pets; `times` is 0 for an ad. */
  extract(
    type: number,
    times: number,
    autoBuy: number,
    isAd: number,
    done?: Callback<'connector.shopHandler.extract'>,
  ) {
    return gameApi.request(GameRoute.connector_shopHandler_extract, { type, times, autoBuy, isAd }, done);
  }

  shopBuy(shopId: number, times: number, done?: Callback<'connector.shopHandler.shopBuy'>) {
    return gameApi.request(GameRoute.connector_shopHandler_shopBuy, { shopId, times }, done);
  }

  quickBuy(itemId: number, times: number, done?: Callback<'connector.shopHandler.quickBuy'>) {
    return gameApi.request(GameRoute.connector_shopHandler_quickBuy, { itemId, times }, done);
  }

  rechargeCreate(type: number, typeId: number, done?: Callback<'connector.shopHandler.rechargeCreate'>) {
    return gameApi.request(GameRoute.connector_shopHandler_rechargeCreate, { type, typeId }, done);
  }

  rechargeCreateTypeIdEx(
    type: number,
    typeId: number,
    typeIdEx: number,
    done?: Callback<'connector.shopHandler.rechargeCreate'>,
  ) {
    return gameApi.request(GameRoute.connector_shopHandler_rechargeCreate, { type, typeId, typeIdEx }, done);
  }

  rechargeGet(id: number, done?: Callback<'connector.shopHandler.rechargeGet'>) {
    return gameApi.request(GameRoute.connector_shopHandler_rechargeGet, { id }, done);
  }

  rechargeByGoldEx(type: number, typeId: number, done?: Callback<'connector.shopHandler.buyByGoldEx'>) {
    return gameApi.request(GameRoute.connector_shopHandler_buyByGoldEx, { type, typeId }, done);
  }

  rechargeByGoldExTypeIdEx(
    type: number,
    typeId: number,
    typeIdEx: number,
    done?: Callback<'connector.shopHandler.buyByGoldEx'>,
  ) {
    return gameApi.request(GameRoute.connector_shopHandler_buyByGoldEx, { type, typeId, typeIdEx }, done);
  }

  onManorShopBuy(
    shopId: number,
    times: number,
    done?: Callback<'connector.homeManorHandler.onManorShopBuy'>,
  ) {
    return gameApi.request(GameRoute.connector_homeManorHandler_onManorShopBuy, { shopId, times }, done);
  }

  onManorShopInfo(done?: Callback<'connector.homeManorHandler.onManorShopInfo'>) {
    return gameApi.request(GameRoute.connector_homeManorHandler_onManorShopInfo, {}, done);
  }

  /** What the player has used up of items that stand for a payment. */
  itemRechargeUseRecord() {
    return gameApi.request(GameRoute.connector_playerHandler_itemRechargeUseRecord, {}, result => {
      if (result.code === MsgCode.OK) playerData.rechargeUseRecord = result.data.record ?? {};
    });
  }
}
