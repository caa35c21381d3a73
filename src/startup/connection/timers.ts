import { localTime } from '../clock';

/** Delays by the clock on the wall: the engine's timers stop with the frames, networks don't. */
export interface Timers {
  /** Calls back once after so many milliseconds; what it returns calls that off. */
  after(milliseconds: number, callback: () => void): () => void;
}

const hostTimers: Timers = {
  after(milliseconds, callback) {
    const id = setTimeout(callback, milliseconds);
    return () => clearTimeout(id);
  },
};

let timers = hostTimers;

/** Without an argument, the host's own. */
export function useTimers(next: Timers = hostTimers): void {
  timers = next;
}

export function after(milliseconds: number, callback: () => void): () => void {
  return timers.after(milliseconds, callback);
}

const GRACE = 1000;

/**
 * A limit for an answer. When the device slept or was too busy, the limit comes late and the answer may be there
 * already, only not delivered yet: then it gets another moment.
 */
export function limit(milliseconds: number, tooLate: () => void): () => void {
  const due = localTime() + milliseconds;
  let cancel = after(milliseconds, () => {
    if (localTime() - due < GRACE) tooLate();
    else cancel = after(GRACE, tooLate);
  });
  return () => cancel();
}
