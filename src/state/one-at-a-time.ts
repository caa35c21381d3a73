import { playerData } from './player-data';
import { onRestart } from './restart';

const underWay = new Set<string>();
// What a login leaves without an answer can be asked for again.
onRestart(() => underWay.clear());

/**
 * Around what a player does at the server: while the same is under way, it does nothing and gives nothing. The button may
 * be another one by then, since views are closed and opened anew. `what` names all on which it depends, such as the row
 * whose reward is claimed.
 */
export async function once<T>(what: string, act: () => Promise<T>): Promise<T | undefined> {
  if (underWay.has(what)) return undefined;
  underWay.add(what);
  try {
    return await act();
  } finally {
    underWay.delete(what);
  }
}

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
