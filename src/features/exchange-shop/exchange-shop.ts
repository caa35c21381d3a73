import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { overallEventTarget } from '#state/overall-event-target';
import { ItemIdStatic } from '#state/public-def/items';
import { _ShopType } from '#state/public-def/shops';
import { sysData } from '#state/sys-data';
import { isOnShow, isUnlocked } from '#ui/common/shop/shop-rules';
import { RowList } from '#ui/kit/row-list';
import { FullScreenView } from '#ui/views/full-screen-view';
import { QuantityItem } from '#ui/widgets/quantity-item';
import { ActivityChongbanShopItem } from './exchange-shop-item';

const { SPRINT, SOUL, GUILD_WAR, TOKENS } = _ShopType;

/** A second currency that several of these shops take. */
const EXCHANGE_TICKET = 1046;

/** Shops on a screen of their own that don't take it. */
const withoutTickets: readonly number[] = [GUILD_WAR, TOKENS];

/** What most goods of a shop cost. */
const currencies: Readonly<Record<number, number>> = {
  [SPRINT]: ItemIdStatic.ItemChongbanId,
  [SOUL]: ItemIdStatic.ItemIdXingShi,
  [GUILD_WAR]: ItemIdStatic.ItemGuildWarScore,
  [TOKENS]: 1053,
};

/** Goods that are exchanged for items, with what the player has of those. */
export class ActivityChongbanShop1 extends Component {
  content = ref(RowList);
  gold = ref(QuantityItem);
  exchange = ref(QuantityItem);
  shopType = 0;
  /** It fills a screen of its own, and has all goods from the beginning. Within other pages they come as the player gets on. */
  isScreen = false;

  override onLoad(): void {
    for (const event of ['PraticeGoldChange', 'ShopInfoUpdate'] as const)
      overallEventTarget.on(event, this.updateItem, this);
  }

  override start(): void {
    this.updateItem();
  }

  updateItem(): void {
    const { shopType, isScreen } = this;
    const rows = sysData.sysShop
      .findByTypeShopRef(shopType)
      .filter(row => isUnlocked(row) && (isScreen || isOnShow(row)));
    this.content.showRows(rows, ActivityChongbanShopItem, (item, row) => item.setData(row));
    const takesTickets = isScreen ? !withoutTickets.includes(shopType) : shopType === SPRINT;
    showAmount(this.gold, currencies[shopType]);
    showAmount(this.exchange, takesTickets ? EXCHANGE_TICKET : undefined);
  }
}

function showAmount(bar: QuantityItem, itemId: number | undefined): void {
  bar.node.active = itemId !== undefined;
  if (itemId !== undefined) bar.init(itemId, false);
}

/** The same on a screen of its own. Whoever opens it says which shop it is. */
export class ActivityChongbanShop extends FullScreenView {
  titleTxt = ref(Label);
  goods = ref(ActivityChongbanShop1);

  set shopType(type: number) {
    this.goods.shopType = type;
  }

  setTitle(title: string): void {
    this.titleTxt.text = title;
  }
}
