import { Component } from '#engine/component';
import { stopTweens, tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';

/** A rod with its line and float, at the side of who holds it. */
export class FishingRod extends Component {
  rod = ref(Node);
  /** All that is in the water. */
  water = ref(Node);
  float = ref(Node);
  splash = ref(Node);
  mark = ref(Node);

  /** The line is out of the water. */
  playIdle(): void {
    this.#rest();
    this.water.active = false;
  }

  playSwing(): void {
    this.#rest();
    this.water.active = false;
    tween(this.rod)
      .to(0.25, { angle: 35 }, 'quadOut')
      .to(0.15, { angle: -20 }, 'quadIn')
      .call(() => {
        this.water.active = true;
        this.#bob(3, 1.1);
      })
      .to(0.2, { angle: 0 })
      .start();
  }

  playAwait(): void {
    this.#rest();
    this.water.active = true;
    this.#bob(3, 1.1);
  }

  playBait(): void {
    this.#rest();
    this.water.active = true;
    this.splash.active = true;
    this.mark.active = true;
    this.#bob(9, 0.16);
  }

  playPull(ended?: () => void): void {
    this.#rest();
    tween(this.rod)
      .to(0.2, { angle: -14 }, 'quadOut')
      .to(0.3, { angle: 30 }, 'quadOut')
      .call(() => {
        this.water.active = false;
      })
      .delay(0.3)
      .to(0.2, { angle: 0 })
      .call(() => ended?.())
      .start();
  }

  #rest(): void {
    stopTweens(this.rod);
    stopTweens(this.float);
    this.rod.angle = 0;
    this.float.y = 0;
    this.splash.active = false;
    this.mark.active = false;
  }

  /** Down and up, so many units and seconds. */
  #bob(depth: number, seconds: number): void {
    tween(this.float).to(seconds, { y: -depth }).to(seconds, { y: 0 }).repeatForever().start();
  }
}
