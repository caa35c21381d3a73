/*
 * Answers questions about the halo tables: rows by level or id, highest levels, and the fight
 * power between two levels. The constructor takes the tables from the configuration and prepares a
 * map of looks, a list of advanced looks and the worth of each attribute. Nothing of the player is
 * kept here, so callers pass in levels and ids. Most lookups give undefined for a missing row, and
 * the power methods count such a level as worth nothing.
 */
import type { AttrPair } from '#features/equipment/rows';
import type { Configuration } from '#state/tables/configuration';
import {
  type HaloAdvanceRow,
  type HaloLookRow,
  type HaloParameter,
  type HaloRefineRow,
  type HaloRefineTotalRow,
  type HaloSkillRow,
  type HaloStrengthenRow,
  HaloType,
  type HaloUpgradeRow,
} from './rows';

/**
 * Adds the type of `sysData.sysHalo` for the compiler; the feature's `tables` entry names the
 * class for it.
 */
declare module '#state/sys-data' {
  interface SysData {
    sysHalo: SysHalo;
  }
}

/** The lines of refining, each with attributes of its own. */
export const LINES = [1, 2, 3] as const;
/**
 * The numbers 1, 2 and 3, taken from `LINES` so that list and type can't drift apart.
 */
export type Line = (typeof LINES)[number];

export class SysHalo {
  readonly haloParameter: HaloParameter;
  /** The first one is shown of players without any. */
  readonly haloAppearance: readonly HaloLookRow[];
  /**
   * Begins with level 1, unlike the refining, enhancement and skill tables, which begin with level
   * 0.
   */
  readonly haloUpgrade: readonly HaloUpgradeRow[];
  readonly #looks: ReadonlyMap<number, HaloLookRow>;
  readonly #advanced: readonly HaloLookRow[];
  /**
   * The stars of all advanced looks in one list, found by id and level together and not by place.
   */
  readonly #stars: readonly HaloAdvanceRow[];
  readonly #refined: readonly HaloRefineRow[];
  readonly #refinedTotal: readonly HaloRefineTotalRow[];
  readonly #enhanced: readonly HaloStrengthenRow[];
  readonly #skills: readonly HaloSkillRow[];
  /** Fight power of a point, by attribute. */
  readonly #worths: ReadonlyMap<number, number>;

  constructor(configuration: Configuration) {
    this.haloParameter = configuration.haloParameterRef;
    this.haloAppearance = configuration.haloAppearanceRef;
    this.haloUpgrade = configuration.haloUpgradeRef;
    // Should an id occur twice, the later row wins.
    this.#looks = new Map(this.haloAppearance.map(row => [row.id, row]));
    this.#advanced = this.haloAppearance.filter(({ type }) => type === HaloType.advanced);
    this.#stars = configuration.haloAdvanceRef;
    this.#refined = configuration.haloRefineRef;
    this.#refinedTotal = configuration.haloRefineTotalRef;
    this.#enhanced = configuration.haloStrengthenRef;
    this.#skills = configuration.haloSkillRef;
    this.#worths = new Map(configuration.equipComatRef.map(({ id, comat }) => [id, comat]));
  }

  // Levels

  getNormalInfoByLv(level: number): HaloUpgradeRow | undefined {
    // Level 1 is at index 0. Level 0 asks for index -1 and gets undefined, which callers take as
    // no level yet.
    return this.haloUpgrade[level - 1];
  }

  getHaloUpgradeByClass(stage: number): HaloUpgradeRow | undefined {
    // The first row of the class, that is, its lowest level.
    return this.haloUpgrade.find(row => row.class === stage);
  }

  getMaxNormalLv(): number {
    return this.haloUpgrade.length;
  }

  /** The next level whose characteristic is greater; past the last one there is none. */
  getNextNormalLv(level: number): number {
    const now = this.getNormalInfoByLv(level)?.characteristic[1] ?? 0;
    // Index i holds level i + 1, so starting at i = level skips the present one. With bonuses 5,
    // 5, 8 for levels 1 to 3, level 1 leads to 3, and level 3 leads to 4, which has no row.
    const index = this.haloUpgrade.findIndex((row, i) => i >= level && row.characteristic[1] > now);
    return index < 0 ? this.getMaxNormalLv() + 1 : index + 1;
  }

  getMaxNormalStage(): number {
    // Relies on the last row having the highest class.
    return this.haloUpgrade.at(-1)?.class ?? 0;
  }

  // Looks

  getNormalIdByStage(stage: number): number {
    return this.getHaloUpgradeByClass(stage)?.appearanceId ?? 0;
  }

  getNormalHaloAppearanceById(id: number): HaloLookRow | undefined {
    const row = this.#looks.get(id);
    // An advanced look gives undefined here, even though its id is known.
    return row?.type === HaloType.normal ? row : undefined;
  }

  getNormalHaloLv(id: number): number {
    // Infinity for an unknown or advanced look, so that no level is ever high enough for it.
    return this.getNormalHaloAppearanceById(id)?.unlockLevel ?? Number.POSITIVE_INFINITY;
  }

  getHaloAppearanceById(id: number): HaloLookRow | undefined {
    return this.#looks.get(id);
  }

  getAdvancedHaloList(): readonly HaloLookRow[] {
    return this.#advanced;
  }

  getAdvanceHaloIdByItem(itemId: number): HaloLookRow | undefined {
    return this.#advanced.find(({ unlockItem }) => unlockItem === itemId);
  }

  /** Where another player's screen begins: with his level, or with the advanced look that he wears. */
  getPageById(id: number): { page: 0 | 1; subId: number } {
    // Place among the advanced looks, or -1 for a usual look and for 0, which both lead to the
    // level page.
    const subId = this.#advanced.findIndex(look => look.id === id);
    return { page: subId < 0 ? 0 : 1, subId };
  }

  getAdvanceCfgByLv(id: number, level: number): HaloAdvanceRow | undefined {
    return this.#stars.find(row => row.id === id && row.level === level);
  }

  getAdvanceMaxLevel(id: number): number {
    // The 0 keeps the result at 0 for an id without rows, where `Math.max` alone would give
    // -Infinity.
    return Math.max(0, ...this.#stars.filter(row => row.id === id).map(({ level }) => level));
  }

  getSpskillCfg(level: number): HaloSkillRow | undefined {
    return this.#skills[level];
  }

  getSpSkillMaxLv(): number {
    return this.#skills.length - 1;
  }

  // Refining and enhancement

  getRefineLevelAttr(level: number): HaloRefineRow | undefined {
    return this.#refined[level];
  }

  getRefineTotalLevelCfg(total: number): HaloRefineTotalRow | undefined {
    // Indexed by the sum of the three line levels, not by the level of one line.
    return this.#refinedTotal[total];
  }

  getRefineAttrMaxLevel(): number {
    // Row 0 is level 0, so 11 rows mean a highest level of 10.
    return this.#refined.length - 1;
  }

  getHaloStrengthenCfgByLv(level: number): HaloStrengthenRow | undefined {
    return this.#enhanced[level];
  }

  getMaxHaloStrengthenLv(): number {
    return this.#enhanced.length - 1;
  }

  /** The lowest enhancement level that opens so many terms of a fairy; -1 when none does. */
  getHaloStrengthenMinLv(entries: number): number {
    // The index is itself the level, as the table begins at 0.
    return this.#enhanced.findIndex(({ elfEntrys }) => elfEntrys >= entries);
  }

  // Fight power that comes with higher levels

  addUpLvTotalFight(from: number, to: number): number {
    return this.#gain(from, to, level => {
      const { magicList = [], characteristic } = this.getNormalInfoByLv(level) ?? {};
      // The class bonus counts together with the usual attributes; level 0 has no row and gives an
      // empty list.
      return characteristic ? [...magicList, characteristic] : [];
    });
  }

  addRefineLvTotalFight(line: Line, from: number, to: number): number {
    return this.#gain(from, to, level => this.getRefineLevelAttr(level)?.[`attribute${line}`] ?? []);
  }

  addAdvancedLvTotalFight(id: number, from: number, to: number): number {
    return this.#gain(from, to, level => {
      const row = this.getAdvanceCfgByLv(id, level);
      // `magicList` is a single pair in this table, so it is wrapped to form a list like the
      // others.
      return row ? [row.magicList] : [];
    });
  }

  addStrengthenTotalFight(from: number, to: number): number {
    return this.#gain(from, to, level => this.getHaloStrengthenCfgByLv(level)?.magicList ?? []);
  }

  /**
   * Rows hold totals and not increases, so only the two ends are compared and levels between them
   * don't matter. With an attribute worth 2 a point, going from 10 to 15 gives 30 - 20 = 10.
   */
  #gain(from: number, to: number, attributesAt: (level: number) => readonly AttrPair[]): number {
    const worthAt = (level: number) =>
      attributesAt(level).reduce((sum, [id, value]) => sum + value * (this.#worths.get(id) ?? 0), 0);
    // Rounded once at the end, and never below 0, so a step down or a missing target row takes no
    // power away.
    return Math.max(0, Math.round(worthAt(to) - worthAt(from)));
  }
}
