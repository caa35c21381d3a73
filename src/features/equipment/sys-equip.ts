/*
 * Gives access to the configuration tables for equipment, looks, boxes, strengthening and gems,
 * along with rules that combine them with the player's state. The constructor takes the tables
 * over and builds maps by id, and most lookups are then plain reads that return undefined, 0 or an
 * empty value for unknown keys. Questions about looks and boxes also consult the hero tables, the
 * dress tables and the player's role. The one thing that changes here is `autonumred`, the news
 * about opening several boxes, which is kept on the device for each player.
 */
import type { EquipRecord } from '#messages/records/equipment';
import { CCError } from '#startup/cc-log';
import { DeviceSetting } from '#state/device-setting';
import { PlayDataKey } from '#state/drd';
import { playerData } from '#state/player-data';
import type { ItemPair } from '#state/public-def/items';
import { SkinType } from '#state/public-def/looks';
import { sysData } from '#state/sys-data';
import type { Configuration } from '#state/tables/configuration';
import { getServerOpenDay, getV4, groupBy } from '#state/utils';
import type { ColorStyle } from '#ui/widgets/quality-texts';
import type { PartTables } from './part-values';
import { qualityOdds, shownOdds } from './quality-odds';
import type {
  AttributeRow,
  AttrPair,
  BoxRow,
  EquipRow,
  ExteriorRow,
  GemRow,
  QualityRow,
  StrengthRow,
} from './rows';
import { salePrice } from './values';

/**
 * Adds this class to the shared type, so that sysData.sysEquip is typed wherever it is used.
 */
declare module '#state/sys-data' {
  interface SysData {
    sysEquip: SysEquip;
  }
}

/** Where a player's attributes come from, as the lists of sources number it. */
export const AttrType = {
  all: 1,
  role: 2,
  equip: 3,
  skill: 4,
  pet: 5,
  qiling: 6,
  shengxiang: 7,
  book: 8,
  fuwen: 9,
  holy: 10,
  halo: 11,
  god: 12,
  title: 13,
  dress: 14,
  other: 15,
} as const;
/**
 * Has the same name as the object above on purpose: as a type it means one of its values, 1 to 15.
 */
export type AttrType = (typeof AttrType)[keyof typeof AttrType];

/** The box look that everybody has. */
export const USUAL_BOX = 13_001;
/** Kind of the privilege to open so many boxes at a time. */
export const AT_A_TIME = 2;

/** Qualities of skills by grade, and the ground of their cards. */
const grades: Record<string, { qualities: number[]; card: string }> = {
  title_jncg_liang: { qualities: [1, 2, 3, 4, 5], card: 'img_jncg_kpdj_4' },
  title_jncg_jing: { qualities: [6], card: 'img_jncg_kpdj_3' },
  title_jncg_ji: { qualities: [7], card: 'img_jncg_kpdj_2' },
  title_jncg_jue: { qualities: [8, 9, 10], card: 'img_jncg_kpdj_1' },
};

/** What the player has seen of the choice how many boxes to open at a time. */
interface AutoNumNews {
  /** Day of the server. */
  day: number;
  /** False while there is something new. */
  bool: boolean;
  /**
   * By count of boxes, true once the player has seen that count.
   */
  data: Record<number, boolean>;
}

/**
 * Where two rows share a key, the later one wins.
 */
const byKey = <T, K extends keyof T>(rows: readonly T[], key: K) => new Map(rows.map(row => [row[key], row]));

/**
 * Maps each quality's refId to the colours in the chosen column.
 */
const gradients = (rows: readonly QualityRow[], field: 'change' | 'dark') =>
  new Map<number, ColorStyle>(rows.map(row => [row.refId, getV4(row[field])]));

/** Equipment, qualities, attributes, looks, box levels, strengthening and gems. */
export class SysEquip {
  /**
   * Names the table whose row order carries meaning: rareEntries is addressed by index, so
   * inserting or moving a row would shift the entries after it.
   */
  static readonly byPosition = ['equipWashRef'] as const;
  readonly list: readonly EquipRow[];
  /** Quality 1 first; equipment doesn't reach the last ones. */
  readonly quality_color: readonly QualityRow[];
  /**
   * The rows behind fingAttrId, in table order.
   */
  readonly attr: AttributeRow[];
  readonly foreverAttr: Configuration['attrForeverRef'];
  readonly partRef: Configuration['equipPartRef'];
  readonly exteriorRef: readonly ExteriorRow[];
  /** Level 1 first. */
  readonly boxRef: readonly BoxRow[];
  readonly comatref: Configuration['equipComatRef'];
  /**
   * Among other settings it holds the retraining prices by number of locked rows, and sale prices
   * are worked out with it.
   */
  readonly equipboxdata: Configuration['equipConfigRef'];
  /** The entries that retraining draws from, by their indexes. */
  readonly rareEntries: readonly AttrPair[];
  /**
   * Looked up by lv, but the last row is taken as the highest level, so the order matters.
   */
  readonly strengthCfg: readonly StrengthRow[];
  readonly partTables: PartTables;
  readonly gemLevelRef: readonly GemRow[];
  readonly #gems: ReadonlyMap<number, GemRow>;
  readonly #gemsByType: ReadonlyMap<number, readonly GemRow[]>;
  readonly gemSuitRef: Configuration['gemSuitRef'];
  readonly attrConfigRef: Configuration['attrConfigRef'];
  readonly _equipMonsterRefs: Configuration['equipMonsterRef'];
  /** Text colours of the qualities on dark grounds, quality 1 first. */
  readonly color_list = [
    '#CCC8B6',
    '#5BC48F',
    '#789FE1',
    '#CD74EB',
    '#D3BA54',
    '#EC8C2E',
    '#FD4645',
    '#E96590',
    '#3CCFE9',
    '#FFCA2A',
  ];
  readonly equipColorRgba: ReadonlyMap<number, ColorStyle>;
  readonly equipDropColorRgba: ReadonlyMap<number, ColorStyle>;
  /**
   * The distinct counts of boxes that the box levels can open, ascending, with 1 always among
   * them.
   */
  readonly autonumlist: readonly number[];
  /**
   * Null until initAutoNumRed or the first change to the news. Until then getAutoRedByNum answers
   * false.
   */
  autonumred: AutoNumNews | null = null;

  readonly #equips: ReadonlyMap<number, EquipRow>;
  readonly #qualities: ReadonlyMap<number, QualityRow>;
  readonly #attributes: ReadonlyMap<number, AttributeRow>;
  readonly #exteriors: ReadonlyMap<number, ExteriorRow>;

  /**
   * The arrays are taken over without copying, so the lists here and the configuration share the
   * same rows.
   */
  constructor(configuration: Configuration) {
    this.list = configuration.equipRef;
    this.quality_color = configuration.equipQualityRef;
    this.attr = configuration.attrRef;
    this.foreverAttr = configuration.attrForeverRef;
    this.partRef = configuration.equipPartRef;
    this.exteriorRef = configuration.equipExteriorRef;
    this.boxRef = configuration.equipBoxRef;
    this.comatref = configuration.equipComatRef;
    this.equipboxdata = configuration.equipConfigRef;
    this.rareEntries = configuration.equipWashRef.map(({ attr }) => attr);
    this.strengthCfg = configuration.equipIntensify;
    // The whole configuration serves here, seen through the narrower type.
    this.partTables = configuration;
    this.gemLevelRef = configuration.gemlvRef;
    this.#gems = new Map(configuration.gemlvRef.map(row => [row.refId, row]));
    this.#gemsByType = groupBy(configuration.gemlvRef, ({ type }) => type);
    this.gemSuitRef = configuration.gemSuitRef;
    this.attrConfigRef = configuration.attrConfigRef;
    this._equipMonsterRefs = configuration.equipMonsterRef;
    this.#equips = byKey(this.list, 'id');
    this.#qualities = byKey(configuration.equipQualityRef, 'refId');
    this.#attributes = byKey(this.attr, 'id');
    this.#exteriors = byKey(this.exteriorRef, 'id');
    this.equipColorRgba = gradients(configuration.equipQualityRef, 'change');
    this.equipDropColorRgba = gradients(configuration.equipQualityRef, 'dark');
    // Adds 1 in case no row has it, then drops repeats and zeros. Open numbers 1, 1, 0, 3, 2
    // become [1, 2, 3].
    this.autonumlist = [...new Set([1, ...this.boxRef.map(({ openNumber }) => openNumber)])]
      .filter(count => count > 0)
      .sort((a, b) => a - b);
  }

  // Pieces, qualities and attributes

  findById(equipId: number): EquipRow | undefined {
    return this.#equips.get(equipId);
  }

  /**
   * 0 for a piece that the table doesn't know.
   */
  findByIdType(equipId: number): number {
    return this.findById(equipId)?.type ?? 0;
  }

  findByRefIdRartRef(part: number) {
    return this.partRef.find(({ refId }) => refId === part);
  }

  fingColorId(quality: number): QualityRow | undefined {
    return this.#qualities.get(quality);
  }

  fingAttrId(id: number): AttributeRow | undefined {
    return this.#attributes.get(id);
  }

  attrName(id: number): string {
    return this.fingAttrId(id)?.name ?? '';
  }

  getAttrData(id: number): AttributeRow | undefined {
    return this.fingAttrId(id);
  }

  /** What one point of the attribute is worth in a fight. */
  findByAttrId(id: number): number {
    // An attribute without a row is worth 0, so it adds nothing to a sum.
    return this.comatref.find(row => row.id === id)?.comat ?? 0;
  }

  getSKillQualitys(grade: string): number[] {
    return grades[grade]?.qualities ?? [];
  }

  /**
   * Searches the grades in reverse, from quality to card: 7 gives img_jncg_kpdj_2, and a quality
   * that no grade lists gives an empty string.
   */
  getLvBgRes(quality: number): string {
    return Object.values(grades).find(({ qualities }) => qualities.includes(quality))?.card ?? '';
  }

  /** What selling the piece brings. */
  getSalePrice({ equip_id = 0, level = 1 }: EquipRecord): readonly ItemPair[] {
    const row = this.findById(equip_id);
    return row ? salePrice(row, level, { equipConfigRef: this.equipboxdata }) : [];
  }

  // Looks

  findExteriorRefById(id: number): ExteriorRow | undefined {
    return this.#exteriors.get(id);
  }

  /**
   * Look numbers aren't unique by themselves, as careers have their own versions; the first row
   * that has the number and fits the series is taken. Pass the rows of one part to keep looks of
   * other parts out.
   */
  findExteriorRefBySort(
    series: number,
    sort: number,
    rows: readonly ExteriorRow[] = this.exteriorRef,
  ): ExteriorRow | undefined {
    return rows.find(row => row.sort === sort && fits(row, series));
  }

  getSkillListByType(type: number): ExteriorRow[] {
    return this.exteriorRef.filter(row => row.type === type);
  }

  /** Of a part that wears the look of this number; 0, or one that the career cannot wear, gives the career's own. */
  getExteriorRefData(roleId: number, part: number, sort: number): ExteriorRow | undefined {
    // An unknown role gets series 0 and no clothes, so it finds a look only among the rows open to
    // everyone.
    const hero = sysData.sysHero.findByIdList(roleId);
    const chosen =
      sort !== 0
        ? this.findExteriorRefBySort(hero?.aspectSeries ?? 0, sort, this.getSkillListByType(part))
        : undefined;
    // Clothes are listed by part starting from 1, so part 1 reads clothes[0]. A look that the
    // career can't wear ends up here just as 0 does.
    return chosen ?? this.findExteriorRefById(hero?.clothes[part - 1] ?? 0);
  }

  getAttrSkinData(equip: EquipRecord, roleId = playerData.getRoleId()): ExteriorRow | undefined {
    const part = this.findByIdType(equip.equip_id ?? 0);
    const series = sysData.sysHero.findByIdList(roleId)?.aspectSeries ?? 0;
    const look = this.findExteriorRefBySort(series, equip.skin_sort ?? 0, this.getSkillListByType(part));
    // A missing look is an error in the tables. It is logged, and the first look of the whole
    // table stands in so that something can be drawn, even if it belongs to another part.
    if (!look) CCError('装备配置错误-未找到对应装备外观', equip);
    return look ?? this.exteriorRef[0];
  }

  getOtherAttrSkinData(equip: EquipRecord | undefined, roleId: number | undefined): ExteriorRow | undefined {
    // Without a piece, or with role 0 or none, there is no look and nothing is logged.
    return equip && roleId ? this.getAttrSkinData(equip, roleId) : undefined;
  }

  // Boxes

  findByLvBoxRef(level: number): BoxRow | undefined {
    // Level 1 is row 0, so the table must have no gaps. Level 0 and levels past the end give
    // undefined.
    return this.boxRef[level - 1];
  }

  getMaxBoxLv(): number {
    return this.boxRef.at(-1)?.refId ?? 0;
  }

  getMonsterGroup(boxLevel: number, drop: number): number[] | undefined {
    // Takes the last row with this drop whose box level isn't above the given one, which is the
    // closest only if the rows ascend by level. With rows for levels 1, 5 and 10, box level 7 uses
    // the row for 5.
    return this._equipMonsterRefs.findLast(row => row.boxLv <= boxLevel && row.drop === drop)?.monsters;
  }

  /** The qualities among which automatic opening lets the player choose. */
  getNineQuality(qualities: readonly QualityRow[]): QualityRow[] {
    const { boxLevel } = playerData.role;
    const row = this.findByLvBoxRef(boxLevel);
    if (!row) return [];
    // The row of the next level goes along as well; at the top level it is undefined.
    const odds = qualityOdds(qualities, row, this.findByLvBoxRef(boxLevel + 1));
    return shownOdds(odds).map(({ quality }) => quality);
  }

  /** Whether the player may open so many boxes at a time. */
  findByopenNumberBoxRef(count: number): boolean {
    const { role } = playerData;
    // A level opens exactly the number in its row, and numbers of lower levels stay open because
    // their rows are reached too.
    const isReached = ({ openNumber, refId }: BoxRow) => openNumber === count && refId <= role.boxLevel;
    if (this.boxRef.some(isReached)) return true;
    // A look works differently from a level: it opens each count up to its number. The usual look
    // is left out, since everybody has it and it would open its number for all.
    const granted = sysData.sysSet
      .getDressSum(SkinType.box)
      .filter(({ id }) => id !== USUAL_BOX && role.getIsUnlock(SkinType.box, id))
      .map(({ privilege = [] }) => privilege.find(([kind]) => kind === AT_A_TIME)?.[1] ?? 0);
    // With no granted number the maximum is 0, which opens no count of 1 or more.
    return count <= Math.max(0, ...granted);
  }

  getAutoNumList(): readonly number[] {
    return this.autonumlist;
  }

  // News of the choice how many boxes to open at a time

  initAutoNumRed(): void {
    const day = getServerOpenDay();
    const stored = this.#news.load();
    if (!stored) {
      const data = Object.fromEntries(this.autonumlist.map(count => [count, count === 1]));
      this.autonumred = { day, bool: true, data };
    } else if (stored.day === day) this.autonumred = stored;
    else this.autonumred = { ...stored, day, bool: false };
  }

  /** Something may have become possible. */
  setAutoNews(): void {
    this.#keepNews({ bool: false });
  }

  /** The player has looked. */
  setAutoRedlock(): void {
    const open = this.autonumlist.filter(count => this.findByopenNumberBoxRef(count));
    const data = Object.fromEntries(open.map(count => [count, true]));
    // Adds to the marks from before, so a count seen earlier stays seen even if it is no longer
    // open.
    this.#keepNews({ bool: true, data: { ...this.autonumred?.data, ...data } });
  }

  getAutoRedByNum(count: number): boolean {
    return this.autonumred?.data[count] ?? false;
  }

  /**
   * A change holds only some of the fields, so the stored news is loaded first to supply the
   * others. The merged object replaces the old one and is saved at once.
   */
  #keepNews(change: Partial<AutoNumNews>): void {
    if (!this.autonumred) this.initAutoNumRed();
    this.autonumred = { ...this.autonumred!, ...change };
    this.#news.save(this.autonumred);
  }

  get #news(): DeviceSetting<AutoNumNews> {
    // Made anew on each use with the current player's id, so players who share a device keep
    // separate news.
    return new DeviceSetting(PlayDataKey.BoxAutoRed, playerData.getPlayerId());
  }

  // Strengthening and gems

  getStrengthRefByLv(level: number): StrengthRow | undefined {
    // Undefined for a level that isn't in the table, which callers use to recognise a level
    // without attributes, costs or losses.
    return this.strengthCfg.find(({ lv }) => lv === level);
  }

  getStrengthMaxLv(): number {
    // 0 with an empty table, so every level then counts as full.
    return this.strengthCfg.at(-1)?.lv ?? 0;
  }

  getGemCfgById(itemId: number): GemRow | undefined {
    return this.#gems.get(itemId);
  }

  getGemCfgByTypeAndLv(type: number, level: number): GemRow | undefined {
    return this.gemLevelRef.find(row => row.type === type && row.lv === level);
  }

  gemsOfType(type: number): readonly GemRow[] {
    // A type without gems gives an empty list, so callers can loop without a check.
    return this.#gemsByType.get(type) ?? [];
  }

  getGemMaxLvByType(type: number): number {
    // The 0 covers a type without gems, for which the maximum would otherwise be minus infinity.
    return Math.max(0, ...this.gemsOfType(type).map(({ lv }) => lv));
  }

  getSuiteAttrByPos(part: number) {
    return this.gemSuitRef.find(({ refId }) => refId === part);
  }
}

/**
 * A leading 0 opens the look to every series; otherwise the series must be listed. [0] fits any,
 * [1, 2] fits 2 but not 3, and an empty list fits none.
 */
function fits({ roleRefid }: ExteriorRow, series: number): boolean {
  return roleRefid[0] === 0 || roleRefid.includes(series);
}
