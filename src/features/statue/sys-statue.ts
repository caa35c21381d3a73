/*
 * Gives access to the statue's tables and the sums derived from them. The constructor builds
 * lookup maps once, keyed by level or by library and a second number, and the methods read them
 * without changing anything. Libraries count from 1 throughout. What a line may reach follows in
 * two steps: the highest value of its attribute in the library, then the share of it that the
 * statue's level permits.
 */
import type { AttrPair } from '#features/equipment/rows';
import type { Configuration } from '#state/tables/configuration';
import { toFixed, WHOLE } from '#state/utils/number-texts';
import type { PrayerParameter, PrayerPriceRow, PrayerRarityRow, StatueLevelRow } from './rows';

declare module '#state/sys-data' {
  interface SysData {
    sysStatue: SysStatue;
  }
}

export const LIBRARIES = [1, 2, 3];
/**
 * Assumed number of rows for a library that has no price rows.
 */
const USUAL_LINES = 5;

/**
 * Joins two numbers into one map key: library 2 with 3 lines gives `2_3`. The separator keeps 1
 * and 12 apart from 11 and 2.
 */
const keyOf = (libId: number, second: number) => `${libId}_${second}`;

/** The tables of the prayer statue. The server reads them too. */
export class SysStatue {
  readonly constConf: PrayerParameter;
  readonly upgradeConfs: readonly StatueLevelRow[];
  readonly prayConfs: readonly PrayerPriceRow[];
  readonly qualityConfs: readonly PrayerRarityRow[];
  /** Price rows by library. */
  readonly libHasNum = new Map<number, number>();
  readonly upgradeDic: ReadonlyMap<number, StatueLevelRow>;
  /** The first level with so many lines of a library. */
  readonly upgradeIdDic = new Map<string, StatueLevelRow>();
  readonly qualityDic: ReadonlyMap<string, PrayerRarityRow>;
  /** Offerings of the simple button. */
  readonly upgradeNum = 1;
  /** Lines of one library that can be locked. */
  readonly canLockMaxNum = 4;

  constructor(tables: Configuration) {
    this.constConf = tables.PrayerParameterRef;
    this.upgradeConfs = tables.PrayerUpgradeRef;
    this.prayConfs = tables.PrayerConsumptionRef;
    this.qualityConfs = tables.PrayersForRarityRef;
    // Counts rows, so each locked number with its own price adds one.
    for (const { libId } of this.prayConfs) this.libHasNum.set(libId, (this.libHasNum.get(libId) ?? 0) + 1);
    this.upgradeDic = new Map(this.upgradeConfs.map(row => [row.id, row]));
    for (const row of this.upgradeConfs) {
      const key = keyOf(row.libId, row.unlockEntries);
      // Several levels can repeat the same library and number of lines, and the first row in the
      // table wins. It is the lowest level only as long as the rows are sorted by `id`.
      if (!this.upgradeIdDic.has(key)) this.upgradeIdDic.set(key, row);
    }
    this.qualityDic = new Map(this.qualityConfs.map(row => [keyOf(row.libId, row.index), row]));
  }

  /** The day of the server from which the library is open. */
  openDayOf(libId: number): number {
    // The list starts at 0 and libraries at 1. A library without an entry gets day 0.
    return this.constConf.libOpenDay[libId - 1] ?? 0;
  }

  getUpgradeConf(level: number): StatueLevelRow | undefined {
    return this.upgradeDic.get(level);
  }

  getUpgradeConfByLvId(libId: number, entries: number): StatueLevelRow | undefined {
    return this.upgradeIdDic.get(keyOf(libId, entries));
  }

  /** Lines that the library may hold at a level of the statue. */
  linesAt(libId: number, level: number): number {
    // A row names just one library, so the latest row alone won't do. If level 5 grants library 1
    // one line, level 8 concerns library 2 and level 10 grants library 1 a second line, then
    // library 1 has 1 line at level 9 and 2 at level 10. The 0 covers a library without any row so
    // far, where the maximum would otherwise be minus infinity.
    const rows = this.upgradeConfs.filter(row => row.libId === libId && row.id <= level);
    return Math.max(0, ...rows.map(({ unlockEntries }) => unlockEntries));
  }

  getPrayConf(libId: number, locked: number): PrayerPriceRow | undefined {
    return this.prayConfs.find(row => row.libId === libId && row.lockedNumber === locked);
  }

  getQualityAttr(libId: number, quality: number): PrayerRarityRow | undefined {
    return this.qualityDic.get(keyOf(libId, quality));
  }

  getHightQuality(libId: number): readonly AttrPair[] {
    const { libOneMax, libTwoMax, libThreeMax } = this.constConf;
    // Any number other than 1 or 2 gets the third list, so callers must pass a valid library.
    return libId === 1 ? libOneMax : libId === 2 ? libTwoMax : libThreeMax;
  }

  #highest(libId: number, attrId: number): number {
    // 0 stands for an attribute that the library doesn't list; the percentages below check for it
    // before dividing.
    return this.getHightQuality(libId).find(([id]) => id === attrId)?.[1] ?? 0;
  }

  /** What a line can reach while the statue has that level. */
  limitOf(libId: number, attrId: number, level: number): number {
    // `limit` is measured in parts of `WHOLE`. With a share of half of `WHOLE` and a highest value
    // of 251, the result is 125, rounded down. A level without a row gives 0, so no line can be
    // strengthened there.
    const share = this.getUpgradeConf(level)?.limit ?? 0;
    return Math.floor((this.#highest(libId, attrId) * share) / WHOLE);
  }

  getHightQualityPercent(libId: number, attrId: number, value: number): string {
    if (this.#highest(libId, attrId) === 0) return '0.0%';
    return `${toFixed(this.getHightQualityPerNum(libId, attrId, value), 2)}%`;
  }

  getHightQualityPerNum(libId: number, attrId: number, value: number): number {
    const highest = this.#highest(libId, attrId);
    // In percent and not rounded: 150 of 200 gives 75. Values above the highest would give more
    // than 100.
    return highest === 0 ? 0 : (value / highest) * 100;
  }

  getAttrIdPerOneComat(attrId: number): number | undefined {
    return this.constConf.attrPower.find(([id]) => id === attrId)?.[1];
  }

  getLibHasNum(libId: number): number {
    return this.libHasNum.get(libId) ?? USUAL_LINES;
  }
}
