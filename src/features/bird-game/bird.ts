import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';

export const BirdState = { waiting: 0, flying: 1, falling: 2 } as const;
export type BirdState = (typeof BirdState)[keyof typeof BirdState];

/** Units a second, and those that each second adds. */
const FLAP = 560;
const GRAVITY = -1700;
const FASTEST_FALL = -820;

/** While it waits it goes up and down so far, so many times a second. */
const SWAY = 14;
const SWAY_SPEED = 5;

/** Each tap lifts it a little; without one it falls. */
export class Bird extends Component {
  readonly radius = 30;
  body = ref(Node);
  state: BirdState = BirdState.waiting;
  #speed = 0;
  #time = 0;

  flap(): void {
    this.#speed = FLAP;
  }

  move(seconds: number): void {
    this.#time += seconds;
    if (this.state === BirdState.waiting) {
      this.node.y = SWAY * Math.sin(SWAY_SPEED * this.#time);
      return;
    }
    this.#speed = Math.max(FASTEST_FALL, this.#speed + GRAVITY * seconds);
    this.node.y += this.#speed * seconds;
    this.body.angle = Math.max(-70, Math.min(25, this.#speed / 12));
  }
}
