// All that is sold for items. On the screen: 商店.

import type { ItemChange } from '#messages/records/item-change';
import { gameApi } from '#startup/game-api';
import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { rechargeType } from '#state/public-def/recharge';
import { _ShopType } from '#state/public-def/shops';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import { candidatesOf, standingOnList } from './goods/listing';
import { ShopApi } from './shop-api';
import { ShopData } from './shop-data';
import { ShopTab } from './shop-view';
import { type DrawType, SysShop } from './sys-shop';

declare module '#state/event-payloads' {
  interface EventPayloads {
    /**
     * Carries no arguments, so a listener cannot tell which pack was paid for.
     */
    PackItemPaySuccess: [];
    /** Draws of a type for an ad that has been watched. */
    ShopLookAdsRef: [drawn: { id: number; rewards: readonly ItemChange[]; isRewardView: boolean }];
    /**
     * Sent once a choice has been stored. PackView redraws on it, because chosen rewards are part
     * of what a pack shows.
     */
    ShopSelectRewardRefresh: [shopId: number];
  }
}

/**
 * Returns an opener rather than opening at once, so that the entries under opens can hold it;
 * openPacks has to call the result itself. Without a tab, init of the view gets undefined.
 */
const openAt = (tab?: number, drawType?: DrawType) => () =>
  viewManage.open('view/shop/shop_view', view => view.init(tab, drawType));

/** One of them, if it is on the list and not sold out, or all. */
function openPacks(shopId?: unknown): void {
  // The id arrives untyped. Number turns "12" into 12 and a missing id into NaN, which equals no
  // row's id, so that call ends at the tab of gifts.
  const row = candidatesOf(_ShopType.LB).find(({ id }) => id === Number(shopId));
  if (!row || standingOnList(row) !== 'listed') openAt(ShopTab.gifts)();
  else viewManage.open('view/shop/pack_offer', view => view.refresh(row.id));
}

export default feature({
  player: { shop: ShopData },
  tables: { sysShop: SysShop },
  requests: { shopApi: ShopApi },
  dots: { [Functions.SHOP]: () => sysData.sysShop.isRedTille() },
  goods: {
    // Gold and gifts paid with money arrive by the same way: take of the shop's player data
    // handles both.
    [rechargeType.shopGold]: goods => playerData.shop.take(goods),
    [rechargeType.shopGift]: goods => playerData.shop.take(goods),
  },
  opens: {
    [Functions.SHOP]: openAt(),
    [Functions.GOLD_SHOP]: openAt(ShopTab.gold),
    [Functions.GIFT_PACKS]: openPacks,
    [Functions.GOODS_SHOP]: openAt(ShopTab.goods),
    [Functions.LIMITED_SHOP]: openAt(ShopTab.time),
    [Functions.SKILL_DRAWS]: openAt(ShopTab.draws, 1),
    [Functions.PET_DRAWS]: openAt(ShopTab.draws, 2),
  },
  atHome: {
    shop: () => playerData.shop.getShopInfo(),
    usedItems: () => void gameApi.shopApi.itemRechargeUseRecord(),
  },
  returned({ shopInfo }) {
    // Has to come before the event: the pages that listen read playerData.shop when they draw and
    // would otherwise show the old counts of purchases.
    playerData.shop.replaceAll(shopInfo);
    // Shops that are open show what was bought meanwhile.
    overallEventTarget.emit('RechargeSuccess');
    // Not awaited, so the return to the game does not depend on this reply.
    void gameApi.shopApi.itemRechargeUseRecord();
  },
});
