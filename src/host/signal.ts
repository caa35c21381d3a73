import type { Unsubscribe } from './host';

/** Hosts take a listener for good; this lets ours go again. `listen` runs with the first of them. */
export function signal<T = void>(
  listen: (emit: (value: T) => void) => void,
): (handler: (value: T) => void) => Unsubscribe {
  const handlers = new Set<(value: T) => void>();
  let listening = false;
  return handler => {
    handlers.add(handler);
    if (!listening) {
      listening = true;
      listen(value => {
        for (const each of [...handlers]) each(value);
      });
    }
    return () => handlers.delete(handler);
  };
}
