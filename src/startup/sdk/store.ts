import { host } from '#host/current';
import { type Fields, fields, text } from './records';

/** What must outlast the game's own data: who the player is, and what he has paid. */
const kept = new Set<string>();

/** Keeps what lies under the key even if this run never uses it. */
export function lasting(key: string): string {
  kept.add(key);
  return key;
}

/** Clears the storage of the game. What has been stored or read here stays: it is made only when the program starts. */
export function clearCache(): void {
  const { storage } = host;
  const values = [...kept].map(key => [key, storage.read(key)] as const);
  storage.clear();
  for (const [key, value] of values) if (value !== undefined) storage.write(key, value);
}

export function stored(key: string): unknown {
  kept.add(key);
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
  kept.add(key);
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
