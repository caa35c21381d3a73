/*
 * Counts down the configured reaping time and then calls back once. init() sets the seconds, and
 * update() lowers them, with the bar running from full to empty. At 0 the count returns to -1,
 * which makes later frames do nothing.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { formatMinute } from '#startup/c-util';
import { sysData } from '#state/sys-data';

/** A harvest that is brought in. */
export class ReapingItem extends Component {
  title = ref(Label);
  time = ref(Label);
  progressBar = ref(ProgressBar);
  /** Seconds; -1 while nothing is counted. */
  sdTime = -1;
  callback: (() => void) | null = null;

  init(callback: () => void): void {
    this.callback = callback;
    this.title.text = '收获中..';
    this.sdTime = sysData.sysHome.manorReapingTime;
  }

  override update(dt: number): void {
    if (this.sdTime < 0) return;
    this.sdTime = Math.max(0, this.sdTime - dt);
    this.progressBar.progress = this.sdTime / sysData.sysHome.manorReapingTime;
    this.time.text = formatMinute(this.sdTime);
    if (this.sdTime > 0) return;
    this.sdTime = -1;
    const { callback } = this;
    // Emptied before the call, so that a callback which starts another harvest through init()
    // keeps its new one.
    this.callback = null;
    callback?.();
  }
}
