import { guarded } from './errors';

type Callback = () => void;

interface Timer {
  owner: object;
  callback: Callback;
  /** Seconds until the next call. */
  left: number;
  interval: number;
  /** Calls still to come after the next one. */
  repeats: number;
  ended: boolean;
}

export const FOREVER = Number.POSITIVE_INFINITY;

/**
 * Timers of owners (components, managers). They know nothing of nodes: a timer runs whether its owner is active or
 * not, and ends with `cancelAll` when the owner is destroyed.
 */
class Scheduler {
  /** Seconds of the frame under way, for callbacks that run in each one. */
  dt = 0;

  #timers: Timer[] = [];
  #byOwner = new Map<object, Map<Callback, Timer>>();

  /**
   * Calls back after `delay` seconds and then every `interval` seconds, `repeats` more times. A delay of 0 means the
   * next frame. Asking again with the same callback replaces the pending timer.
   */
  add(owner: object, callback: Callback, delay: number, interval = 0, repeats = 0): void {
    this.cancel(owner, callback);
    const timer = { owner, callback, left: delay, interval, repeats, ended: false };
    this.#timers.push(timer);
    const own = this.#byOwner.get(owner);
    if (own) own.set(callback, timer);
    else this.#byOwner.set(owner, new Map([[callback, timer]]));
  }

  has(owner: object, callback: Callback): boolean {
    return this.#byOwner.get(owner)?.has(callback) ?? false;
  }

  cancel(owner: object, callback: Callback): void {
    const timer = this.#byOwner.get(owner)?.get(callback);
    if (timer) this.#end(timer);
  }

  cancelAll(owner: object): void {
    for (const timer of this.#byOwner.get(owner)?.values() ?? []) timer.ended = true;
    this.#byOwner.delete(owner);
  }

  clear(): void {
    for (const timer of this.#timers) timer.ended = true;
    this.#timers = [];
    this.#byOwner.clear();
  }

  get size(): number {
    return this.#timers.filter(timer => !timer.ended).length;
  }

  step(dt: number): void {
    this.dt = dt;
    // Timers asked for during the step belong to the next frame.
    const due = this.#timers;
    const count = due.length;
    for (let i = 0; i < count; i++) this.#advance(due[i]!, dt);
    if (due === this.#timers && due.some(timer => timer.ended)) {
      this.#timers = due.filter(timer => !timer.ended);
    }
  }

  #advance(timer: Timer, dt: number): void {
    if (timer.ended) return;
    timer.left -= dt;
    // The tolerance keeps sums of frame times from missing a round second by their last digit.
    while (!timer.ended && timer.left <= 1e-9) {
      if (timer.repeats <= 0) this.#end(timer);
      else timer.repeats--;
      guarded('timer', timer.callback);
      if (timer.interval <= 0) {
        timer.left = 0;
        return;
      }
      timer.left += timer.interval;
    }
  }

  #end(timer: Timer): void {
    timer.ended = true;
    const own = this.#byOwner.get(timer.owner);
    if (own?.get(timer.callback) !== timer) return;
    own.delete(timer.callback);
    if (own.size === 0) this.#byOwner.delete(timer.owner);
  }
}

export const scheduler = new Scheduler();
