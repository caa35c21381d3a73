import { DRD } from '#state/drd';
import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { checkFirstRechargeExRed, checkFirstRechargeRed } from '#state/player/offers';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { rechargeType } from '#state/public-def/recharge';
import { viewManage } from '#ui/views/view-manage';
import { takeGift, takeOffers } from './news';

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
    [Functions.FIRST_CHARGE]: checkFirstRechargeRed,
    [Functions.ADVANCED_FIRST_CHARGE]: checkFirstRechargeExRed,
  },
  opens: {
    [Functions.FIRST_CHARGE]: openCharge(false),
    [Functions.ADVANCED_FIRST_CHARGE]: openCharge(true),
    [Functions.LIMITED_OFFERS]: openPacks(false),
    [Functions.LARGE_OFFERS]: openPacks(true),
    [Functions.DIRECT_GIFTS]: () =>
      viewManage.shortLoad('view/gift_offers/special_sale', view => {
        void view.show();
      }),
  },
  goods: { [rechargeType.xianshi]: takeGift },
  pushes: { onGiftOffers: takeOffers },
  returned: () => overallEventTarget.emit('ActivityShouChongRefresh'),
});
