import { guarded } from './errors';

let arrived: (() => void)[] = [];

/**
 * Tells of something loaded at the start of the next frame. Unlike a timer this outlives a restart: code that waits
 * is answered, and finds its nodes invalid.
 */
export function nextFrameTell(tell: () => void): void {
  arrived.push(tell);
}

export function tellArrived(): void {
  const due = arrived;
  arrived = [];
  for (const tell of due) guarded('load', tell);
}

/** The outcome in a later frame; a failure comes as a value. */
export function inLaterFrame<T>(loading: Promise<T>): Promise<T | Error> {
  return new Promise(resolve => {
    loading.then(
      value => nextFrameTell(() => resolve(value)),
      reason => nextFrameTell(() => resolve(reason instanceof Error ? reason : new Error(String(reason)))),
    );
  });
}
