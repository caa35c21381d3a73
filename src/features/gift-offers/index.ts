import { DRD } from '#state/drd';
import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { checkFirstRechargeExRed, checkFirstRechargeRed } from '#state/player/offers';
import { playerData } from '#state/player-data';
import { FunctionOpenId } from '#state/public-def/functions';
import { rechargeType } from '#state/public-def/recharge';
import { viewManage } from '#ui/views/view-manage';
import { takeGift, takeOffers } from './news';

const {
  openid_170001: FIRST_CHARGE,
  openid_170002: SPECIAL_SALE,
  openid_170003: ADVANCED_FIRST_CHARGE,
  openid_190035: LIMITED_OFFERS,
  largeAmountGiftPack: LARGE_PACKS,
} = FunctionOpenId;

/** From here on packs have an entrance of their own. */
const FIRST_LARGE = 36_001;

const openCharge = (isAdvanced: boolean) => () =>
  viewManage.shortLoad(DRD.viewObject.activityFirstCharge, view => {
    void view.show();
    if (isAdvanced) view.refreshShouChongEx();
    else view.refreshShouChong();
  });

/** The newest of them shows. */
const openPacks = (areLarge: boolean) => () => {
  const idx = playerData.xianshi.findLastIndex(([giftId = 0]) => giftId >= FIRST_LARGE === areLarge);
  if (idx < 0) return;
  viewManage.shortLoad(DRD.viewObject.activityGiftPack, view => {
    view.idx = idx;
    void view.show();
  });
};

export default feature({
  dots: {
    [FIRST_CHARGE]: checkFirstRechargeRed,
    [ADVANCED_FIRST_CHARGE]: checkFirstRechargeExRed,
  },
  opens: {
    [FIRST_CHARGE]: openCharge(false),
    [ADVANCED_FIRST_CHARGE]: openCharge(true),
    [LIMITED_OFFERS]: openPacks(false),
    [LARGE_PACKS]: openPacks(true),
    [SPECIAL_SALE]: () =>
      viewManage.shortLoad('view/gift_offers/special_sale', view => {
        void view.show();
      }),
  },
  goods: { [rechargeType.xianshi]: takeGift },
  pushes: { onGiftOffers: takeOffers },
  returned: () => overallEventTarget.emit('ActivityShouChongRefresh'),
});
