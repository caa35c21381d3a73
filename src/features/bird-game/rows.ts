import type { MinigameTaskRow } from '#features/minigames/tasks';
import type { ItemPair } from '#state/public-def/items';

/** How hard it is to fly, and what scores are rewarded. */
export interface BirdRow {
  id: number;
  group: number;
  /** From 1 on. */
  level: number;
  name: string;
  /** Of the pipes, in units a second. */
  speed: number;
  /** Height of the gap between them. */
  gap: number;
  /** From the lowest score to the highest. */
  reward: readonly (readonly [itemId: number, amount: number, score: number])[];
}

export interface BirdRankRow {
  group: number;
  section: readonly [first: number, last: number];
  reward: readonly ItemPair[];
}

export interface BirdConfig {
  /** Of one more play. */
  game1PlayTimesCost: ItemPair;
  /** Each day. */
  plays: number;
  /** For each flight, by its score. */
  prize: readonly [itemId: number, scoreForOne: number, most: number];
}

export interface BirdRecord {
  /** Of the run, from 1; what is counted by days begins anew with each. */
  day: number;
  playNum: number;
  /** The best score, by level. */
  levelScore: Record<number, number>;
  /** What has been claimed, by level: positions in its rewards. */
  rewards: Record<number, number[]>;
  todayScore: number;
  todayIntoNum: number;
  totalScore: number;
  /** Tasks whose reward has been claimed. */
  taskReward: number[];
  /** The flight that has begun and not ended. */
  flight: { level: number; at: number } | null;
}

/** Before the first flight. */
export const noFlights = (): BirdRecord => ({
  day: 0,
  playNum: 0,
  levelScore: {},
  rewards: {},
  todayScore: 0,
  todayIntoNum: 0,
  totalScore: 0,
  taskReward: [],
  flight: null,
});

/** `opt` of a request. */
export const BirdOption = { start: 1, end: 2, buyPlay: 3, claimTask: 7 } as const;

/** What pipes can carry. */
export const BirdItem = { none: -1, coin: 0, shield: 1, star: 2 } as const;

/** Points for each of them. */
export const itemScores = [2, 0, 5] as const;

/** From one pair of pipes to the next. */
export const PIPE_DISTANCE = 360;

/** What tasks count: flights of today, points of today, points of the whole run. */
export const birdProgress = ({
  todayIntoNum = 0,
  todayScore = 0,
  totalScore = 0,
}: Partial<BirdRecord>): number[] => [todayIntoNum, todayScore, totalScore];

/** Nobody passes more pipes in the time, or finds more on them. Clocks may differ by a moment. */
export function mostScore({ speed }: BirdRow, seconds: number): number {
  const pipes = Math.ceil(((seconds + 2) * speed) / PIPE_DISTANCE);
  return pipes * (1 + Math.max(...itemScores));
}

declare module '#state/tables/configuration' {
  interface Configuration {
    activityGenericGameBirdRef?: readonly BirdRow[];
    activityGenericGameBirdTaskRef?: readonly MinigameTaskRow[];
    activityGenericGameBirdRankRef?: readonly BirdRankRow[];
    activityGenericGameBirdConfigRef?: BirdConfig;
  }
}
