// The shop for what rankings give. On the screen: 兑换商店.

import { DRD } from '#state/drd';
import { feature } from '#state/feature';
import { Functions } from '#state/public-def/functions';
import { _ShopType } from '#state/public-def/shops';
import { viewManage } from '#ui/views/view-manage';

export default feature({
  opens: {
    [Functions.RANK_SPRINT_SHOP]: () =>
      viewManage.open(DRD.viewObject.activityChongbanShopView, view => {
        view.shopType = _ShopType.SPRINT;
      }),
  },
});
