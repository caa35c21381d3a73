/*
 * Sells the goods of one shop type, by way of a view, a list of sections and the single items. The
 * view looks up the goods and passes them down through setList, which fills each layout with item
 * rows. After a purchase the callbacks run back up: the item redraws itself, the list passes the
 * call on, and the view renews balance and goods. The ShopInfoUpdate event and refresh lead to the
 * same setData.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { _ShopType } from '#state/public-def/shops';
import { sysData } from '#state/sys-data';
import { openAddShop } from '#ui/common/shop/common-add-shop';
import type { ShopRow } from '#ui/common/shop/shop-row';
import { boughtOf, sortShopRef } from '#ui/common/shop/shop-rules';
import { Niche } from '#ui/kit/niche';
import { showRows } from '#ui/kit/row-list';
import { FullScreenView } from '#ui/views/full-screen-view';
import { viewManage } from '#ui/views/view-manage';
import { setItemIcon } from '#ui/widgets/item-icon';
import { PropItem } from '#ui/widgets/prop-item';
import { QuantityItem } from '#ui/widgets/quantity-item';

/**
 * Looked up on each call and not kept, so a redraw works from the table as it then is.
 */
const goods = (): ShopRow[] => sysData.sysShop.findByTypeShopRef(_ShopType.MEDALS);

/** The shop for what victories over players of other servers bring. */
export class CrossAreanShopView extends FullScreenView {
  list = ref(CrossAreanShopList);
  balance0 = ref(QuantityItem);

  override onLoad(): void {
    overallEventTarget.on('ShopInfoUpdate', this.setData, this);
    this.setData();
    this.#showBalance();
  }

  init(): void {
    // Without init the goods are still drawn, but #showBalance would run just once, on load.
    this.list.callback = () => {
      this.#showBalance();
      this.setData();
    };
  }

  override refresh(): void {
    this.setData();
  }

  #showBalance(): void {
    // One balance serves the whole shop and takes the currency of the first goods; with no goods
    // it is hidden.
    const currency = goods()[0]?.itemId;
    this.balance0.node.active = currency !== undefined;
    if (currency !== undefined) this.balance0.init(currency, true);
  }

  setData(): void {
    // One section without a title: the first layout gets all the goods, and its label is hidden.
    this.list.setList([], [[...goods()]]);
  }

  onclickReturn(): void {
    this.close();
  }
}

/** Goods in sections, each with a title if it has one. */
export class CrossAreanShopList extends Component {
  layoutList = refs(Node);
  lbList = refs(Label);
  shopItem = ref(Prefab);
  titRR: readonly string[] = [];
  arrRR: readonly (readonly ShopRow[])[] = [];
  callback: (() => void) | null = null;

  setList(titles: readonly string[], lists: readonly (readonly ShopRow[])[]): void {
    this.titRR = titles;
    this.arrRR = lists;
    this.init();
  }

  init(): void {
    // A layout for which there is no list is left as it is.
    for (const [i, layout] of this.layoutList.entries()) {
      const list = this.arrRR[i];
      if (!list) continue;
      const title = this.titRR[i] ?? '';
      this.lbList[i]!.text = title;
      this.lbList[i]!.node.active = title !== '';
      this.#fill(layout, list);
    }
  }

  /** What follows upon other goods waits until those have been bought once. */
  #fill(layout: Node, list: readonly ShopRow[]): void {
    // The first entry of prevId names the goods that must be bought before. None, or 0, means that
    // there is no such condition.
    const isOpen = ({ prevId }: ShopRow) => !prevId?.[0] || playerData.shop.getNumBuyTotal(prevId[0]) > 0;
    const rows = sortShopRef(list, true).filter(isOpen);
    showRows(layout, this.shopItem, rows, CrossAreanShopItem, (item, row) => {
      item.setData(row);
      item.clickCallback = () => this.callback?.();
    });
  }
}

/** Something that is sold there. */
export class CrossAreanShopItem extends Component {
  niche = ref(Niche);
  item = ref(PropItem);
  limitLb = ref(Label);
  priceLb = ref(Label);
  /** Over what is sold out. */
  mask = ref(Node);
  costIcon = ref(Sprite);
  buyBtn = ref(Node);
  clickCallback: ((row: ShopRow) => void) | null = null;
  vo: ShopRow | null = null;
  /** Why it cannot be bought; empty when it can. */
  errTips = '';
  /** By `quota`, from 1 on. */
  readonly quotaType = ['每日', '每周', '每月', '永久', '活动'];

  get nameLb(): Label {
    return this.niche.label;
  }

  setData(row: ShopRow): void {
    // Kept first, since getPriceByNum below reads the amount from it.
    this.vo = row;
    const { quota, quotaNumber, rewards } = row;
    const bought = boughtOf(row);
    // A quota of 0 means no limit. With quota 2 and quotaNumber 3, two bought show 每周限购2/3, and
    // the third puts the mask on and hides the button.
    const isSoldOut = quota !== 0 && bought >= quotaNumber;
    this.limitLb.node.active = quota !== 0;
    this.limitLb.text = `${this.quotaType[quota - 1] ?? ''}限购${bought}/${quotaNumber}`;
    this.mask.active = isSoldOut;
    this.buyBtn.active = !isSoldOut;
    this.errTips = isSoldOut ? '已售罄' : '';
    this.nameLb.text = row.name;
    this.priceLb.text = String(this.getPriceByNum(row.itemId, 1));
    setItemIcon(this.costIcon, row.itemId);
    // Goods without a reward fall back to item 0 with amount 0.
    const [itemId, amount = 0] = rewards[0] ?? [0];
    this.niche.quality = sysData.sysItem.qualityOf(itemId);
    this.niche.stars.node.active = false;
    this.item.setData({ itemId, amount });
  }

  onClickBuyBtn(): void {
    const row = this.vo;
    if (!row) return;
    if (this.errTips) {
      viewManage.showTips(this.errTips);
      return;
    }
    // This item renews its own count first. The list's callback then has the view draw all the
    // goods again, which lets those appear that waited for this one.
    openAddShop(row, () => {
      this.setData(row);
      this.clickCallback?.(row);
    });
  }

  /**
   * The amount of the current row times the count: at 300 each, two cost 600. Before setData it is
   * 0.
   */
  getPriceByNum(_itemId: number, count: number): number {
    return (this.vo?.amount ?? 0) * count;
  }
}
