/*
 * Keeps a player's log of what happened to his halos and his room, with the fights that belong to
 * it. An entry carries the `dtMill` of its fight, by which the log leads back to the full record.
 */
import { PracticeEvent } from '#features/practice/events';
import type { FightRecord } from '#messages/records/fight-record';
import type { PracticeNews } from '#messages/records/practice';
import { contextOf } from '#server/context';
import { isTownsman } from '#server/people/townsfolk';
import type { Player } from '#server/players';

export { PracticeEvent };

declare module '#server/players' {
  interface Player {
    /** Of his halos and his room, the newest first. */
    practiceNews?: PracticeNews[];
    /** Fights about them that can be seen again. */
    practiceFights?: FightRecord[];
  }
}

const LONGEST = 40;
const FIGHTS = 10;

export function remember(
  player: Player,
  news: PracticeNews,
  time = contextOf(player).now,
  fight?: FightRecord,
): void {
  // Townsfolk keep no log, so callers need not ask who the player is.
  if (isTownsman(player)) return;
  const entry = { ...news, time, ...(fight && { dtMill: fight.dtMill }) };
  const all = [entry, ...(player.practiceNews ?? [])];
  // Sorted because a caller may pass a time in the past, and the entry then belongs further down.
  // An entry older than forty others is dropped at once.
  player.practiceNews = all.sort((a, b) => (b.time ?? 0) - (a.time ?? 0)).slice(0, LONGEST);
  if (fight) player.practiceFights = [fight, ...(player.practiceFights ?? [])].slice(0, FIGHTS);
}
