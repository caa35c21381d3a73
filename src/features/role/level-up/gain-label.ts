/*
 * Fills one label with a gained attribute and lets it drift from its resting place while it fades
 * in and out. Each play first stops the tweens of the last, so a label can be reused in
 * mid-flight.
 */
import { Component } from '#engine/component';
import { stopTweens, tween } from '#engine/motion/tween';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { Vec3 } from '#engine/vec3';

/** What a level has just brought; it rises beside the hero and fades. */
export class GainLabel extends Component {
  attr_name = ref(Label);
  next_value = ref(Label);
  #rest: Vec3 | null = null;

  play(name: string, gain: string): void {
    const { node } = this;
    // Taken once, at the first play; a later one may find the node on its way.
    this.#rest ??= node.position;
    this.attr_name.text = name;
    this.next_value.text = gain;
    stopTweens(node);
    node.position = this.#rest;
    node.opacity = 0;
    node.active = true;
    tween(node).by(1.2, { x: 30, y: 20 }, 'cubicOut').start();
    // 0.3 in and 0.9 of waiting make 1.2 seconds, so fading out begins as the move ends.
    tween(node)
      .to(0.3, { opacity: 255 })
      .delay(0.9)
      .to(0.2, { opacity: 0 })
      .call(() => {
        node.active = false;
      })
      .start();
  }
}
