import { Component } from '#engine/component';

/** Units of the field per second squared. */
const GRAVITY = 22;

/** Carries something that was thrown until it reaches the ground, where it ends. */
export class ThrowState extends Component {
  currentSpeedX = 0;
  currentSpeedY = 0;
  currentSpeedZ = 0;
  isEnd = false;
  onLand: (() => void) | null = null;

  setSpeedX(speed: number): void {
    this.currentSpeedX = speed;
  }

  setSpeedY(speed: number): void {
    this.currentSpeedY = speed;
  }

  setSpeedZ(speed: number): void {
    this.currentSpeedZ = speed;
  }

  /** Seconds until it lands, nearly. */
  getThrowTime(): number {
    return (2 * this.currentSpeedY) / GRAVITY + this.node.y / this.currentSpeedY;
  }

  override update(dt: number): void {
    if (this.isEnd) return;
    this.currentSpeedY -= GRAVITY * dt;
    const { node } = this;
    node.setPosition(
      node.x + this.currentSpeedX * dt,
      node.y + this.currentSpeedY * dt,
      node.z + this.currentSpeedZ * dt,
    );
    if (node.y > 0) return;
    this.isEnd = true;
    node.destroy();
    this.onLand?.();
  }
}
