type ErrorHandler = (error: unknown, where: string) => void;

let handler: ErrorHandler = (error, where) => console.error(where, error);

/** Where errors of game code end that was called by the engine; a test bench makes them fail the test. */
export function onEngineError(next: ErrorHandler): void {
  handler = next;
}

export function reportError(error: unknown, where: string): void {
  handler(error, where);
}

/** Runs game code so that its failure, now or in its promise, cannot stop the frame or the callers after it. */
export function guarded<A extends unknown[]>(
  where: string,
  callback: (...args: A) => unknown,
  ...args: A
): void {
  try {
    const result = callback(...args);
    if (result instanceof Promise) result.catch(error => reportError(error, where));
  } catch (error) {
    reportError(error, where);
  }
}
