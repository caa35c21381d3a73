import { Component } from '#engine/component';
import { stopTweens, tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { timeConvert } from '#state/utils';
import type { BentWay } from '../kit/bent-way';
import { type Owner, owners } from '../theme';
import { AnimationState, playClip } from '../walk/clips';

export interface Leg {
  way: BentWay;
  seconds: number;
}

/** A troop on a map. On its way it shows how long that still takes. */
export class MapTroop extends Component {
  /** Holds the model. */
  body = ref(Node);
  clock = ref(Node);
  time = ref(Label);
  /** The ring under its feet. */
  foot = ref(Sprite);
  #left = 0;

  set owner(owner: Owner) {
    this.foot.color = owners[owner].roof;
  }

  /** Seconds of its way. */
  get left(): number {
    return this.#left;
  }

  get isMoving(): boolean {
    return this.clock.active;
  }

  /** Along roads that follow each other; some seconds of the way may have passed already. */
  march(legs: readonly Leg[], passed = 0, arrived: () => void = () => {}): void {
    this.halt();
    const whole = legs.reduce((sum, { seconds }) => sum + seconds, 0);
    this.#left = Math.max(0, whole - passed);
    this.clock.active = true;
    this.#showTime();
    this.schedule(this.#countDown, 1);
    this.playAni();
    const walk = tween(this.node);
    let before = passed;
    for (const { way, seconds } of legs) {
      const start = Math.min(1, Math.max(0, before / seconds));
      before -= seconds;
      if (start === 1) continue;
      walk
        .call(() => this.#face(way.to.x - way.from.x))
        .during(seconds * (1 - start), share => {
          const { x, y } = way.at(start + (1 - start) * share);
          this.node.setPosition(x, y);
        });
    }
    walk
      .call(() => {
        this.halt();
        arrived();
      })
      .start();
  }

  /** Where it is now. */
  halt(): void {
    stopTweens(this.node);
    this.unschedule(this.#countDown);
    this.clock.active = false;
    this.playAni();
  }

  /** Also for a model that comes while it marches. */
  playAni(): void {
    playClip(this.body, this.isMoving ? AnimationState.Run : AnimationState.Await);
  }

  #countDown = (): void => {
    this.#left--;
    this.#showTime();
  };

  #showTime(): void {
    const hasHours = this.#left >= 3600;
    this.time.text = timeConvert(Math.max(0, Math.ceil(this.#left)), hasHours);
  }

  #face(way: number): void {
    if (way !== 0) this.body.setScale(Math.sign(way), 1);
  }
}
