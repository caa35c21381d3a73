import { type ManorLogEntry, ManorRecordEvent } from '#features/manor/events';
import type { FightRecord } from '#messages/records/fight-record';
import { contextOf } from '#server/context';
import { isTownsman } from '#server/people/townsfolk';
import type { Player } from '#server/players';

declare module '#server/players' {
  interface Player {
    /** Of his manor, the newest first. */
    manorLog?: ManorLogEntry[];
    /** Those with thieves that can be seen again. */
    manorFights?: FightRecord[];
  }
}

/** What has happened there so far: thieves from among the residents are noted with the time at which they get away. */
export const logOf = ({ manorLog = [] }: Player, now: number): ManorLogEntry[] =>
  manorLog.filter(({ time }) => time <= now);

/** Of a thief who was driven away before `end`, when he would have got away. */
export function forgetTheft(player: Player, end: number): void {
  const isIt = ({ event, time }: ManorLogEntry) => event === ManorRecordEvent.EVENT2 && time === end;
  player.manorLog = player.manorLog?.filter(entry => !isIt(entry));
}

const LONGEST = 30;
const FIGHTS = 10;

export function remember(
  player: Player,
  entry: Omit<ManorLogEntry, 'time'>,
  time = contextOf(player).now,
  fight?: FightRecord,
): void {
  if (isTownsman(player)) return;
  const log = [{ ...entry, time, dtMill: fight?.dtMill }, ...(player.manorLog ?? [])];
  if (fight) player.manorFights = [fight, ...(player.manorFights ?? [])].slice(0, FIGHTS);
  player.manorLog = log.sort((a, b) => b.time - a.time).slice(0, LONGEST);
}
