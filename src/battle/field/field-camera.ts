import type { Camera } from '#engine/field/camera';
import { tween } from '#engine/motion/tween';

/** Nearer than this the camera jumps to its goal. */
const CLOSE = 0.05;

/** Moves the camera of a field: after its main unit, and for a moment away from there. */
export class FieldCamera {
  /** Added to where the camera would be. */
  readonly #away = { x: 0, y: 0 };
  readonly #shown = { x: 0, y: 0 };

  constructor(readonly camera: Camera) {}

  /** Where the camera is without shakes. */
  get x(): number {
    return this.camera.node.x - this.#shown.x;
  }

  set x(x: number) {
    this.camera.node.x = x + this.#shown.x;
  }

  /** Closes three times the gap each second. */
  follow(goal: number, dt: number): void {
    const gap = goal - this.x;
    this.x = Math.abs(gap) <= CLOSE ? goal : this.x + gap * dt * 3;
  }

  /** Once a frame. */
  show(): void {
    const { node } = this.camera;
    const { x, y } = this.#away;
    if (x === this.#shown.x && y === this.#shown.y) return;
    node.setPosition(node.x + x - this.#shown.x, node.y + y - this.#shown.y);
    Object.assign(this.#shown, this.#away);
  }

  /** There, and back to the hero. */
  move(distance: number, seconds: number): void {
    tween(this.#away).by(seconds, { x: distance }).delay(0.3).by(seconds, { x: -distance }).start();
  }

  shake(x: number, y: number, times: number): void {
    const swing = tween(this.#away)
      .by(0.03, { x, y })
      .by(0.06, { x: -2 * x, y: -2 * y })
      .by(0.03, { x, y });
    swing.repeat(times).start();
  }
}
