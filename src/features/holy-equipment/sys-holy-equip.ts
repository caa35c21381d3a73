import { type AttrNames, attrNameOf } from '#state/public-def/attributes';
import { ItemType } from '#state/public-def/items';
import type { Configuration } from '#state/tables/configuration';
import { setNumScaleByAttr, WHOLE } from '#state/utils/number-texts';
import type {
  HolyParameter,
  HolyPieceRow,
  MasterRow,
  RareLibraryRow,
  RefineRow,
  StrengthenRow,
} from './rows';

declare module '#state/sys-data' {
  interface SysData {
    sysHolyEquip: SysHolyEquip;
  }
}

export const POSITIONS = [1, 2, 3, 4, 5, 6] as const;

/** By position, the first one first. */
export const HolyEquipPosName = ['圣盾', '战甲', '神兵', '王冠', '护手', '战靴'] as const;

export const LOWEST_QUALITY = 3;
/** Only pieces of this quality are refined, with others of the same. */
export const TOP_QUALITY = 9;

/** Each counts what all positions have together: their levels, or the scores of what is worn there. */
export const Master = { strength: 1, score: 2 } as const;

type AttributeName = keyof typeof AttrNames;

const CHESTS: ReadonlySet<number> = new Set([
  ItemType.ItemTypeHolyEquipGift1,
  ItemType.ItemTypeHolyEquipGift2,
]);

/** What a chest to choose from gives of the range of a rare attribute. */
const CHOSEN_SHARE = 0.7;

/** The tables of holy equipment. The server reads them by the same rules. */
export class SysHolyEquip {
  static readonly byPosition = ['holyEquipRefineRef'] as const;
  readonly holyParameter: HolyParameter;
  readonly holyStrengthMaster: readonly MasterRow[];
  readonly holyScoceMaster: readonly MasterRow[];
  readonly #pieces: ReadonlyMap<number, HolyPieceRow>;
  /** The row of refine level 0 and of strengthening level 1 first. */
  readonly #refining: readonly RefineRow[];
  readonly #strengthening: readonly StrengthenRow[];
  readonly #libraries: ReadonlyMap<number, RareLibraryRow>;
  readonly #chests: ReadonlyMap<number, readonly number[]>;

  constructor(configuration: Configuration) {
    this.holyParameter = configuration.holyEquipConfigRef;
    this.holyStrengthMaster = configuration.holyStrengthMasterRef;
    this.holyScoceMaster = configuration.holyScoreMasterRef;
    this.#pieces = new Map(configuration.holyEquipRef.map(row => [row.id, row]));
    this.#refining = configuration.holyEquipRefineRef;
    this.#strengthening = configuration.holyEquipStrengthRef;
    this.#libraries = new Map(configuration.holyEquipRareRef.map(row => [row.id, row]));
    const chests = configuration.itemRef.filter(({ type }) => CHESTS.has(type));
    this.#chests = new Map(chests.map(({ id, effect = [] }) => [id, effect]));
  }

  getHolyEquipCfg(equipId: number): HolyPieceRow | undefined {
    return this.#pieces.get(equipId);
  }

  getPosTypeById(itemId: number): number {
    return this.getHolyEquipCfg(itemId)?.type ?? 0;
  }

  // Refining

  /** The step from that level to the next, which also tells what a piece of the next level has. */
  getHolyRefineCfg(level: number): RefineRow | undefined {
    return this.#refining[level];
  }

  getMaxRefineLv(): number {
    return this.#refining.length;
  }

  /** More than certain looks like certain. */
  getRefineRateDesc(rate: number): string {
    return setNumScaleByAttr(Math.min(rate, WHOLE) / WHOLE, 1, true);
  }

  // Strengthening

  getHolyEquipStrengthenCfg(level: number): StrengthenRow | undefined {
    return this.#strengthening[level - 1];
  }

  getPassLvExp(from: number, to: number): number {
    return this.#strengthening.slice(from, Math.max(from, to)).reduce((sum, { exp }) => sum + exp, 0);
  }

  /** The highest level that the experience, counted from the start of `level`, reaches; nothing when that is the same. */
  getUpLvByExp(level: number, exp: number, limit: number): StrengthenRow | undefined {
    let left = exp;
    let reached: StrengthenRow | undefined;
    for (const row of this.#strengthening.slice(level, Math.max(level, limit))) {
      left -= row.exp;
      if (left < 0) break;
      reached = row;
    }
    return reached;
  }

  // Masters

  getMasterLvByStrLv(total: number): number {
    return masterLevel(this.holyStrengthMaster, total);
  }

  getHolyStrengthMasterCfg(level: number): MasterRow | undefined {
    return this.holyStrengthMaster.find(row => row.level === level);
  }

  getMasterLvByScore(total: number): number {
    return masterLevel(this.holyScoceMaster, total);
  }

  getHolyScoceMasterCfg(level: number): MasterRow | undefined {
    return this.holyScoceMaster.find(row => row.level === level);
  }

  // Rare attributes and chests

  /** Least and highest value by attribute. */
  getHolyEquipRarityAttrCfg(
    library: number,
  ): Partial<Record<AttributeName, readonly [least: number, most: number]>> {
    const entries = this.#rares(library).map(([id, least, most]) => [attrNameOf(id), [least, most]]);
    return Object.fromEntries(entries);
  }

  getRarityAttrRandomList(library: number): AttributeName[] {
    return this.#rares(library).flatMap(([id]) => attrNameOf(id) ?? []);
  }

  /** A chest that becomes a piece, by luck or by choice. */
  isCustomItem(itemId: number): boolean {
    return this.#chests.has(itemId);
  }

  /** The pieces that a chest can become. */
  piecesOf(chestId: number): HolyPieceRow[] {
    return (this.#chests.get(chestId) ?? []).flatMap(id => this.getHolyEquipCfg(id) ?? []);
  }

  /** The value that the chest gives each of them. */
  getAllCustomHolyRareAttrList(itemId: number): Record<number, number> {
    const rares = this.#rares(this.piecesOf(itemId)[0]?.attrLibrary ?? 0);
    return Object.fromEntries(
      rares.map(([id, least, most]) => [id, Math.round(least + (most - least) * CHOSEN_SHARE)]),
    );
  }

  #rares(library: number): RareLibraryRow['attributes'] {
    return this.#libraries.get(library)?.attributes ?? [];
  }
}

const masterLevel = (rows: readonly MasterRow[], total: number): number =>
  rows.findLast(({ requirement }) => requirement <= total)?.level ?? 0;
