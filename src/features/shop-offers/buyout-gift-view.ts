/*
 * Draws the offered gifts as a list and sells them. The page hands itself to its items, and an
 * item that has been bought has the page draw the whole list again, because a purchase can swap
 * one row for another. A successful recharge and the change of day redraw it too.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { Sprite } from '#engine/ui/sprite';
import { showPrice } from '#features/shop/goods/price-tag';
import { tellRed } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import type { ShopRow } from '#ui/common/shop/shop-row';
import { limitCount } from '#ui/common/shop/shop-rules';
import { RowList } from '#ui/kit/row-list';
import { HomeEnterViewObject } from '#ui/views/home-enter-view-object';
import { PropItem } from '#ui/widgets/prop-item';
import { offeredGifts } from './buyout-gift-data';

/**
 * The value of canMoney in rows that are sold for money.
 */
const MONEY = 1;
/**
 * The quotaNumber of rows without a limit. No count of purchases equals it, so such rows are never
 * sold out.
 */
const UNLIMITED = -1;

/**
 * Three cases: a row that leads to a free one tells how many purchases are missing (quotaExtend 5
 * with 4 bought gives 1), a row that follows others says that it is free each day, and a plain row
 * says nothing.
 */
function tipOf({ id, quotaExtend = 0, prevId = [] }: ShopRow): string {
  if (quotaExtend) return `再购买${quotaExtend - playerData.shop.getNumBuyTotal(id)}次后，每日免费领取`;
  return prevId.length > 0 ? '每日免费领取' : '';
}

export class BuyoutGiftItem extends Component {
  giftName = ref(Label);
  giftReward = ref(Node);
  buyTips = ref(Label);
  /** How far the player is on the way to the free gift. */
  way = ref(ProgressBar);
  limit = ref(Label);
  price = ref(Label);
  priceIcon = ref(Sprite);
  soldOut = ref(Node);
  buyBtn = ref(Node);
  red = ref(Node);
  #row!: ShopRow;
  /**
   * Kept so that a purchase can redraw the whole list and not just this item.
   */
  #page!: BuyoutGiftView;

  /**
   * Everything that depends on the row is set each time, hidden nodes included, so an item can be
   * given another row.
   */
  init(row: ShopRow, page: BuyoutGiftView): void {
    this.#row = row;
    this.#page = page;
    const { id, name, amount, quotaNumber, rewards } = row;
    const bought = playerData.shop.getBuyLimit(id);
    // Compares the count within the limit, not the total over all time that tipOf and the bar use.
    const isSoldOut = bought === quotaNumber;
    this.giftName.text = name;
    showPrice(row, this.price, this.priceIcon);
    this.limit.text = quotaNumber === UNLIMITED ? '' : limitCount(row, bought);
    this.limit.node.active = !isSoldOut;
    this.soldOut.active = isSoldOut;
    this.buyBtn.active = !isSoldOut;
    this.red.active = amount === 0;
    const tip = tipOf(row);
    this.buyTips.text = tip;
    // The bar goes with the tip: plain rows have neither.
    this.way.node.active = tip !== '';
    // With 4 of 5 bought the bar stands at 0.8. A row without quotaExtend gets a full bar, which
    // also keeps the division from meeting a zero.
    this.way.progress = row.quotaExtend ? playerData.shop.getNumBuyTotal(id) / row.quotaExtend : 1;
    PropItem.showItems(this.giftReward, rewards);
  }

  /** Gifts for items are not sold here. */
  async onclickBuyBtn(): Promise<void> {
    const row = this.#row;
    // A row passes if it is sold for money or costs nothing; one with a price in items ends here.
    if (row.canMoney !== MONEY && row.amount !== 0) return;
    await playerData.shop.shopBuy(row, () => {
      // The page may have been closed while the purchase was under way, but the dot is updated in
      // either case.
      if (this.#page.valid) this.#page.init();
      tellRed(RedPointType.buyoutGift);
    });
  }
}

/** Gifts that come for nothing each day once they have been bought often enough. */
export class BuyoutGiftView extends HomeEnterViewObject {
  giftSV = ref(RowList);

  /**
   * A recharge can move the totals on, and a new day can make a free gift available again.
   */
  override start(): void {
    for (const event of ['RechargeSuccess', 'updateDayAlarmClock'] as const)
      overallEventTarget.on(event, this.init, this);
  }

  override init(): void {
    this.giftSV.showRows(offeredGifts(), BuyoutGiftItem, (item, row) => item.init(row, this));
  }
}
