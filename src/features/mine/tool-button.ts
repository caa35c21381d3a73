import { Component } from '#engine/component';
import { stopTweens, tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { sysData } from '#state/sys-data';
import { changeNumToK } from '#state/utils';
import { setItemIcon } from '#ui/widgets/item-icon';

/** A tool to dig with. Once it is used up, a video brings more. */
export class ToolButton extends Component {
  plate = ref(Node);
  chosen = ref(Node);
  icon = ref(Sprite);
  nameLb = ref(Label);
  countLb = ref(Label);
  video = ref(Node);
  adsLb = ref(Label);
  #isChosen = false;

  /** `ads`: how many videos are left of those of today. */
  show(item: number, count: number, isChosen: boolean, ads: string): void {
    setItemIcon(this.icon, item);
    this.nameLb.text = sysData.sysItem.getItemCfg(item)?.name ?? '';
    this.countLb.text = `x${changeNumToK(count, 0)}`;
    this.video.active = count === 0;
    this.adsLb.text = ads;
    this.chosen.active = isChosen;
    if (this.#isChosen === isChosen) return;
    this.#isChosen = isChosen;
    stopTweens(this.plate);
    tween(this.plate)
      .to(0.15, { scale: isChosen ? 1.12 : 1 }, 'quadOut')
      .start();
  }
}
