import { Component } from '#engine/component';
import { stopTweens, tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { sysData } from '#state/sys-data';
import { changeNumToK } from '#state/utils';
import { setItemIcon } from '#ui/widgets/item-icon';

/** A tool to dig with. Videos bring more. */
export class ToolButton extends Component {
  plate = ref(Node);
  chosen = ref(Node);
  icon = ref(Sprite);
  nameLb = ref(Label);
  countLb = ref(Label);
  refusal = ref(Node);
  video = ref(Node);
  /** What a video brings, and how many are left of those of today. */
  addLb = ref(Label);
  adsLb = ref(Label);
  watch: () => void = () => {};
  #scale = 1;

  /** Without a video for now the tool takes the whole place. */
  show(
    item: number,
    count: number,
    isChosen: boolean,
    video: { brings: number; left: string } | undefined,
  ): void {
    setItemIcon(this.icon, item);
    this.nameLb.text = sysData.sysItem.getItemCfg(item)?.name ?? '';
    this.countLb.text = `x${changeNumToK(count, 0)}`;
    this.chosen.active = isChosen;
    this.video.active = !!video;
    this.plate.y = video ? 36 : 4;
    if (video) {
      this.addLb.text = `${this.nameLb.text}X${video.brings}`;
      this.adsLb.text = video.left;
    }
    this.#grow(isChosen ? (video ? 1.06 : 1.24) : 1);
  }

  #grow(scale: number): void {
    if (this.#scale === scale) return;
    this.#scale = scale;
    stopTweens(this.plate);
    tween(this.plate).to(0.15, { scale }, 'quadOut').start();
  }

  onclickVideo(): void {
    this.watch();
  }
}
