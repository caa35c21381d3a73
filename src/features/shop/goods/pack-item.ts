/*
 * Draws a gift pack with its price, limit and rewards, and leads its two buttons to choosing or
 * buying. The list calls init first and may then call setShountDownTime, which needs the stored
 * row. Both buttons act through the ways object, and both report back by having the view around
 * the pack draw itself again.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { changeNumToK } from '#state/utils';
import type { ShopRow } from '#ui/common/shop/shop-row';
import { standingOf } from '#ui/common/shop/shop-rules';
import { showRows } from '#ui/kit/row-list';
import { chosenRewards, isComposed } from '../select/choices';
import { openSelectProps } from '../select/shop-select-props';
import { ShopLimiBuyCountDown } from './count-down';
import { PackRewardItem } from './pack-reward-item';
import { showPrice } from './price-tag';
import { ShopIsOne, subscriptOf } from './shop-is-one';

/** The `quota` of what has a limit for each day. */
const DAILY = 1;

/** What its buttons do. Packs that an activity offers have ways of their own. */
interface PackWays {
  choose(row: ShopRow, done: () => void): void;
  buy(row: ShopRow, done: () => void): Promise<void> | void;
}

const shopWays: PackWays = {
  choose: ({ id }, done) => openSelectProps(id, done),
  buy: (row, done) => playerData.shop.shopBuy(row, done),
};

/** A gift pack with all that it holds. */
export class PackItem extends Component {
  namelabel = ref(Label);
  btnlabel = ref(Label);
  shopicon = ref(Sprite);
  isone = ref(ShopIsOne);
  layout = ref(Node);
  rewarditem = ref(Prefab);
  btn_buy = ref(Node);
  /** The player composes the gift himself. */
  btn_choose = ref(Node);
  node_over = ref(Node);
  txt_limit = ref(Label);
  time = ref(ShopLimiBuyCountDown);
  /** It costs nothing. */
  free = ref(Node);
  /** The list around it. */
  view: { init(): void } | null = null;
  /**
   * Read at the moment of a click, so an owner can put in another pair after the pack has been
   * created.
   */
  ways = shopWays;
  #row: ShopRow | null = null;

  init(row: ShopRow, soldOut: boolean): void {
    this.#row = row;
    this.namelabel.text = row.name;
    showPrice(row, this.btnlabel, this.shopicon);
    this.isone.show(subscriptOf(row));
    this.txt_limit.text = standingOf(row).limit;
    this.node_over.active = soldOut;
    this.btn_buy.active = !soldOut;
    this.btn_choose.active = isComposed(row.id) && !soldOut;
    this.free.active = row.amount === 0;
    // Each init hides the timer; a list that wants it calls setShountDownTime afterwards, as
    // PackView does when countsDown is set.
    this.time.node.active = false;
    // Fixed rewards come first, then those chosen so far. A pack with 2 fixed rewards and 3 places
    // of which one is filled shows 3 cells.
    const rewards = [...row.rewards, ...chosenRewards(row.id)];
    showRows(this.layout, this.rewarditem, rewards, PackRewardItem, (cell, [itemId, amount]) =>
      cell.init(itemId, `x${changeNumToK(amount, 1)}`),
    );
  }

  /** Shows when a limit of the day begins anew. */
  setShountDownTime(): void {
    this.time.node.active = this.#row?.quota === DAILY;
    this.time.setShountDownTime();
  }

  onclickChoose(): void {
    // The callback can run after the pack has been destroyed, hence the check of valid.
    if (this.#row) this.ways.choose(this.#row, () => this.valid && this.view?.init());
  }

  async onclickBuy(): Promise<void> {
    const row = this.#row;
    if (!row) return;
    // A pack with open places is not sold: with 2 of 3 filled, the button opens the choice
    // instead. Choosing only redraws the pack, so the player has to press buy once more.
    if (isComposed(row.id, 'open')) {
      this.onclickChoose();
      return;
    }
    await this.ways.buy(row, () => {
      if (this.valid) this.view?.init();
      // Sent even when this cell is gone, since PackItemNew waits for it to close itself.
      overallEventTarget.emit('PackItemPaySuccess');
    });
  }
}
