import type { Label } from '#engine/ui/label';
import type { RichText } from '#engine/ui/rich-text';
import { getTimeTxt } from '#state/utils';

/** By their labels, so that a row that serves another entry gets another clock in place of its own. */
const clocks = new WeakMap<Label | RichText, () => void>();

/**
 * The label shows how long is left, each second until it is gone. `text` makes the words, or stands before the usual ones.
 * Once the time is over `atEnd` runs, and what the label shows is its own affair; without it the label shows 0, and goes
 * on if there is more time later.
 */
export function countDown(
  label: Label | RichText,
  secondsLeft: () => number,
  text: string | ((secondsLeft: number) => string) = '活动倒计时：',
  atEnd?: () => void,
): void {
  stopClock(label);
  const words = typeof text === 'string' ? (left: number) => text + getTimeTxt(left) : text;
  const tick = () => {
    const left = Math.max(0, secondsLeft());
    if (left > 0 || !atEnd) {
      label.text = words(left);
      return;
    }
    stopClock(label);
    atEnd();
  };
  clocks.set(label, tick);
  label.schedule(tick, 1);
  tick();
}

/** For a clock that shows 0 for its last second, and only then ends. `words` makes the whole text. */
export const countToZero = (
  label: Label | RichText,
  secondsLeft: () => number,
  words: (secondsLeft: number) => string,
  atEnd: () => void,
): void =>
  countDown(
    label,
    () => secondsLeft() + 1,
    left => words(left - 1),
    atEnd,
  );

/** The label keeps its text. */
export function stopClock(label: Label | RichText): void {
  const tick = clocks.get(label);
  if (tick) label.unschedule(tick);
  clocks.delete(label);
}
