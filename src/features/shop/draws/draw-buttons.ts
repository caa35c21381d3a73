import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { ItemChange } from '#messages/records/item-change';
import { cvSdk } from '#startup/platform/cv-sdk';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import type { DrawType } from '../sys-shop';
import { adsOf, costOf, type DrawSize, drawForAd, drawKinds, isAdLeft, onExtract } from './draw';
import { ShopLayoutItem } from './shop-layout-item';

const sizes: Record<string, DrawSize> = { small: 15, large: 35 };

/** The three ways to draw: 15 cards or 35 for tickets, and some for an ad. */
export class DrawButtons extends Component {
  layout15 = ref(ShopLayoutItem);
  layout35 = ref(ShopLayoutItem);
  /** Points out the great draw. */
  large = ref(Node);
  largeRed = ref(Node);
  small = ref(Node);
  /** How many an ad draws. */
  label_callNum = ref(Label);
  /** Ads left today. */
  label_ads = ref(Label);
  type: DrawType = 1;
  /** Seconds from the cards to the views that celebrate the best of them. */
  pause = 1;
  drawn: (rewards: readonly ItemChange[]) => void = () => {};
  /** Any of the buttons has been tapped. */
  tapped: () => void = () => {};
  /** The ad is asked for from the view that shows what was won. */
  isRewardView = false;

  override onLoad(): void {
    // Tickets may come from where the player has gone for them.
    overallEventTarget.onFor(this)('BagItemChange', ({ id }) => {
      if (id === costOf(this.type, 15).ticket) this.initLayout();
    });
  }

  initLayout(): void {
    const { type } = this;
    for (const [size, layout] of [[15, this.layout15] as const, [35, this.layout35] as const]) {
      const { ticket, tickets, costItemId, cost } = costOf(type, size);
      layout.init(ticket, tickets, costItemId, cost);
    }
    const { left, most } = adsOf(type);
    this.label_callNum.text = `召唤${playerData.shop.drawsForAd(type)}次`;
    this.label_ads.text = `(${left}/${most})`;
    this.largeRed.active = sysData.sysShop.isDrawRed(type);
  }

  onclickDraw(_event: unknown, data: string): void {
    this.tapped();
    const { type, pause } = this;
    if (this.#isOpen()) onExtract(type, sizes[data]!, pause, this.drawn);
  }

  async onclickAd(): Promise<void> {
    this.tapped();
    const { type, isRewardView } = this;
    if (!this.#isOpen() || !isAdLeft(type)) return;
    if (cvSdk.checkSkipAD()) {
      await drawForAd(type, this.drawn);
      return;
    }
    viewManage.open('view/shop_isVideo', view =>
      view.init(type, playerData.shop.drawsForAd(type), isRewardView),
    );
  }

  #isOpen(): boolean {
    return sysData.sysFuncOpen.IsOpenFunction(drawKinds[this.type].functionId, true);
  }
}
