import { Component } from '#engine/component';
import { tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { changeNumToK } from '#state/utils';

/** Seconds that it lives at most. */
const LIFE = 3;

/** Pops up over a unit that a sprite hits, and counts what that does. */
export class SoulSkillGo extends Component {
  /** The word before the number. */
  shanghai = ref(Node);
  hitNum = ref(Label);
  #total = 0;
  #ended: (() => void) | null = null;

  override onLoad(): void {
    this.shanghai.active = false;
    this.scheduleOnce(() => this.node.destroy(), LIFE);
  }

  play(ended: () => void): void {
    this.#ended = ended;
    this.node.setScale(0.3);
    tween(this.node)
      .to(0.15, { scale: 1.1 }, 'quadOut')
      .to(0.1, { scale: 1 })
      .delay(0.7)
      .to(0.25, { opacity: 0 })
      .call(() => this.#ended?.())
      .start();
  }

  setHitNum(amount: number): void {
    this.#total += amount;
    this.shanghai.active = true;
    this.hitNum.text = changeNumToK(this.#total, 1);
  }
}
