import { CCError } from '#startup/cc-log';

/** Calls a handler of the game. Its faults are its own: they must not keep the SDK from what it still has to do. */
export function tell<Args extends unknown[]>(
  handler: ((...args: Args) => void) | undefined,
  ...args: Args
): void {
  try {
    handler?.(...args);
  } catch (error) {
    CCError('SDK callback:', error);
  }
}
