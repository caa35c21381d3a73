import { mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';
import type { Account } from './connection/accounts';
import type { Player } from './players';
import type { Waiting } from './timers';

interface Saved {
  /** Server seconds; the areas count their days from it. */
  firstStart: number;
  /** Milliseconds that the server's clock is before that of the machine. */
  ahead?: number;
  accounts: Account[];
  players: Player[];
  /** What players have together. */
  shared?: Record<string, object>;
  timers?: Waiting[];
}

export interface Storage {
  /** Nothing at the very first start. */
  load(): Saved | undefined;
  save(saved: Saved): void;
}

export const memory: Storage = { load: () => undefined, save() {} };

/** One JSON file, for this user's eyes alone: it holds the tokens of the players. */
export function file(path: string): Storage {
  return {
    load() {
      let text: string;
      try {
        text = readFileSync(path, 'utf8');
      } catch {
        return undefined;
      }
      try {
        return JSON.parse(text);
      } catch (error) {
        renameSync(path, `${path}.damaged`);
        console.warn(`${path} could not be read and is now ${path}.damaged; the server starts empty.`, error);
        return undefined;
      }
    },
    save(saved) {
      mkdirSync(dirname(path), { recursive: true });
      // A crash while writing must not cost the players what they have.
      const next = `${path}.new${process.pid}`;
      writeFileSync(next, JSON.stringify(saved), { mode: 0o600 });
      renameSync(next, path);
    },
  };
}
