import { storage } from '#engine/storage';

/** Small flags of features on this device. A missing key reads as an empty text. */
export function getLocalStorage(key: string): string {
  return storage.get(key) ?? '';
}

export function setLocalStorage(key: string, text: string): void {
  storage.set(key, text);
}
