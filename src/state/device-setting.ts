import { CCError } from '#startup/cc-log';
import { getLocalStorage, setLocalStorage } from './utils/local-storage';

/** What the device keeps for one player, under one of the names of `PlayDataKey`. */
export class DeviceSetting<T> {
  constructor(
    readonly key: string,
    readonly playerId: number,
  ) {}

  load(): T | null {
    const text = getLocalStorage(this.#name);
    if (!text) return null;
    try {
      return JSON.parse(text);
    } catch (error) {
      CCError('damaged setting:', this.#name, error);
      return null;
    }
  }

  save(value: T): void {
    setLocalStorage(this.#name, JSON.stringify(value));
  }

  get #name(): string {
    return `${this.key}+${this.playerId}`;
  }
}
