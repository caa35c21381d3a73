import { Component } from '#engine/component';
import { stopTweens, tween } from '#engine/motion/tween';
import { instantiate, Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { Vec2 } from '#engine/vec3';

const SECONDS = 0.7;
const RISE = 60;

/** Short texts that rise and fade, such as what hits are worth. */
export class RisingTexts extends Component {
  text = ref(Prefab);
  /** As many show at a time; the oldest gives way. */
  most = 12;
  #next = 0;

  show({ x, y }: Vec2, text: string, scale = 1): void {
    const node = this.node.children[this.#next] ?? instantiate(this.text);
    if (!node.parent) this.node.addChild(node);
    this.#next = (this.#next + 1) % this.most;
    node.getComponentInChildren(Label)!.text = text;
    stopTweens(node);
    node.setPosition(x, y);
    node.setScale(scale);
    node.opacity = 255;
    tween(node)
      .to(SECONDS, { y: y + RISE, opacity: 0 }, 'quadIn')
      .start();
  }
}
