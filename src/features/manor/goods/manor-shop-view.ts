import { refs } from '#engine/refs';
import { ItemIdStatic } from '#state/public-def/items';
import { _ShopType } from '#state/public-def/shops';
import { sysData } from '#state/sys-data';
import { CommonShopItem } from '#ui/common/shop/common-shop-item';
import type { ShopRow } from '#ui/common/shop/shop-row';
import { RowList } from '#ui/kit/row-list';
import { FullScreenView } from '#ui/views/full-screen-view';
import { viewManage } from '#ui/views/view-manage';
import { QuantityItem } from '#ui/widgets/quantity-item';
import { seeds } from '../manor-dots';

const isSeed = ({ rewards }: ShopRow): boolean => seeds.some(seed => seed === rewards[0]?.[0]);

/** Sells what the field and the houses take. */
export class ManorShopView extends FullScreenView {
  /** Seeds, and all else. */
  lists = refs(RowList);
  balances = refs(QuantityItem);
  #selected = 0;

  override onLoad(): void {
    const { ItemIdCoin, ItemIdGold } = ItemIdStatic;
    for (const [i, item] of [ItemIdCoin, ItemIdGold].entries()) this.balances[i]!.init(item);
    this.#draw();
  }

  #draw(): void {
    const rows = sysData.sysShop.findByTypeShopRef(_ShopType.MANOR) ?? [];
    this.#selected ||= rows[0]?.id ?? 0;
    const shelves = [rows.filter(isSeed), rows.filter(row => !isSeed(row))];
    for (const [i, list] of this.lists.entries())
      list.showRows(shelves[i]!, CommonShopItem, (cell, row) => {
        cell.setData(row);
        cell.setSelect(row.id === this.#selected);
        cell.clickCallback = ({ id }) => {
          this.#selected = id;
          this.#draw();
        };
      });
  }
}

export function openManorShop(): void {
  viewManage.shortLoad('view/home/park/manor/shop/manor_shop_view', view => view.show());
}
