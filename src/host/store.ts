import type { KeyValueStore } from './host';

/** What a host offers; every call may throw. */
type HostStore = Pick<KeyValueStore, 'read' | 'write' | 'remove' | 'clear'>;

/** Keeps for the run what the host refuses to keep for longer. */
export function lenientStore(host: HostStore): KeyValueStore {
  // As JSON text, or `undefined` for a value that could not be removed.
  const refused = new Map<string, string | undefined>();
  return {
    read(key) {
      if (refused.has(key)) {
        const text = refused.get(key);
        return text === undefined ? undefined : JSON.parse(text);
      }
      try {
        return host.read(key);
      } catch {
        return undefined;
      }
    },
    write(key, value) {
      try {
        host.write(key, value);
        refused.delete(key);
      } catch {
        refused.set(key, JSON.stringify(value));
      }
    },
    remove(key) {
      try {
        host.remove(key);
        refused.delete(key);
      } catch {
        refused.set(key, undefined);
      }
    },
    clear() {
      refused.clear();
      try {
        host.clear();
      } catch {
        // Nothing of it could be read either.
      }
    },
  };
}
