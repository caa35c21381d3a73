import { host } from '#host/current';
import { type Fields, fields, text } from './records';

export function stored(key: string): unknown {
  return host.storage.read(key);
}

export function storedText(key: string): string {
  return text(stored(key));
}

export function storedRecord(key: string): Fields {
  return fields(stored(key));
}

/** Nothing to store is stored as nothing: the hosts refuse `undefined` or make a text of it. */
export function store(key: string, value: unknown): void {
  if (value === undefined) host.storage.remove(key);
  else host.storage.write(key, value);
}

export function forget(...keys: string[]): void {
  for (const key of keys) host.storage.remove(key);
}

/** The member's id, which many keys end in. */
export function memberId(): string {
  return storedText('game_user_id');
}
