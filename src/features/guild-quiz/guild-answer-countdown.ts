/*
 * Shows the seconds left until a given moment, then hides its node and calls back once. setTimeUp
 * starts the ticking; disabling the node, from here or from outside, ends it and drops the
 * callback.
 */
import { SpriteFrame } from '#engine/asset';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { getSecond } from '#state/utils';

/** The last seconds are counted in large figures. */
const LAST = 3;

/** Counts down to a round. */
export class GuildAnswerCountdown extends Component {
  txtCountdown = ref(Label);
  imgCountdown = ref(Sprite);
  /** For one, two and three seconds. */
  frameCountdowns = refs(SpriteFrame);
  nodeStart = ref(Node);
  nodeLast = ref(Node);
  endTime = 0;
  cb: (() => void) | null = null;

  setTimeUp(endTime: number, done: () => void): void {
    this.endTime = endTime;
    this.cb = done;
    this.node.active = true;
    this.schedule(this.countdown, 1);
    this.countdown();
  }

  override onDisable(): void {
    this.unschedule(this.countdown);
    this.cb = null;
  }

  countdown = (): void => {
    const left = this.endTime - getSecond();
    this.nodeStart.active = left > LAST;
    this.nodeLast.active = left <= LAST;
    this.txtCountdown.text = `新一轮答题即将开始 ${left}秒`;
    // With 3 seconds left this takes frame 2, with 1 left frame 0; beyond either end the index is
    // clamped.
    this.imgCountdown.frame = this.frameCountdowns[Math.min(LAST, Math.max(1, left)) - 1] ?? null;
    if (left > 0) return;
    // Hiding the node runs onDisable, which clears this.cb, so the callback is taken out first.
    const { cb } = this;
    this.node.active = false;
    cb?.();
  };
}
