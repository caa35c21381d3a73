import { GameRoute } from '#messages/game-route';
import { gameApi, MsgCode, requestOnce, requestTo } from '#startup/game-api';
import { playerData } from '#state/player-data';

declare module '#startup/game-api' {
  interface GameApi {
    shopApi: ShopApi;
  }
}

/** Requests of the shops. `type` of a purchase for money is a `rechargeType`, `typeId` the bought thing within it. */
export class ShopApi {
  /** `type` 1 draws skills, 2 pets; `times` is 0 for an ad. */
  extract = requestOnce(GameRoute.connector_shopHandler_extract, 'type', 'times', 'autoBuy', 'isAd');
  shopBuy = requestOnce(GameRoute.connector_shopHandler_shopBuy, 'shopId', 'times');
  quickBuy = requestOnce(GameRoute.connector_shopHandler_quickBuy, 'itemId', 'times');
  rechargeCreate = requestTo(GameRoute.connector_shopHandler_rechargeCreate, 'type', 'typeId');
  rechargeCreateTypeIdEx = requestTo(
    GameRoute.connector_shopHandler_rechargeCreate,
    'type',
    'typeId',
    'typeIdEx',
  );
  rechargeGet = requestTo(GameRoute.connector_shopHandler_rechargeGet, 'id');
  rechargeByGoldEx = requestTo(GameRoute.connector_shopHandler_buyByGoldEx, 'type', 'typeId');
  rechargeByGoldExTypeIdEx = requestTo(
    GameRoute.connector_shopHandler_buyByGoldEx,
    'type',
    'typeId',
    'typeIdEx',
  );
  onManorShopBuy = requestOnce(GameRoute.connector_homeManorHandler_onManorShopBuy, 'shopId', 'times');
  onManorShopInfo = requestTo(GameRoute.connector_homeManorHandler_onManorShopInfo);

  /** What the player has used up of items that stand for a payment. */
  itemRechargeUseRecord() {
    return gameApi.request(GameRoute.connector_playerHandler_itemRechargeUseRecord, {}, result => {
      if (result.code === MsgCode.OK) playerData.rechargeUseRecord = result.data.record ?? {};
    });
  }
}
