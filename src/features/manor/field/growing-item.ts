import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { formatMinute } from '#startup/c-util';
import { getSecond } from '#state/utils';

/** Seconds in which a seed sprouts, and after which a ripe crop shows. */
const SPROUTING = 1;
const PAUSE = 2;

/** How long a crop still grows. */
export class GrowingItem extends Component {
  title = ref(Label);
  time = ref(Label);
  progressBar = ref(ProgressBar);
  /** Seconds; -1 while nothing is counted. */
  sdTime = -1;
  maxTime = 1;
  #ripe: () => void = () => {};

  /** `end` in server seconds. */
  init(end: number, maxTime: number, ripe: () => void): void {
    this.sdTime = Math.max(0, end - getSecond());
    this.maxTime = maxTime;
    this.#ripe = ripe;
    this.#show();
  }

  override update(dt: number): void {
    if (this.sdTime < 0) return;
    this.sdTime = Math.max(0, this.sdTime - dt);
    this.#show();
    if (this.sdTime > 0) return;
    this.sdTime = -1;
    this.scheduleOnce(this.#ripe, PAUSE);
  }

  #show(): void {
    const age = this.maxTime - this.sdTime;
    const isSprouting = age >= 0 && age <= SPROUTING;
    this.title.text = isSprouting ? '发芽中..' : '生长中..';
    this.time.text = formatMinute(isSprouting ? SPROUTING - age : this.sdTime);
    this.progressBar.progress = isSprouting ? age / SPROUTING : this.sdTime / this.maxTime;
  }
}
