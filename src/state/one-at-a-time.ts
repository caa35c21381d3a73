import { playerData } from './player-data';

/**
 * For what several buttons or a timer may start: while its promise runs, further calls do nothing. A single button needs
 * none of it, as it stays closed while its `async` handler runs.
 */
export function oneAtATime<A extends unknown[]>(
  run: (...args: A) => Promise<void>,
): (...args: A) => Promise<void> {
  // A login that ends leaves its requests without an answer; they don't hold up the next one.
  let runsFor: object | null = null;
  return async (...args) => {
    const login = playerData;
    if (runsFor === login) return;
    runsFor = login;
    try {
      await run(...args);
    } finally {
      if (runsFor === login) runsFor = null;
    }
  };
}
