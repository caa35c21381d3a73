import { refs } from '#engine/refs';
import { overallEventTarget } from '#state/overall-event-target';
import type { _ShopType } from '#state/public-def/shops';
import { sysData } from '#state/sys-data';
import { CommonShopItem } from '#ui/common/shop/common-shop-item';
import type { ShopRow } from '#ui/common/shop/shop-row';
import { boughtOf, limitCount } from '#ui/common/shop/shop-rules';
import { RowList } from '#ui/kit/row-list';
import { FullScreenView } from '#ui/views/full-screen-view';
import { PropItem } from '#ui/widgets/prop-item';
import { QuantityItem } from '#ui/widgets/quantity-item';

/** A shop whose goods lie on several shelves. */
export abstract class ShelfShop extends FullScreenView {
  lists = refs(RowList);
  balances = refs(QuantityItem);
  protected abstract readonly shop: _ShopType;
  /** What it takes, in the order of the balances. */
  protected abstract readonly money: readonly number[];
  #selected = 0;

  protected abstract shelvesOf(goods: readonly ShopRow[]): ShopRow[][];

  /** Where a shop shows its goods in another way, it changes their cells here. */
  protected dress(_cell: CommonShopItem): void {}

  override onLoad(): void {
    overallEventTarget.on('ShopInfoUpdate', this.draw, this);
    for (const [i, item] of this.money.entries()) this.balances[i]!.init(item);
    this.draw();
  }

  /** Also of what is sold out. */
  #showCount({ tipsTxt }: CommonShopItem, row: ShopRow): void {
    if (row.quotaNumber < 0) return;
    tipsTxt.node.active = true;
    tipsTxt.text = limitCount(row, boughtOf(row));
  }

  protected draw(): void {
    const goods = sysData.sysShop.findByTypeShopRef(this.shop) ?? [];
    this.#selected ||= goods[0]?.id ?? 0;
    const shelves = this.shelvesOf(goods);
    for (const [i, list] of this.lists.entries())
      list.showRows(shelves[i]!, CommonShopItem, (cell, row) => {
        cell.setData(row);
        // The shelves are narrow.
        PropItem.showItems(cell.itemParent, row.rewards.slice(0, 1));
        this.#showCount(cell, row);
        this.dress(cell);
        cell.setSelect(row.id === this.#selected);
        cell.clickCallback = ({ id }) => {
          this.#selected = id;
          this.draw();
        };
      });
  }
}
