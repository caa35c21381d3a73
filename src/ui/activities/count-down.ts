import type { Label } from '#engine/ui/label';
import { getTimeTxt } from '#state/utils';

/** The label shows how long is left, each second until its view is gone; after the end it stays at 0. */
export function countDown(label: Label, secondsLeft: () => number, title = '活动倒计时：'): void {
  const show = () => {
    label.text = title + getTimeTxt(Math.max(0, secondsLeft()));
  };
  label.schedule(show, 1);
  show();
}
