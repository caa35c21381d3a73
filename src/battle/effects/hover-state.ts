import { Component } from '#engine/component';

/** Units of the field per second squared. */
const GRAVITY = 40;

/** Seconds that a unit hangs at the top of its flight. */
const REST = 0.35;

const NONE = -1;

/** Carries a unit that was thrown into the air, until it lands. */
export class HoverState extends Component {
  currentSpeedX = 0;
  currentSpeedY = 0;
  die = false;
  /** Once, at the top of the flight. */
  onChange: (() => void) | null = null;
  /** On landing. */
  onEvent: (() => void) | null = null;
  /** What is left of the rest at the top. */
  time = NONE;

  setSpeedY(speed: number): void {
    this.currentSpeedY += speed;
    this.time = NONE;
  }

  /** Bounces, or rises a little more. */
  setSpeedY2(): void {
    if (this.currentSpeedY < -0.1) this.currentSpeedY = -this.currentSpeedY;
    else if (this.currentSpeedY <= 0) this.currentSpeedY = 0.5;
    else this.currentSpeedY += 0.5;
    this.time = NONE;
  }

  /** Thrown anew: the way it flies already works against it. */
  setSpeedY3(speed: number): void {
    this.currentSpeedY = speed - Math.abs(this.currentSpeedY);
    this.time = NONE;
  }

  setSpeedX(speed: number): void {
    this.currentSpeedX += speed;
  }

  /** Falls without a rest. */
  setDie(): void {
    this.die = true;
  }

  /** The flight is over at once, wherever the unit is. */
  end(): void {
    this.enabled = false;
    this.destroy();
  }

  override lateUpdate(dt: number): void {
    if (this.onChange && this.currentSpeedY <= 0) {
      const { onChange } = this;
      this.onChange = null;
      onChange();
      if (this.die || this.time !== NONE) return;
      this.currentSpeedY = 0;
      this.time = REST;
    } else if (this.time > 0) this.time -= dt;
    else this.#fly(dt);
  }

  #fly(dt: number): void {
    this.currentSpeedY -= GRAVITY * dt;
    const { node } = this;
    const x = node.x + this.currentSpeedX * dt;
    const y = node.y + this.currentSpeedY * dt;
    node.setPosition(x, Math.max(y, 0));
    if (y >= 0) return;
    this.end();
    this.onEvent?.();
  }
}
