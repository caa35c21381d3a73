/*
 * Shows progress as a bar and as a whole number out of 100.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';

/** How far something is, in per cent. */
export class LoadingView extends Component {
  progressBar = ref(ProgressBar);
  label = ref(Label);

  /**
   * Starts over at each enabling, since updateProgress alone could not bring the bar back down.
   */
  override onEnable(): void {
    this.#show(0);
  }

  /** Never goes back. */
  updateProgress(done: number, total: number): void {
    // 0 of 0 gives NaN, which is not greater than anything, so the bar stays as it was.
    if (done / total > this.progressBar.progress) this.#show(done / total);
  }

  #show(progress: number): void {
    this.progressBar.progress = progress;
    // Rounded down, so 99.9 per cent still reads 99 and 100 appears only at the end.
    this.label.text = `${Math.floor(progress * 100)}/100`;
  }
}
