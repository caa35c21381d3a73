// The shop for what rankings give. On the screen: 兑换商店.

import { DRD } from '#state/drd';
import { feature } from '#state/feature';
import { Functions } from '#state/public-def/functions';
import { _ShopType } from '#state/public-def/shops';
import { viewManage } from '#ui/views/view-manage';

/**
 * The event carries no data; listeners read the shop and the bag again.
 */
declare module '#state/event-payloads' {
  interface EventPayloads {
    PraticeGoldChange: [];
  }
}

export default feature({
  opens: {
    [Functions.RANK_SPRINT_SHOP]: () =>
      viewManage.open(DRD.viewObject.activityChongbanShopView, view => {
        // The view serves several shops. Left unset, the type would stay 0 and no currency would
        // be shown.
        view.shopType = _ShopType.SPRINT;
      }),
  },
});
