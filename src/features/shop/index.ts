import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { FunctionOpenId } from '#state/public-def/functions';
import { rechargeType } from '#state/public-def/recharge';
import { _ShopType } from '#state/public-def/shops';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import { candidatesOf, standingOnList } from './goods/listing';
import { ShopApi } from './shop-api';
import { ShopData } from './shop-data';
import { ShopTab } from './shop-view';
import { skillGifts } from './skill-gifts';
import { SysShop } from './sys-shop';

const {
  openid_160001: SHOP,
  openid_160003: GOLD,
  openid_160004: GIFT_PACKS,
  openid_160005: GOODS,
  openid_160006: LIMITED_TIME,
  openid_160007: SKILL_DRAWS,
  openid_160008: PET_DRAWS,
} = FunctionOpenId;

const openAt = (tab?: number) => () =>
  viewManage.shortLoad('view/shop/shop_view', view => {
    view.init(tab);
    view.show();
  });

/** One of them, if it is on the list and not sold out, or all. */
function openPacks(shopId?: unknown): void {
  const row = candidatesOf(_ShopType.LB).find(({ id }) => id === Number(shopId));
  if (!row || standingOnList(row) !== 'listed') openAt(ShopTab.gifts)();
  else
    viewManage.shortLoad('view/shop/pack_offer', view => {
      view.refresh(row.id);
      view.show();
    });
}

export default feature({
  player: { shop: ShopData },
  tables: { sysShop: SysShop },
  requests: { shopApi: ShopApi },
  dots: { [SHOP]: () => sysData.sysShop.isRedTille() },
  activities: { [ACTIVITY_MODE_TYPE.SKILL_GIFT]: skillGifts },
  goods: {
    [rechargeType.shopGold]: goods => playerData.shop.take(goods),
    [rechargeType.shopGift]: goods => playerData.shop.take(goods),
  },
  opens: {
    [SHOP]: openAt(),
    [GOLD]: openAt(ShopTab.gold),
    [GIFT_PACKS]: openPacks,
    [GOODS]: openAt(ShopTab.goods),
    [LIMITED_TIME]: openAt(ShopTab.time),
    [SKILL_DRAWS]: openAt(ShopTab.draws),
    [PET_DRAWS]: openAt(ShopTab.draws),
  },
  returned({ shopInfo }) {
    playerData.shop.replaceAll(shopInfo);
    // Shops that are open show what was bought meanwhile.
    overallEventTarget.emit('RechargeSuccess');
  },
});
