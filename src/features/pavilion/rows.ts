import type { ItemPair } from '#state/public-def/items';

type Items = readonly ItemPair[];

/** Something that can be had each day for a video. */
export interface DailyPropsRow {
  id: number;
  /** Of the server, both included. */
  day: readonly [from: number, to: number];
  commodity: Items;
}

export interface CheckinRow {
  /** The round. */
  stage: number;
  /** Within the round, from 1. */
  days: number;
  gift: Items;
}

declare module '#state/tables/configuration' {
  interface Configuration {
    DailyPropsRef?: readonly DailyPropsRow[];
    ContinuousCheckinRef?: readonly CheckinRow[];
  }
}

/** Goods for the same days stand together. */
export function dailyGroups(rows: readonly DailyPropsRow[]): DailyPropsRow[][] {
  const groups: DailyPropsRow[][] = [];
  for (const row of rows) {
    const last = groups.at(-1);
    const [from, to] = last?.[0]?.day ?? [];
    if (last && row.day[0] === from && row.day[1] === to) last.push(row);
    else groups.push([row]);
  }
  return groups;
}

export function groupOn(groups: readonly DailyPropsRow[][], serverDay: number): DailyPropsRow[] | undefined {
  return groups.find(([first]) => first && first.day[0] <= serverDay && serverDay <= first.day[1]);
}

export type Rounds = ReadonlyMap<number, readonly CheckinRow[]>;

export function roundsOf(rows: readonly CheckinRow[]): Rounds {
  const stages = [...new Set(rows.map(({ stage }) => stage))].sort((a, b) => a - b);
  return new Map(stages.map(stage => [stage, rows.filter(row => row.stage === stage)]));
}

/**
 * The round that shows after so many sign-ins, and how many of its days are signed. A full round shows until the end of
 * the day that filled it; after the last one the first begins again.
 */
export function standing(
  rounds: Rounds,
  signs: number,
  isSignedToday: boolean,
): { round: number; day: number } {
  const all = [...rounds.values()].reduce((sum, { length }) => sum + length, 0);
  if (all === 0) return { round: 1, day: signs };
  let day = signs % all || (isSignedToday ? all : 0);
  for (const [round, { length }] of rounds) {
    if (day < length || (day === length && isSignedToday)) return { round, day };
    day -= length;
  }
  return { round: 1, day };
}
