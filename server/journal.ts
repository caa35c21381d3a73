/**
 * A refused request changes nothing, wherever its handler has noticed that it cannot go on. What players and areas have is
 * kept as JSON: before a request touches one of their parts, the journal notes how it was.
 */
interface Journal {
  /** What brings each part back that the request has touched. */
  readonly undo: (() => void)[];
  /** What others are told, and what happens later: once the request is known to be done. */
  readonly effects: (() => void)[];
}

let journal: Journal | undefined;

/** Runs a request: it is done as a whole, or it throws and nothing has happened. */
export function asAWhole<T>(run: () => T): T {
  const mine: Journal = { undo: [], effects: [] };
  journal = mine;
  let result: T;
  try {
    result = run();
  } catch (error) {
    journal = undefined;
    for (const undo of mine.undo) undo();
    throw error;
  }
  journal = undefined;
  for (const effect of mine.effects) effect();
  return result;
}

/** For what cannot be taken back, such as words to a client: waits until the request is done, if there is one. */
export function onceDone(effect: () => void): void {
  if (journal) journal.effects.push(effect);
  else effect();
}

/** Stays also when the request is refused: what has to be set up once, by the first request that needs it. */
export function forGood<T>(run: () => T): T {
  const paused = journal;
  journal = undefined;
  try {
    return run();
  } finally {
    journal = paused;
  }
}

/** An object whose parts come back when a request is refused. */
export function restorable<T extends object>(holder: T): T {
  return new Proxy(holder, new Keeper() as ProxyHandler<T>);
}

type Parts = Record<PropertyKey, unknown>;

class Keeper implements ProxyHandler<Parts> {
  #journal: Journal | undefined;
  readonly #noted = new Set<PropertyKey>();

  get(parts: Parts, key: PropertyKey): unknown {
    const part = parts[key];
    if (journal && typeof part === 'object') this.#note(parts, key);
    return part;
  }

  set(parts: Parts, key: PropertyKey, value: unknown): boolean {
    if (journal) this.#note(parts, key);
    parts[key] = value;
    return true;
  }

  deleteProperty(parts: Parts, key: PropertyKey): boolean {
    if (journal) this.#note(parts, key);
    return delete parts[key];
  }

  #note(parts: Parts, key: PropertyKey): void {
    if (this.#journal !== journal) {
      this.#journal = journal;
      this.#noted.clear();
    }
    if (this.#noted.has(key)) return;
    this.#noted.add(key);
    const isThere = Object.hasOwn(parts, key);
    const before = JSON.stringify(parts[key]);
    journal!.undo.push(() => {
      if (!isThere) delete parts[key];
      // An unchanged part stays the same object, as other code may hold it.
      else if (JSON.stringify(parts[key]) !== before) parts[key] = before && JSON.parse(before);
    });
  }
}
