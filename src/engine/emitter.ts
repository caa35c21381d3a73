import { reportError } from './errors';

interface Entry {
  listener: unknown;
  owner: object | undefined;
  once: boolean;
  removed: boolean;
}

/** The emitters on which an owner listens, so that its end finds all of them. */
const heardBy = new WeakMap<object, Set<{ offOwner(owner: object): void }>>();

/** For owners that have ended. */
export function endListening(owner: object): void {
  for (const emitter of heardBy.get(owner) ?? []) emitter.offOwner(owner);
  heardBy.delete(owner);
}

/**
 * Listeners by event name, called in the order they came. Listeners may come and go while an event is under way:
 * one that was removed is not called any more, one that was added waits for the next event. Those that belong to a
 * component end with it.
 */
export class Emitter<Events extends { [K in keyof Events]: unknown[] }> {
  #entries = new Map<keyof Events, Entry[]>();

  on<K extends keyof Events>(type: K, listener: (...args: Events[K]) => void, owner?: object): void {
    this.#add(type, { listener, owner, once: false, removed: false });
  }

  once<K extends keyof Events>(type: K, listener: (...args: Events[K]) => void, owner?: object): void {
    this.#add(type, { listener, owner, once: true, removed: false });
  }

  /** Without a listener, all listeners of the type go. */
  off<K extends keyof Events>(type: K, listener?: (...args: Events[K]) => void, owner?: object): void {
    this.#remove(
      type,
      entry => !listener || (entry.listener === listener && (!owner || entry.owner === owner)),
    );
  }

  offOwner(owner: object): void {
    for (const type of this.#entries.keys()) this.#remove(type, entry => entry.owner === owner);
  }

  /** Without a type, the listeners of all events go. */
  removeAll(type?: keyof Events): void {
    for (const each of type === undefined ? this.#entries.keys() : [type]) this.#remove(each, () => true);
  }

  has(type: keyof Events): boolean {
    return this.#entries.has(type);
  }

  /** Whether there is any listener. */
  get isHeard(): boolean {
    return this.#entries.size > 0;
  }

  /** Listeners of all events together. */
  get size(): number {
    return [...this.#entries.values()].reduce((sum, entries) => sum + entries.length, 0);
  }

  emit<K extends keyof Events>(type: K, ...args: Events[K]): void {
    const entries = this.#entries.get(type);
    if (!entries) return;
    for (const entry of entries) {
      if (entry.removed) continue;
      if (entry.once) this.#remove(type, other => other === entry);
      try {
        (entry.listener as (...args: unknown[]) => void).apply(entry.owner, args);
      } catch (error) {
        reportError(error, `listener of ${String(type)}`);
      }
    }
  }

  #add(type: keyof Events, entry: Entry): void {
    if (entry.owner) {
      const heard = heardBy.get(entry.owner) ?? new Set();
      heardBy.set(entry.owner, heard.add(this));
    }
    this.#entries.set(type, [...(this.#entries.get(type) ?? []), entry]);
  }

  #remove(type: keyof Events, matches: (entry: Entry) => boolean): void {
    const entries = this.#entries.get(type);
    if (!entries) return;
    const kept = entries.filter(entry => !matches(entry));
    for (const entry of entries) if (matches(entry)) entry.removed = true;
    if (kept.length > 0) this.#entries.set(type, kept);
    else this.#entries.delete(type);
  }
}
