/** What a host tells about a failed call; each fills other fields. */
export interface HostError {
  errCode?: number;
  errNo?: number;
  errMsg?: string;
  /** Set by this layer: the time ran out before the host answered. */
  timedOut?: boolean;
}

/** A host operation ends in exactly one answer and never in an exception. */
export type Answer<T = unknown> = { ok: true; value: T } | { ok: false; error: HostError };

/** The pair of handlers that the mini-game hosts take with most calls. */
export interface Outcome<T = unknown> {
  success?(result: T): void;
  fail?(error: HostError): void;
}

/**
 * A host that answers twice is heard once; one that lacks the call, or answers what `read` cannot make sense of, has
 * refused it.
 */
export function ask<T>(call: (outcome: Outcome<T>) => unknown): Promise<Answer<T>>;
export function ask<Raw, T>(
  call: (outcome: Outcome<Raw>) => unknown,
  read: (result: Raw) => T,
): Promise<Answer<T>>;
export function ask(
  call: (outcome: Outcome) => unknown,
  read: (result: unknown) => unknown = result => result,
): Promise<Answer> {
  return new Promise(resolve => {
    const attempt = (step: () => void) => {
      try {
        step();
      } catch (error) {
        resolve(refused(error));
      }
    };
    attempt(() =>
      call({
        success: result => attempt(() => resolve({ ok: true, value: read(result) })),
        fail: error => resolve(refused(error)),
      }),
    );
  });
}

export function refused(error: unknown): { ok: false; error: HostError } {
  if (error instanceof Error) return { ok: false, error: { errMsg: error.message } };
  if (typeof error === 'object' && error !== null) return { ok: false, error };
  return { ok: false, error: error === undefined ? {} : { errMsg: String(error) } };
}

/** Milliseconds, as all times here: for requests that name no other. */
export const REQUEST_TIMEOUT = 60_000;
const GRACE = 1000;

/**
 * For calls that a host may leave unanswered. When the device has slept, the time is up before the answer that came
 * meanwhile is handed over: it gets another moment.
 */
export function within<T>(milliseconds: number, answer: Promise<Answer<T>>): Promise<Answer<T>> {
  return new Promise(resolve => {
    const due = Date.now() + milliseconds;
    const giveUp = () => resolve({ ok: false, error: { errMsg: 'timeout', timedOut: true } });
    let timer = setTimeout(() => {
      if (Date.now() - due < GRACE) giveUp();
      else timer = setTimeout(giveUp, GRACE);
    }, milliseconds);
    void answer.then(result => {
      clearTimeout(timer);
      resolve(result);
    });
  });
}
