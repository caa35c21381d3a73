/**
 * For what several buttons or a timer may start: while its promise runs, further calls do nothing. A single button needs
 * none of it, as it stays closed while its `async` handler runs.
 */
export function oneAtATime<A extends unknown[]>(
  run: (...args: A) => Promise<void>,
): (...args: A) => Promise<void> {
  let isRunning = false;
  return async (...args) => {
    if (isRunning) return;
    isRunning = true;
    try {
      await run(...args);
    } finally {
      isRunning = false;
    }
  };
}
