import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { sysData } from '#state/sys-data';
import { Niche } from '../../kit/niche';
import { GoodsCell } from './goods-cell';
import type { ShopRow } from './shop-row';

/** One of the goods of a shop, which the player can also choose without buying it. */
export class CommonShopItem extends GoodsCell {
  /** The tutorial points here. */
  node_btn = ref(Node);
  select = ref(Node);
  niche = ref(Niche);
  /** Runs when the row was chosen or bought. */
  clickCallback: ((row: ShopRow) => void) | null = null;

  setData(row: ShopRow): void {
    this.fill(row);
    const { niche, titleTxt } = this;
    niche.quality = sysData.sysItem.getItemCfg(row.rewards[0]?.[0] ?? 0)?.quality ?? 1;
    niche.stars.node.active = false;
    titleTxt.color = niche.label.color;
  }

  setSelect(isChosen: boolean): void {
    this.select.active = isChosen;
  }

  onClick(): void {
    if (this.row) this.bought(this.row);
  }

  protected override bought(row: ShopRow): void {
    this.clickCallback?.(row);
  }
}
