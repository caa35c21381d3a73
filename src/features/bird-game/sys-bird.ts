import type { MinigameTaskRow } from '#features/minigames/tasks';
import type { Configuration } from '#state/tables/configuration';
import { groupBy } from '#state/utils';
import type { BirdConfig, BirdRankRow, BirdRow } from './rows';

declare module '#state/sys-data' {
  interface SysData {
    sysBird: SysBird;
  }
}

/** Pipes never come nearer to the upper and lower edge than this. */
const MARGIN = 130;
/** So far the bird can climb or fall from one gap to the next. */
const STEP = 230;

/** The bird game: its tables, and how the flight goes that is on now. */
export class SysBird {
  /** Of the page that was opened last. */
  activityId = 0;
  /** The one of the park, which is always there. */
  isDailyGame = false;
  pipeIsRunning = false;
  pipeMoveSpeed = 0;
  /** Height of the gap. */
  gap = 0;
  /** Half the height of the stage. */
  halfHeight = 0;
  /** For each kind of item, the pipes since the last one, and after how many the next one comes; 0 until that is rolled. */
  readonly itemBeginInds = [0, 0, 0];
  readonly itemAimInds = [0, 0, 0];
  /** Of the last gap. */
  #middle = 0;
  readonly game1PlayTimesCost: BirdConfig['game1PlayTimesCost'];
  /** By group. */
  readonly confBirdTask: ReadonlyMap<number, readonly MinigameTaskRow[]>;
  readonly #ranks: ReadonlyMap<number, readonly BirdRankRow[]>;
  readonly #rows: ReadonlyMap<number, readonly BirdRow[]>;

  constructor({
    activityGenericGameBirdRef = [],
    activityGenericGameBirdTaskRef = [],
    activityGenericGameBirdRankRef = [],
    activityGenericGameBirdConfigRef,
  }: Partial<Configuration>) {
    this.#rows = groupBy(activityGenericGameBirdRef, ({ group }) => group);
    this.#ranks = groupBy(activityGenericGameBirdRankRef, ({ group }) => group);
    this.confBirdTask = groupBy(activityGenericGameBirdTaskRef, ({ group }) => group);
    this.game1PlayTimesCost = activityGenericGameBirdConfigRef?.game1PlayTimesCost ?? [0, 0];
  }

  getRankBands(group: number): readonly BirdRankRow[] {
    return this.#ranks.get(group) ?? [];
  }

  getRewardByGroup(group: number): readonly BirdRow[] {
    return this.#rows.get(group) ?? [];
  }

  /** The next gap runs from -b up to a. */
  getPipeHight(): [a: number, b: number] {
    const half = this.gap / 2;
    const room = Math.max(0, this.halfHeight - half - MARGIN);
    const wish = this.#middle + Math.round((2 * Math.random() - 1) * STEP);
    const middle = Math.max(-room, Math.min(room, wish));
    this.#middle = middle;
    return [middle + half, half - middle];
  }
}
