import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { overallEventTarget } from '#state/overall-event-target';
import { ItemIdStatic } from '#state/public-def/items';
import { _ShopType } from '#state/public-def/shops';
import { sysData } from '#state/sys-data';
import type { ShopRow } from '#ui/common/shop/shop-row';
import { isOnShow, isUnlocked } from '#ui/common/shop/shop-rules';
import { RowList } from '#ui/kit/row-list';
import { FullScreenView } from '#ui/views/full-screen-view';
import { QuantityItem } from '#ui/widgets/quantity-item';
import { ActivityChongbanShopItem } from './exchange-shop-item';

const { SPRINT, SOUL, GUILD_WAR, TOKENS } = _ShopType;

/** A second currency that several of these shops take. */
const EXCHANGE_TICKET = 1046;

/** What most goods of a shop cost. */
const currencies: Readonly<Record<number, number>> = {
  [SPRINT]: ItemIdStatic.ItemChongbanId,
  [SOUL]: ItemIdStatic.ItemIdXingShi,
  [GUILD_WAR]: ItemIdStatic.ItemGuildWarScore,
  [TOKENS]: 1053,
};

function showCurrency(bar: QuantityItem, shopType: number): void {
  const itemId = currencies[shopType];
  bar.node.active = itemId !== undefined;
  if (itemId !== undefined) bar.init(itemId, false);
}

function showTicket(bar: QuantityItem, isShown: boolean): void {
  bar.node.active = isShown;
  bar.init(EXCHANGE_TICKET, false);
}

const show = (content: RowList, rows: readonly ShopRow[]): void =>
  content.showRows(rows, ActivityChongbanShopItem, (item, row) => item.setData(row));

/** Exchanges items for others. Whoever opens it says which shop it is. */
export class ActivityChongbanShop extends FullScreenView {
  content = ref(RowList);
  titleTxt = ref(Label);
  gold = ref(QuantityItem);
  exchange = ref(QuantityItem);
  shopType = 0;

  override onLoad(): void {
    overallEventTarget.on('PraticeGoldChange', this.updateItem, this);
  }

  override onDestroy(): void {
    overallEventTarget.offOwner(this);
  }

  override start(): void {
    this.updateItem();
  }

  setTitle(title: string): void {
    this.titleTxt.text = title;
  }

  updateItem(): void {
    show(this.content, sysData.sysShop.findByTypeShopRef(this.shopType).filter(isUnlocked));
    showCurrency(this.gold, this.shopType);
    showTicket(this.exchange, this.shopType !== GUILD_WAR && this.shopType !== TOKENS);
  }
}

/** The same as a part of another page, whose markup says which shop it is. Goods come as the player gets on. */
export class ActivityChongbanShop1 extends Component {
  content = ref(RowList);
  gold = ref(QuantityItem);
  exchange = ref(QuantityItem);
  shopType = 0;

  override onLoad(): void {
    overallEventTarget.on('PraticeGoldChange', this.updateItem, this);
  }

  override onDestroy(): void {
    overallEventTarget.offOwner(this);
  }

  override start(): void {
    this.updateItem();
  }

  updateItem(): void {
    const rows = sysData.sysShop.findByTypeShopRef(this.shopType);
    show(
      this.content,
      rows.filter(row => isUnlocked(row) && isOnShow(row)),
    );
    showCurrency(this.gold, this.shopType);
    showTicket(this.exchange, this.shopType === SPRINT);
  }
}
