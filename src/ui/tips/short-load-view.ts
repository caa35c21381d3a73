import { Component } from '#engine/component';
import { stopTweens, tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';

/** Seconds that a request may take before the player sees that the game waits. */
const PATIENCE = 3;

/** Lies over all views while one of them loads or a request waits, and keeps touches from them. */
export class ShortLoadView extends Component {
  title = ref(Label);
  /** What the player sees of it. */
  node1 = ref(Node);
  /** Stands in its place as long as the wait may be over at once. */
  node2 = ref(Node);

  override onLoad(): void {
    this.#showWait(true);
    this.title.text = '';
  }

  show(): void {
    this.#cover(0);
  }

  netLoad(): void {
    this.#cover(PATIENCE);
  }

  close(): void {
    if (this.node.valid) this.node.active = false;
  }

  #cover(delay: number): void {
    this.node.active = true;
    this.#showWait(false);
    this.scheduleOnce(this.#swap, delay);
  }

  /** Fades in late, as most views are there by then, on slow networks as well. */
  #swap = (): void => {
    this.#showWait(true);
    stopTweens(this.node1);
    this.node1.opacity = 0;
    tween(this.node1).delay(0.6).to(0.15, { opacity: 255 }).start();
  };

  #showWait(isShown: boolean): void {
    this.node1.active = isShown;
    this.node2.active = !isShown;
  }
}
