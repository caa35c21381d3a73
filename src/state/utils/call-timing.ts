import { nextFrameTell } from '#engine/loads';
import { scheduler } from '#engine/scheduler';
import { localTime } from '#startup/clock';

export function delayOneFrame(): Promise<void> {
  return new Promise(nextFrameTell);
}

/** Ends with the scene. */
export function scheduleOnce(callback: () => void, seconds: number): void {
  scheduler.add({}, callback, seconds);
}

/** Against repeated taps: the first call of each span of time runs, the others are dropped. Milliseconds. */
export function debounce<This, A extends unknown[]>(
  handler: (this: This, ...args: A) => void,
  span = 300,
): (this: This, ...args: A) => void {
  let next = Number.NEGATIVE_INFINITY;
  return function (this: This, ...args: A) {
    const now = localTime();
    if (now < next) return;
    next = now + span;
    handler.apply(this, args);
  };
}
