import { onRestart } from './restart';

const underWay = new Map<unknown, object>();
// What a login leaves without an answer can be asked for again.
onRestart(() => underWay.clear());

/**
 * Around what a player does at the server: while the same is under way, it does nothing and gives nothing. The button may
 * be another one by then, since views are closed and opened anew. `what` names all on which it depends, such as the row
 * whose reward is claimed.
 */
export async function once<T>(what: unknown, act: () => Promise<T>): Promise<T | undefined> {
  if (underWay.has(what)) return undefined;
  const turn = {};
  underWay.set(what, turn);
  try {
    return await act();
  } finally {
    // After a restart it may be under way again.
    if (underWay.get(what) === turn) underWay.delete(what);
  }
}

/**
 * For what several buttons or a timer may start: while its promise runs, further calls do nothing. A single button needs
 * none of it, as it stays closed while its `async` handler runs.
 */
export const oneAtATime =
  <A extends unknown[]>(run: (...args: A) => Promise<void>) =>
  (...args: A): Promise<void> =>
    once(run, () => run(...args));
