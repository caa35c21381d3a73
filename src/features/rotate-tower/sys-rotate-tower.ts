/*
 * Keeps the rotate tower's configuration tables and answers lookups on them. Each lookup scans the
 * stored arrays in table order, with nothing cached or sorted. The two questions about a single
 * difficulty rest on getDifficulties, so they share its notion of which rows belong to a boss.
 */
import type { Configuration } from '#state/tables/configuration';
import type { RotateTowerBossRow, RotateTowerConfig, RotateTowerRankRow } from './rows';

declare module '#state/sys-data' {
  interface SysData {
    sysRotateTower: SysRotateTower;
  }
}

/** The bosses of the rotate tower. */
export class SysRotateTower {
  readonly rotateTowerConfigRef: RotateTowerConfig;
  readonly rotateTowerBossRef: readonly RotateTowerBossRow[];
  readonly rotateTowerRankRef: readonly RotateTowerRankRow[];

  constructor({
    rotateTowerConfigRef,
    rotateTowerBossRef = [],
    rotateTowerRankRef = [],
  }: Partial<Configuration>) {
    // The two lists default to empty, so that lookups on them find nothing instead of failing; the
    // configuration has no default.
    this.rotateTowerConfigRef = rotateTowerConfigRef!;
    this.rotateTowerBossRef = rotateTowerBossRef;
    this.rotateTowerRankRef = rotateTowerRankRef;
  }

  /** Each boss once. */
  getRotateTowerBossList(): RotateTowerBossRow[] {
    const types = this.rotateTowerBossRef.map(({ type }) => type);
    // indexOf gives a type's first position, so types 1, 1, 2 keep rows 0 and 2.
    return this.rotateTowerBossRef.filter(({ type }, i) => types.indexOf(type) === i);
  }

  getRotateTowerBossConfig(area: number, type: number, difficulty: number): RotateTowerBossRow | undefined {
    return this.getDifficulties(area, type).find(row => row.difficulty === difficulty);
  }

  checkDiffIsMaxDiff(area: number, type: number, difficulty: number): boolean {
    // Counts rows instead of comparing: with difficulties 1 to 9 there are 9 rows, and 9 is the
    // hardest. This needs a table without gaps.
    return difficulty === this.getDifficulties(area, type).length;
  }

  getRankRewardListByArea(area: number): RotateTowerRankRow[] {
    return this.rotateTowerRankRef.filter(({ openDays }) => openDays === area);
  }

  /** A boss from the easiest fight to the hardest. */
  getDifficulties(area: number, type: number): RotateTowerBossRow[] {
    return this.rotateTowerBossRef.filter(row => row.openDays === area && row.type === type);
  }
}
