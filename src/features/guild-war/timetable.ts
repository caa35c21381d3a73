import type { GuildWarDetail } from '#messages/records/guild-war';
import { DAY, dayNumber, weekDay, weekStart } from '#startup/game-calendar';
import { GuildWarStateEnum } from './kinds';

const { Sign, Adjust, Waiting, Combat, Settlement, End } = GuildWarStateEnum;

/** One on each war day, with the number of its weekday. */
export const ROUNDS = [2, 3, 4, 5, 6] as const;
export type Round = (typeof ROUNDS)[number];
const LAST = 6;

/** Seconds of a war day. */
const hours = { match: 6 * 3600, wait: 19 * 3600 + 50 * 60, fight: 20 * 3600, reward: 20 * 3600 + 30 * 60 };

/** Seconds after the last fight in which its result stands on the scene. */
const AFTER_LAST = 7200;

/** Seconds of each duel. */
export const ROUND_SECONDS = 60;

/** Guilds with so many members are signed up by themselves. */
export const LEAST_MEMBERS = 20;

/** Weeks of a season. */
export const SEASON_WEEKS = 4;

export type WarTimes = Partial<GuildWarDetail>;

/** Of a week, by its number. */
export function timesOf(week: number): WarTimes {
  const times: Record<string, number> = { start_time: weekStart(week) };
  for (const round of ROUNDS) {
    const day = weekStart(week) + (round - 1) * DAY;
    for (const [part, seconds] of Object.entries(hours)) times[`${part}_round_${round}`] = day + seconds;
  }
  times.end_time = times[`reward_round_${LAST}`]! + AFTER_LAST;
  return times;
}

export interface RoundTimes {
  round: Round;
  match: number;
  wait: number;
  fight: number;
  reward: number;
  /** When the next one begins, or the last has been on show long enough. */
  next: number;
}

export function roundTimes(times: WarTimes, round: Round): RoundTimes {
  const at = (part: keyof typeof hours, of: Round) => times[`${part}_round_${of}`] ?? 0;
  const reward = at('reward', round);
  return {
    round,
    match: at('match', round),
    wait: at('wait', round),
    fight: at('fight', round),
    reward,
    next: round === LAST ? reward + AFTER_LAST : at('match', (round + 1) as Round),
  };
}

/** The phase, the seconds left in it, and how long it is. A phase of 0 is none. */
export type Period = [phase: GuildWarStateEnum | 0, left: number, length: number];

const NONE: Period = [0, 0, 1];

export function periodAt(times: WarTimes, now: number): Period {
  const { start_time: start = 0, match_round_2: first = 0, end_time: end = Number.POSITIVE_INFINITY } = times;
  if (now >= end) return [End, 0, 1];
  if (now >= start && now < first) return [Sign, first - now, first - start];
  for (const round of ROUNDS) {
    const { match, wait, fight, reward, next } = roundTimes(times, round);
    if (now < match || now >= next) continue;
    if (now < wait) return [Adjust, wait - now, wait - match];
    // The very second of the fight still belongs to those who wait.
    if (now <= fight) return [Waiting, fight - now, fight - wait];
    if (now < reward) return [Combat, reward - now, reward - fight];
    return [Settlement, next - now, next - reward];
  }
  return NONE;
}

/** The last round whose fight is over and counted, as far as this week has one. */
export const lastCounted = (times: WarTimes, now: number): Round | undefined =>
  ROUNDS.findLast(round => roundTimes(times, round).reward <= now);

/** Rewards grow with the age of the server; all of one week belong to the day on which it began. */
export const rewardGroup = (serverDay: number, now: number): number =>
  Math.max(1, serverDay - weekDay(now) + 1);

/** Seasons count from the first whole one that the oldest guilds have seen. */
export function seasonOf(week: number, firstWeek: number): { season: number; round: number } {
  const weeks = Math.max(0, week - firstWeek);
  return { season: Math.floor(weeks / SEASON_WEEKS) + 1, round: (weeks % SEASON_WEEKS) + 1 };
}

export const isSameDay = (one: number, other: number): boolean => dayNumber(one) === dayNumber(other);
