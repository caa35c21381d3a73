/** Where texts are kept from one run to the next. It takes and gives without exceptions, also when it is full. */
export interface StorageBackend {
  /** Null for a key that was never written. */
  get(key: string): string | null;
  set(key: string, text: string): void;
  remove(key: string): void;
}

class Memory implements StorageBackend {
  #texts = new Map<string, string>();
  get(key: string): string | null {
    return this.#texts.get(key) ?? null;
  }
  set(key: string, text: string): void {
    this.#texts.set(key, text);
  }
  remove(key: string): void {
    this.#texts.delete(key);
  }
}

/** Texts by key on this device; for this run only until it is given a place. */
export let storage: StorageBackend = new Memory();

export function setStorage(next: StorageBackend): void {
  storage = next;
}
