/*
 * Opens three shop views with a purse filled beforehand. Each handler grants the items first and
 * then calls init, so the view finds the amounts when it reads them. Goods come from the system
 * shop table.
 */
import { _ShopType } from '#state/public-def/shops';
import { sysData } from '#state/sys-data';
import type { CommonAddShop } from '#ui/common/shop/common-add-shop';
import type { CommonExchangeShopView } from '#ui/common/shop/common-exchange-shop-view';
import type { CommonShopView } from '#ui/common/shop/common-shop-view';
import { own } from '../sample-data';
import type { Samples } from '../samples';

const rich = () => own({ 1002: 1_234_567, 1006: 4820 });
/**
 * The table is searched on each call, so it need not be filled yet when this module loads.
 */
const packs = () => sysData.sysShop.findByTypeShopRef(_ShopType.LB);

export default {
  'view/commonShop': (view: CommonShopView) => {
    rich();
    view.init(_ShopType.GOODS);
  },
  'view/home/common/common_exchange_shop': (view: CommonExchangeShopView) => {
    rich();
    view.init(
      packs().map(({ id }) => id),
      true,
    );
  },
  'view/common_AddShop': (view: CommonAddShop) => {
    rich();
    // Row 101 must exist: the exclamation mark only quiets the type check. The callback does
    // nothing.
    view.init(sysData.sysShop.findByIdShopRef(101)!, () => {});
  },
} satisfies Samples;
