/*
 * Fits the shared shelf shop to practice by naming its shop and currency, dividing the goods among
 * three shelves and adjusting how each item looks.
 */
import { ShelfShop } from '#features/home-park/shelf-shop';
import { ItemIdStatic } from '#state/public-def/items';
import { _ShopType } from '#state/public-def/shops';
import type { CommonShopItem } from '#ui/common/shop/common-shop-item';
import type { ShopRow } from '#ui/common/shop/shop-row';

/** Takes what halos earn. */
export class PraticeShopView extends ShelfShop {
  protected override readonly shop = _ShopType.PRACTICE;
  protected override readonly money = [ItemIdStatic.ItemIdPratice];

  protected override shelvesOf(goods: readonly ShopRow[]): ShopRow[][] {
    // One item, then four, then the rest: 7 goods make shelves of 1, 4 and 2.
    return [goods.slice(0, 1), goods.slice(1, 5), goods.slice(5)];
  }

  /** At their limit, too, goods keep their price. */
  protected override dress({ buyBtn, promptNode }: CommonShopItem): void {
    buyBtn.active = true;
    promptNode.active = false;
  }
}
