import { Component } from '#engine/component';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { ScrollView } from '#engine/ui/scroll-view';
import { standingOnList } from '#features/shop/goods/listing';
import { overallEventTarget } from '#state/overall-event-target';
import { sysData } from '#state/sys-data';
import { inPieces } from '#state/utils';
import type { ShopRow } from '#ui/common/shop/shop-row';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { QuantityItem } from '#ui/widgets/quantity-item';
import { GuildShopItem } from './guild-shop-item';

/** What members earn in their guild, and pay with. */
const GUILD_COIN = 70_001;

/** On one board. */
const A_SHELF = 3;

/** Something that the shop sells to guilds of a level. */
interface Goods {
  row: ShopRow;
  isSoldOut: boolean;
  level: number;
}

/** The guild's own shop: the higher its level, the more it sells. */
export class GuildShopView extends Component {
  quantity = ref(QuantityItem);
  scrollView = ref(ScrollView);
  shop_item = ref(Prefab);
  #list: XScrollView | null = null;

  override onLoad(): void {
    overallEventTarget.on('ShopInfoUpdate', this.init, this);
  }

  init = (): void => {
    this.quantity.init(GUILD_COIN);
    this.initView();
  };

  initView(): void {
    const goods = sysData.sysShop
      .geGuildList()
      .flatMap(({ lv, list }) => list.flatMap(row => shown(row, lv)));
    this.#list ??= new XScrollView(this.scrollView);
    this.#list.showRows(inPieces(goods, A_SHELF), this.shop_item, GuildShopShelf, (shelf, content) => {
      for (const [i, cell] of shelf.goods.entries()) {
        const entry = content[i];
        cell.node.active = !!entry;
        if (entry) cell.init(entry.row, entry.isSoldOut, entry.level);
        cell.bought = this.init;
      }
    });
  }
}

/** What is sold out stays only where the table says so. */
function shown(row: ShopRow, level: number): Goods[] {
  const standing = standingOnList(row);
  return standing === 'gone' ? [] : [{ row, isSoldOut: standing === 'sold out', level }];
}

/** A board with three of them. */
export class GuildShopShelf extends Component {
  goods = refs(GuildShopItem);
}
