/*
 * Shows a number that drops by one each second, runs the callback when the count is used up and
 * closes itself a second later. Call init before start, because start reads the count once to fix
 * how often the tween repeats.
 */
import { tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ViewObject } from '../../views/view-object';

/** Counts the seconds down to a start. */
export class CommonCountDown extends ViewObject {
  countDown = ref(Label);
  startTips = ref(Node);
  _count = 0;
  _callback: (() => void) | null = null;

  init(seconds: number, started: (() => void) | null = null): void {
    this._count = seconds;
    this._callback = started;
    this.countDown.text = String(seconds);
  }

  override start(): void {
    tween(this.node)
      .delay(1)
      .call(() => {
        this._count--;
        this.countDown.text = String(this._count);
      })
      .repeat(this._count)
      .call(() => {
        // The owner hears of the start before the tip appears.
        this._callback?.();
        this.startTips.active = true;
      })
      .delay(1)
      .call(() => this.close())
      .start();
  }
}
