import { reportError } from './errors';

/** Where texts are kept from one run to the next. */
export interface StorageBackend {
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

/** Texts by key on this device. Where it is full or forbidden, what was written still holds for this run. */
class Storage {
  #backend: StorageBackend = new Memory();
  /** What the backend refused to take; null for a removal. */
  #refused = new Map<string, string | null>();

  use(backend: StorageBackend): void {
    this.#backend = backend;
    this.#refused.clear();
  }

  /** Null for a key that was never written. */
  get(key: string): string | null {
    const refused = this.#refused.get(key);
    if (refused !== undefined) return refused;
    try {
      return this.#backend.get(key);
    } catch (error) {
      reportError(error, 'storage');
      return null;
    }
  }

  set(key: string, text: string): void {
    this.#write(key, text, () => this.#backend.set(key, text));
  }

  remove(key: string): void {
    this.#write(key, null, () => this.#backend.remove(key));
  }

  #write(key: string, text: string | null, write: () => void): void {
    try {
      write();
      this.#refused.delete(key);
    } catch (error) {
      this.#refused.set(key, text);
      reportError(error, 'storage');
    }
  }
}

export const storage = new Storage();
