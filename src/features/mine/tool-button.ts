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
  video = ref(Node);
  /** What a video brings, and how many are left of those of today. */
  addLb = ref(Label);
  adsLb = ref(Label);
  watch: () => Promise<void> | void = () => {};
  #isChosen = false;

  show(item: number, count: number, isChosen: boolean): void {
    setItemIcon(this.icon, item);
    this.nameLb.text = sysData.sysItem.getItemCfg(item)?.name ?? '';
    this.countLb.text = `x${changeNumToK(count, 0)}`;
    this.chosen.active = isChosen;
    if (this.#isChosen === isChosen) return;
    this.#isChosen = isChosen;
    stopTweens(this.plate);
    tween(this.plate)
      .to(0.15, { scale: isChosen ? 1.12 : 1 }, 'quadOut')
      .start();
  }

  /** Nothing for now: the tool takes the whole place. */
  showVideo(video: { brings: number; left: string } | undefined): void {
    this.video.active = !!video;
    this.plate.y = video ? 30 : 4;
    if (!video) return;
    this.addLb.text = `${this.nameLb.text}X${video.brings}`;
    this.adsLb.text = video.left;
  }

  onclickVideo(): Promise<void> | void {
    return this.watch();
  }
}
