/*
 * Pages through the packs in `playerData.xianshi` and sells the one that shows. Events and arrow
 * buttons change at most the index; `#refresh` then brings it into range, fills the labels and
 * starts the clock, or closes the view when the list is empty. The gift is looked up by the index
 * on each use, so a purchase concerns the pack at the current place.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { showPrice, worthOf } from '#features/shop/goods/price-tag';
import type { GiftRow } from '#features/shop/rows';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { countDown } from '#ui/kit/count-down';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { PropItem } from '#ui/widgets/prop-item';
import { buyGift, giftOf, ownRewards, timeLeftOf } from '../offers';

/** The packs that are offered to the player now, one at a time. */
export class ActivityGiftPack extends HalfFullScreenView {
  /** Of the pack that shows, among all that are offered. */
  idx = 0;
  parentNode = ref(Node);
  timeTxt = ref(Label);
  priceTxt = ref(Label);
  dy_icon = ref(Sprite);
  numTxt = ref(Label);
  leftButton = ref(Node);
  rightButton = ref(Node);
  showTxt = ref(Label);
  worthTxt = ref(Label);

  override getViewName(): string {
    return 'ActivityGiftPack';
  }

  override onLoad(): void {
    const on = overallEventTarget.onFor(this);
    on('ActivityGiftPackViewRefresh', this.#packGone);
    on('ActivityGiftPackViewClose', () => this.close());
    on('ActivityGiftPackRefresh', this.#refresh);
    this.#refresh();
  }

  get #gift(): GiftRow | undefined {
    return giftOf(playerData.xianshi[this.idx]?.[0]);
  }

  #refresh = (): void => {
    const count = playerData.xianshi.length;
    if (count === 0) {
      this.close();
      return;
    }
    // When the last of three packs has gone, index 2 with a count of 2 becomes 1, and an index
    // below 0 becomes 0. The arrow handlers rely on this and check no bounds.
    this.idx = Math.max(0, Math.min(this.idx, count - 1));
    this.numTxt.text = `${this.idx + 1}/${count}`;
    this.leftButton.active = this.idx > 0;
    this.rightButton.active = this.idx < count - 1;
    const gift = this.#gift;
    // Number and arrows are set by now, so the player can still page away from a pack without a
    // row.
    if (!gift) return;
    this.showTxt.text = gift.name;
    this.worthTxt.text = `价值${worthOf(gift.valueText[0] ?? '')}`;
    PropItem.showItems(this.parentNode, ownRewards(gift));
    showPrice({ canMoney: 1, amount: gift.price[0] ?? 0, itemId: 0 }, this.priceTxt, this.dy_icon);
    // The function reads list and index when it is called, so the time belongs to the pack at the
    // current place.
    countDown(this.timeTxt, () => timeLeftOf(playerData.xianshi[this.idx] ?? []) ?? 0, '');
  };

  /** The one that shows stays, wherever it stands now. */
  #packGone = (index: number): void => {
    // With the third pack showing, the removal of the first moves it from index 2 to 1. If the
    // shown pack itself goes, the index stays and the next one takes its place.
    if (index < this.idx) this.idx--;
    this.#refresh();
  };

  onLeftClickCB(): void {
    this.idx--;
    this.#refresh();
  }

  onRightClickCB(): void {
    this.idx++;
    this.#refresh();
  }

  onBuyClickCB(): void {
    if (this.#gift) buyGift(this.#gift, this.#gift.name, 'ActivityGiftPack.onBuyClickCB:');
  }
}
