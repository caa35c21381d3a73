import type { ManorLogEntry } from '#features/manor/events';
import { contextOf } from '#server/context';
import { isTownsman } from '#server/people/townsfolk';
import type { Player } from '#server/players';

declare module '#server/players' {
  interface Player {
    /** Of his manor, the newest first. */
    manorLog?: ManorLogEntry[];
  }
}

const LONGEST = 30;

export function remember(
  player: Player,
  entry: Omit<ManorLogEntry, 'time'>,
  time = contextOf(player).now,
): void {
  if (isTownsman(player)) return;
  const log = [{ ...entry, time }, ...(player.manorLog ?? [])];
  player.manorLog = log.sort((a, b) => b.time - a.time).slice(0, LONGEST);
}
