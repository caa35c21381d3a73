import { ShelfShop } from '#features/home-park/shelf-shop';
import { ItemIdStatic } from '#state/public-def/items';
import { _ShopType } from '#state/public-def/shops';
import type { ShopRow } from '#ui/common/shop/shop-row';
import { viewManage } from '#ui/views/view-manage';
import { seeds } from '../manor-dots';

const isSeed = ({ rewards }: ShopRow): boolean => seeds.some(seed => seed === rewards[0]?.[0]);

/** Sells what the field and the houses take. */
export class ManorShopView extends ShelfShop {
  protected override readonly shop = _ShopType.MANOR;
  protected override readonly money = [ItemIdStatic.ItemIdCoin, ItemIdStatic.ItemIdGold];

  /** Seeds, and all else. */
  protected override shelvesOf(goods: readonly ShopRow[]): ShopRow[][] {
    return [goods.filter(isSeed), goods.filter(row => !isSeed(row))];
  }
}

export function openManorShop(): void {
  viewManage.open('view/home/park/manor/shop/manor_shop_view');
}
