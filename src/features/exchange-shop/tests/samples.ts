/*
 * Prepares the exchange shop for display with amounts of both its currencies and purchases of one
 * row already counted, then chooses the sprint shop.
 */
import { own } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { ActivityChongbanShop } from '#features/exchange-shop/exchange-shop';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { _ShopType } from '#state/public-def/shops';

export default {
  'view/activityChongbanShopView': (view: ActivityChongbanShop) => {
    own({ [ItemIdStatic.ItemChongbanId]: 1240, 1046: 3 });
    playerData.shop.onShopBuyAll(14_002, 10);
    view.shopType = _ShopType.SPRINT;
  },
} satisfies Samples;
