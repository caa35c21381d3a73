import { storage } from '#engine/storage';
import { getNextSomeDay, getSecond } from './server-time';

/** Small flags of features on this device. A missing key reads as an empty text. */
export function getLocalStorage(key: string): string {
  return storage.get(key) ?? '';
}

export function setLocalStorage(key: string, text: string): void {
  storage.set(key, text);
}

/** For what comes once a day: it is due again when the server's next day begins. */
export function markForToday(key: string): void {
  setLocalStorage(key, String(getNextSomeDay(1)));
}

export function isMarkedForToday(key: string): boolean {
  return Number(getLocalStorage(key)) > getSecond();
}
