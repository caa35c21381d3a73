/*
 * Shows the statue's level and plays a sound and a swelling motion when it rises. The level text
 * is read from the shared record on enabling and on each `statueRedChange`, while `statueLevelUp`
 * sets off the celebration alone.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { audioManage } from '#state/audio-manage';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { _ShopType } from '#state/public-def/shops';
import { swell } from '#ui/kit/swell';
import { viewManage } from '#ui/views/view-manage';

/** The statue above a page, with its level and the shop for what it takes. */
export class StatueFigure extends Component {
  label_lv = ref(Label);
  statue = ref(Node);
  statueGift = ref(Node);

  override onLoad(): void {
    const on = overallEventTarget.onFor(this);
    on('statueRedChange', () => this.refresh());
    on('statueLevelUp', () => this.#celebrate());
  }

  override onEnable(): void {
    // The way to the shop is hidden while `isReview` is set; this is decided anew each time the
    // component is enabled.
    this.statueGift.active = !playerData.isReview;
    this.refresh();
  }

  refresh(): void {
    this.label_lv.text = `圣像等级Lv.${playerData.statueData.statueMsg.lv}`;
  }

  #celebrate(): void {
    // The event also reaches a figure whose page is hidden, which should neither sound nor move.
    if (!this.node.activeInScene) return;
    void audioManage.playOneShot('sound/sound_12');
    swell(this.statue, 0.2);
  }

  onClickShop(): void {
    viewManage.open(DRD.viewObject.shopLimitbuyView, view => {
      view.type = _ShopType.SX;
      view.init();
    });
  }
}
