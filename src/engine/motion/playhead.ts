import type { ClipData, ClipMark } from '../clip-data';

/** Keeps sums of frame times from missing a mark by their last digit. Seconds. */
const TOLERANCE = 1e-9;

/** How far a clip has been played. Passes every mark once and in order, however long the frames are. */
export class Playhead {
  time = 0;
  /** At the last frame of a clip that does not loop. */
  ended = false;
  #passed = 0;

  constructor(
    readonly clip: ClipData,
    readonly loop: boolean,
  ) {}

  /**
   * Moves on by seconds of clip time and tells each mark and, as null, each last frame. When told to stop by the
   * answer false, the rest of the time is given back.
   */
  advance(seconds: number, reach: (mark: ClipMark | null) => boolean): number {
    const { length, marks } = this.clip;
    let left = seconds;
    while (!this.ended) {
      const mark = marks?.[this.#passed];
      const next = Math.min(mark?.time ?? length, length);
      const way = next - this.time;
      if (way > left + TOLERANCE) {
        this.time += left;
        return 0;
      }
      this.time = next;
      left = Math.max(0, left - way);
      if (mark) this.#passed++;
      else this.#turn();
      if (!reach(mark ?? null)) return left;
    }
    return left;
  }

  #turn(): void {
    if (!this.loop || this.clip.length <= 0) {
      this.ended = true;
      return;
    }
    this.time = 0;
    this.#passed = 0;
  }
}
