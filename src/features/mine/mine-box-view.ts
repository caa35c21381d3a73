import { tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { ItemChange } from '#messages/records/item-change';
import { showCommonReward } from '#state/utils';
import { ViewObject } from '#ui/views/view-object';

/** Seconds in which a box shakes before it bursts open. */
const SHAKE = 0.8;

/** Boxes of an event that lay in the mine. What is in them has been stored already. */
export class MineBoxView extends ViewObject {
  normal = ref(Node);
  open = ref(Node);
  effect = ref(Node);
  badge = ref(Node);
  txtNum = ref(Label);
  rewards: readonly ItemChange[] = [];
  isPlaying = false;

  initView(rewards: readonly ItemChange[], count = 1): void {
    this.rewards = rewards;
    this.badge.active = count > 1;
    this.txtNum.text = `x${count}`;
  }

  onClickOk(): void {
    if (this.isPlaying) return;
    if (this.rewards.length === 0) {
      this.close();
      return;
    }
    this.isPlaying = true;
    tween(this.normal)
      .during(SHAKE, share => {
        this.normal.angle = 12 * share * Math.sin(share * 40);
      })
      .call(() => {
        this.normal.active = false;
        this.open.active = this.effect.active = true;
      })
      .delay(0.4)
      .call(() => this.onAnimationFinish())
      .start();
  }

  onAnimationFinish(): void {
    showCommonReward(this.rewards);
    this.close();
  }
}
