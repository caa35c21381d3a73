import type { Configuration } from '#state/tables/configuration';
import { groupBy } from '#state/utils/lists';
import {
  type AdvancedWingRow,
  LookType,
  type MainLibraryRow,
  type SubLibraryRow,
  type WingBookRow,
  type WingLookRow,
  type WingParameter,
  type WingPieceRow,
  type WingSetRow,
  type WingShowRow,
  type WingSuitRow,
} from './rows';

/** Positions of the pieces that a scheme holds. */
export const POSITIONS = [1, 2, 3, 4, 5, 6] as const;
export const WingEquipPosName = ['天晶', '地晶', '风晶', '火晶', '雷晶', '水晶'] as const;

/** By how many degrees the picture of a piece is turned, by its position. */
export const WingIconRotate = [0, -60, -120, 180, 120, 60] as const;

/** Three sets of pieces that are worn at the same time. */
export const SCHEMES = [1, 2, 3] as const;
export const schemeNames = ['套装一', '套装二', '套装三'] as const;

/** Pieces from this quality on can be fused, and glow. */
export const FUSE_QUALITY = 8;

/** With so many pieces of a look worn, the hero can show it. */
const LOOK_PIECES = 4;

const byId = <Row extends { id: number }>(rows: readonly Row[]): ReadonlyMap<number, Row> =>
  new Map(rows.map(row => [row.id, row]));

/** The tables of the wings, as client and server read them. */
export class WingTables {
  readonly wingItemMap: ReadonlyMap<number, WingPieceRow>;
  readonly wingParameter: WingParameter;
  readonly wingStrengthen: Configuration['WingsUpgradeRef'];
  readonly masterAttrLibrary: readonly MainLibraryRow[];
  readonly subAttrLibrary: readonly SubLibraryRow[];
  readonly wingSetRef: readonly WingSetRow[];
  readonly wingSuitRef: readonly WingSuitRow[];
  readonly wingSkinRef: readonly WingLookRow[];
  readonly wingComatRef: Configuration['WingComatRef'];
  /** The levels of each advanced look. */
  readonly wingAdvancedRef: ReadonlyMap<number, readonly AdvancedWingRow[]>;
  readonly windSpskillLv: Configuration['windSpskillRef'];
  readonly wingBookRef: readonly WingBookRow[];
  readonly wingShowRef: readonly WingShowRow[];
  readonly #mains: ReadonlyMap<number, MainLibraryRow>;
  readonly #subs: ReadonlyMap<number, SubLibraryRow>;
  readonly #weights: ReadonlyMap<number, number>;

  constructor(configuration: Configuration) {
    this.wingItemMap = byId(configuration.WingWatchRef);
    this.wingParameter = configuration.WingParameterRef;
    this.wingStrengthen = configuration.WingsUpgradeRef;
    this.masterAttrLibrary = configuration.WingMasterAttributeRef;
    this.subAttrLibrary = configuration.WingSubAttributeRef;
    this.wingSetRef = configuration.WingSetRef;
    this.wingSuitRef = configuration.WingSuitRef;
    this.wingSkinRef = configuration.WingAppearanceRef;
    this.wingComatRef = configuration.WingComatRef;
    this.wingAdvancedRef = groupBy(configuration.AdvancedWingRef, ({ id }) => id);
    this.windSpskillLv = configuration.windSpskillRef;
    this.wingBookRef = configuration.WingBookRef;
    this.wingShowRef = configuration.WingShowRef ?? [];
    this.#mains = byId(this.masterAttrLibrary);
    this.#subs = byId(this.subAttrLibrary);
    this.#weights = new Map(this.wingComatRef.map(({ id, comat }) => [id, comat]));
  }

  // Pieces

  getWingEquipCfg(equipId: number): WingPieceRow | undefined {
    return this.wingItemMap.get(equipId);
  }

  getPosTypeById(itemId: number): number {
    return this.getWingEquipCfg(itemId)?.type ?? 0;
  }

  getMainAttrByLibId(library: number): MainLibraryRow | undefined {
    return this.#mains.get(library);
  }

  getSubAttrByLibId(library: number): SubLibraryRow | undefined {
    return this.#subs.get(library);
  }

  /** The main attribute of a piece at a level. */
  mainValueAt(library: number, level: number): number {
    const row = this.getMainAttrByLibId(library);
    return row ? row.value + row.lvValue * level : 0;
  }

  /** Sub-attributes that fit into a piece. */
  mostSubs({ subAttriNumber = [] }: WingPieceRow): number {
    return subAttriNumber.at(-1)?.[0] ?? 3;
  }

  /** What a custom gift offers for a piece, at the highest values. */
  getRarityMaxAttrList(
    subAttri: WingPieceRow['subAttri'] = [],
  ): [attr: number, value: number, library: number][] {
    return subAttri.flatMap(([library]): [number, number, number][] => {
      const row = this.getSubAttrByLibId(library);
      return row ? [[row.attr, row.maxValue, library]] : [];
    });
  }

  /** The highest value of each sub-attribute that the pieces can have; the lowest library of a kind counts. */
  getAllSubAttrByEquips(equipIds: readonly number[]): Record<number, number> {
    const libraries = equipIds.flatMap(id => this.getWingEquipCfg(id)?.subAttri?.map(([each]) => each) ?? []);
    const most: Record<number, number> = {};
    for (const library of [...new Set(libraries)].sort((a, b) => a - b)) {
      const row = this.getSubAttrByLibId(library);
      if (row) most[row.attr] ??= row.maxValue;
    }
    return most;
  }

  /** What a point of the attribute is worth in a fight. */
  findByAttrId(attr: number): number {
    return this.#weights.get(attr) ?? 0;
  }

  // Strengthening

  getWingUpLvNeedExp(level: number, quality: number): number {
    return this.wingStrengthen.find(row => row.quality === quality)?.exp[level] ?? 0;
  }

  /** Material that went into a piece on its way to the level. */
  getCostNumByUpLevel(level: number, quality: number): number {
    const { exp = [] } = this.wingStrengthen.find(row => row.quality === quality) ?? {};
    const spent = exp.slice(0, level).reduce((sum, each) => sum + each, 0);
    return Math.ceil(spent / this.wingParameter.wingStrPopExp);
  }

  /** How far so much material takes a new piece, and what is left of it. */
  getWingUpLevelByCost(equipId: number, amount: number, quality: number): { level: number; left: number } {
    const limit = this.getWingEquipCfg(equipId)?.levelLimit ?? 0;
    let level = 0;
    while (level < limit && this.getCostNumByUpLevel(level + 1, quality) <= amount) level++;
    return { level, left: amount - this.getCostNumByUpLevel(level, quality) };
  }

  // Suits

  getSuitInfoBySetId(setId: number): WingSetRow | undefined {
    return this.wingSetRef[setId - 1];
  }

  getSuitCfgById(setId: number): WingSetRow | undefined {
    return this.getSuitInfoBySetId(setId);
  }

  getSuitInfoById(suitId: number, number: number, quality: number): WingSetRow | undefined {
    return this.wingSetRef.filter(
      row => row.suitId === suitId && row.number === number && row.quality === quality,
    )[0];
  }

  getWingMaxSuitNum(suitId: number, quality: number): number {
    const rows = this.wingSetRef.filter(row => row.suitId === suitId && row.quality === quality);
    return Math.max(0, ...rows.map(({ number }) => number));
  }

  /**
   * The sets that worn pieces make. Two, four and six pieces of a suit count for themselves, each at the quality that all
   * of its pieces reach.
   */
  activeSets(worn: readonly number[]): number[] {
    const pieces = worn.flatMap(id => this.getWingEquipCfg(id) ?? []);
    const sets = [...groupBy(pieces, ({ suitId }) => suitId)].flatMap(([suitId, suit]) => {
      const qualities = suit.map(({ quality }) => quality).sort((a, b) => b - a);
      return [2, 4, 6].flatMap(number => {
        const quality = qualities[number - 1];
        return (quality && this.getSuitInfoById(suitId, number, quality)?.id) || [];
      });
    });
    return sets.sort((a, b) => a - b);
  }

  // Looks

  getWingSkinById(lookId: number): WingLookRow | undefined {
    return this.wingSkinRef.find(({ id }) => id === lookId);
  }

  getWingSkinByType(type: number): WingLookRow[] {
    return this.wingSkinRef.filter(row => row.type === type);
  }

  /** The usual looks that pieces unlock while they are worn together. */
  looksOf(worn: readonly number[]): number[] {
    const isUnlocked = ({ newUnlock = [] }: WingLookRow) =>
      newUnlock.filter(id => worn.includes(id)).length >= LOOK_PIECES;
    return this.getWingSkinByType(LookType.normal)
      .filter(isUnlocked)
      .map(({ id }) => id);
  }

  /** The rows of a look are its levels, in their order. */
  getAdvanceCfgByLv(lookId: number, level: number): AdvancedWingRow | undefined {
    return this.wingAdvancedRef.get(lookId)?.[level - 1];
  }

  getAdvanceMaxLevel(lookId: number): number {
    return this.wingAdvancedRef.get(lookId)?.length ?? 0;
  }

  /** What the hero gains in a fight when the look comes to the level. */
  addAdvancedLvFight(lookId: number, level: number): number {
    const worthAt = (at: number) => {
      const [attr, value] = this.getAdvanceCfgByLv(lookId, at)?.magicList ?? [0, 0];
      return value * this.findByAttrId(attr);
    };
    return worthAt(level) - worthAt(level - 1);
  }

  getSpskillCfg(level: number): Configuration['windSpskillRef'][number] | undefined {
    return this.windSpskillLv[level - 1];
  }

  // Book

  /** The suits of a page. */
  getWingBookList(page: number): Record<number, WingBookRow[]> {
    const rows = this.wingBookRef.filter(row => row.page === page);
    return Object.fromEntries(rows.map((row, i) => [i, [row]]));
  }
}
