import type { CommonAddShop } from '#ui/common/shop/common-add-shop';
import type { CommonExchangeShopView } from '#ui/common/shop/common-exchange-shop-view';
import type { CommonShopView } from '#ui/common/shop/common-shop-view';
import type { ShopRow } from '#ui/common/shop/shop-row';
import { own, pairs, standIn } from '../sample-data';
import type { Samples } from '../samples';

const row = (id: number, more: Partial<ShopRow>): ShopRow => ({
  ...{ id, name: `冒险补给${id}`, rewards: pairs.slice(id % 5, (id % 5) + 1 + (id % 3)) },
  ...{ itemId: 1006, amount: 120, quota: 1, quotaNumber: 5, position: id },
  ...more,
});

const rows = [
  row(1, { amount: 0, itemId: 0 }),
  row(2, { amount: 0, itemId: 0, extra: 1 }),
  row(3, {}),
  row(4, { quota: 4, name: '传说技能自选大礼包' }),
  row(5, { canMoney: 1, amount: 9, itemId: 0 }),
  row(6, { quota: 0, quotaNumber: 0, itemId: 1002, amount: 1_500_000 }),
  row(7, { quota: 2, quotaNumber: 2 }),
];

const countOf = (id: number) => (id === 7 ? 2 : 0);

/** As long as no shop is there to give its own. */
function openShops(): void {
  own({ 1002: 1_234_567, 1006: 4820 });
  standIn(
    { shop: { getBuyLimit: countOf, getNumBuyTotal: countOf, shopBuy: () => {} } },
    {
      sysShop: {
        findByTypeShopRef: () => rows,
        findByIdShopRef: (id: number) => rows.find(row => row.id === id),
        findById: () => ({ price: 648 }),
        findByIdItemPrice: () => undefined,
        getShopRefCostItem: () => [1002, 1006],
        isRedTille: () => false,
      },
    },
  );
}

export default {
  'view/commonShop': (view: CommonShopView) => {
    openShops();
    view.init(27);
  },
  'view/home/common/common_exchange_shop': (view: CommonExchangeShopView) => {
    openShops();
    view.init(
      rows.map(({ id }) => id),
      true,
    );
  },
  'view/common_AddShop': (view: CommonAddShop) => {
    openShops();
    view.init(rows[3]!, () => {});
  },
} satisfies Samples;
