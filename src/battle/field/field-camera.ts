import type { Camera } from '#engine/field/camera';
import { tween } from '#engine/motion/tween';
import type { Vec2 } from '#engine/vec3';

/** Nearer than this the camera jumps to its goal. */
const CLOSE = 0.05;

/** Moves the camera of a field: after its main unit, and for a moment away from there. */
export class FieldCamera {
  /** Added to where the camera would be: each movement by itself, since they overlap. Nothing stays of one that is over. */
  readonly #ways = new Set<Vec2>();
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
    const away = { x: 0, y: 0 };
    for (const { x, y } of this.#ways) {
      away.x += x;
      away.y += y;
    }
    if (away.x === this.#shown.x && away.y === this.#shown.y) return;
    node.setPosition(node.x + away.x - this.#shown.x, node.y + away.y - this.#shown.y);
    Object.assign(this.#shown, away);
  }

  #begin(): Vec2 {
    const way = { x: 0, y: 0 };
    this.#ways.add(way);
    return way;
  }

  /** There, and back to the hero. */
  move(distance: number, seconds: number): void {
    const way = this.#begin();
    tween(way)
      .by(seconds, { x: distance })
      .delay(0.3)
      .by(seconds, { x: -distance })
      .call(() => this.#ways.delete(way))
      .start();
  }

  shake(x: number, y: number, times: number): void {
    const way = this.#begin();
    const swing = tween(way)
      .by(0.03, { x, y })
      .by(0.06, { x: -2 * x, y: -2 * y })
      .by(0.03, { x, y });
    swing
      .repeat(times)
      .call(() => this.#ways.delete(way))
      .start();
  }
}
