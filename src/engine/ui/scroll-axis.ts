/** Speed that is left after a second of gliding, as the exponent of 1 / e. */
const FRICTION = 2;
/** Stiffness of the pull back from beyond an edge. */
const SPRING = 13;
/** How far the content gives way beyond an edge, compared with the finger. */
const GIVE = 0.55;
/** Units per second. */
const TOP_SPEED = 6000;
const REST_SPEED = 12;
/**
 * Seconds of a drag that make its speed. On slow screens several frames run at once, and all the way of the finger falls
 * to the first of them.
 */
const REMEMBERED = 0.1;
/** Seconds that a flick takes at least, however few frames have seen it. */
const SHORTEST = 0.05;

/**
 * One direction of a scroll view. The offset is how far the view has moved along its content: 0 at the left or top
 * edge, `max` at the other one, and beyond them while the content is pulled or swings back.
 */
export class ScrollAxis {
  offset = 0;
  max = 0;
  /** Length of the view. */
  room = 0;
  /** Units per second. */
  speed = 0;
  /** Of the drag, frame by frame. */
  #trail: [way: number, seconds: number][] = [];

  /** Takes a place that has been through other sums, which must not leave it a trifle beyond the edge. */
  setOffset(offset: number): void {
    this.offset = offset;
    if (Math.abs(offset - this.nearest) < 0.01) this.offset = this.nearest;
  }

  get nearest(): number {
    return Math.min(this.max, Math.max(0, this.offset));
  }

  /** Where the content would be if it did not resist beyond the edges. */
  get pulled(): number {
    const beyond = this.offset - this.nearest;
    // Before its first layout the view has no room either.
    if (beyond === 0) return this.offset;
    const share = Math.min(0.99, Math.abs(beyond) / this.room);
    return this.nearest + Math.sign(beyond) * (this.room / GIVE) * (1 / (1 - share) - 1);
  }

  pullTo(offset: number): void {
    this.offset = offset;
    const beyond = offset - this.nearest;
    if (beyond === 0) return;
    const given = this.room * (1 - 1 / ((Math.abs(beyond) * GIVE) / this.room + 1));
    this.offset = this.nearest + Math.sign(beyond) * given;
  }

  stop(): void {
    this.speed = 0;
    this.#trail = [];
  }

  /** Takes the speed of the finger from its ways in the last frames, of which this is one more. */
  sample(way: number, dt: number): void {
    if (dt <= 0) return;
    this.#trail.push([way, dt]);
    let [length, seconds, first] = [0, 0, this.#trail.length];
    while (first > 0 && seconds < REMEMBERED - dt / 2) {
      const frame = this.#trail[--first]!;
      length += frame[0];
      seconds += frame[1];
    }
    this.#trail.splice(0, first);
    const speed = length / Math.max(seconds, SHORTEST);
    this.speed = Math.min(TOP_SPEED, Math.max(-TOP_SPEED, speed));
  }

  /** Moves on by itself; false once it rests. */
  glide(dt: number): boolean {
    const edge = this.nearest;
    if (this.offset !== edge) return this.#swingBack(edge, dt);
    if (Math.abs(this.speed) < REST_SPEED) {
      this.speed = 0;
      return false;
    }
    const left = Math.exp(-FRICTION * dt);
    this.offset += (this.speed * (1 - left)) / FRICTION;
    this.speed *= left;
    return true;
  }

  /** A critically damped spring, exact for any length of frame. */
  #swingBack(edge: number, dt: number): boolean {
    const beyond = this.offset - edge;
    const left = Math.exp(-SPRING * dt);
    const push = this.speed + SPRING * beyond;
    this.offset = edge + (beyond + push * dt) * left;
    this.speed = (this.speed - SPRING * push * dt) * left;
    if (Math.abs(this.offset - edge) < 0.5 && Math.abs(this.speed) < REST_SPEED) {
      this.offset = edge;
      this.speed = 0;
    }
    return true;
  }
}
