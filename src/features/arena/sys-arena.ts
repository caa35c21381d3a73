/*
 * Holds the tables of the arenas and answers questions about them. The constructor keeps the lists
 * in their order and builds maps for lookups by key; the fields are readonly and are set only
 * there. Rewards by rank and points by difference search their bands from the top, so the first
 * band that fits counts.
 */
import type { Configuration } from '#state/tables/configuration';
import type {
  ArenaBandRow,
  ArenaBoxRow,
  ArenaConfig,
  ArenaScoreRow,
  CrossMatchingRow,
  GradeRow,
} from './rows';

/**
 * Makes `sysData.sysArena` known to the type checker; it does not create the object.
 */
declare module '#state/sys-data' {
  interface SysData {
    sysArena: SysArena;
  }
}

type Tables = Pick<
  Configuration,
  | 'arenaConfigRef'
  | 'arenaScoreRef'
  | 'dayRankingRef'
  | 'weekRankingRef'
  | 'crossDanGradingRef'
  | 'crossMatchingRef'
  | 'arenaBoxRef'
>;

const DAILY = 1;

/** Both arenas, and the lottery for what they bring. */
export class SysArena {
  readonly arenaData: ArenaConfig;
  readonly arenaScoreRef: readonly ArenaScoreRow[];
  readonly dayreawrd: readonly ArenaBandRow[];
  readonly weekreawrd: readonly ArenaBandRow[];
  readonly crossDanGradingRef: readonly GradeRow[];
  readonly crossMatchingRef: readonly CrossMatchingRow[];
  readonly winFieldMap: ReadonlyMap<number, GradeRow>;
  readonly winFieldRobotMap: ReadonlyMap<number, CrossMatchingRow>;
  readonly gradeRobotMap: ReadonlyMap<number, CrossMatchingRow>;
  readonly arenaBoxRef: ReadonlyMap<number, ArenaBoxRow>;

  constructor(configuration: Tables) {
    this.arenaData = configuration.arenaConfigRef;
    this.arenaScoreRef = configuration.arenaScoreRef;
    this.dayreawrd = configuration.dayRankingRef;
    this.weekreawrd = configuration.weekRankingRef;
    this.crossDanGradingRef = configuration.crossDanGradingRef;
    this.crossMatchingRef = configuration.crossMatchingRef;
    this.winFieldMap = firstBy(this.crossDanGradingRef, ({ winField }) => winField);
    this.winFieldRobotMap = firstBy(this.crossMatchingRef, ({ win }) => win);
    this.gradeRobotMap = firstBy(this.crossMatchingRef, ({ rankId }) => rankId);
    // Unlike `firstBy`, this keeps the last row if a `timeId` occurs twice.
    this.arenaBoxRef = new Map(configuration.arenaBoxRef.map(row => [row.timeId, row]));
  }

  /** Whoever has no place gets what the last ones get. `kind` is 1 for each day, anything else for the week. */
  getRewardByRank(rank: number | undefined, kind: number): ArenaBandRow {
    const bands = kind === DAILY ? this.dayreawrd : this.weekreawrd;
    // 0 and undefined become NaN, which fails both comparisons, so no band can match by accident.
    const place = rank || Number.NaN;
    // A rank beyond the last band ends up here too. The table must have at least one row, or the
    // result would be undefined.
    return bands.find(({ section: [first, last] }) => first <= place && place <= last) ?? bands.at(-1)!;
  }

  /** By how far the points of both are apart. */
  getAreanWinScore(difference: number): number {
    // Both ends belong to a band: a section from 0 to 50 still covers 50. A difference outside the
    // bands brings 0.
    const row = this.arenaScoreRef.find(
      ({ section: [low, high] }) => low <= difference && difference <= high,
    );
    return row?.score ?? 0;
  }

  getArenaBoxByTimeId(timeId: number): ArenaBoxRow | null {
    return this.arenaBoxRef.get(timeId) ?? null;
  }
}

/**
 * Rows with the keys 1, 1 and 2 give two entries, and the second row with key 1 is dropped.
 */
function firstBy<T>(rows: readonly T[], keyOf: (row: T) => number): Map<number, T> {
  const map = new Map<number, T>();
  for (const row of rows) if (!map.has(keyOf(row))) map.set(keyOf(row), row);
  return map;
}
