import type { ItemPair } from '#state/public-def/items';

/** An attribute id and its value. */
export type AttrPair = readonly [id: number, value: number];

/** A piece of equipment as it is at level 1. */
export interface EquipRow {
  id: number;
  /** The part of the body, 1 to 10. */
  type: number;
  quality: number;
  lv: number;
  atk?: number;
  hp?: number;
  def?: number;
  spd?: number;
  /** Further attributes that all pieces of the row have. */
  attr?: [attribute: number, value: number][];
  /** Dress suit, 0 for none. */
  suit: number;
  /** What selling it brings. */
  sell: ItemPair[];
}

export interface QualityRow {
  /** The quality itself, from 1. */
  refId: number;
  name: string;
  /** Plate behind pictures. */
  bottom: string;
  /** Suffix of the light around cards; empty for none. */
  frame: string;
  /** Light on the equipment screen, for qualities above 7. */
  icon: string;
  /** Bitmap font and colour of names, "0" for the usual ones. */
  equip: [font: string, color: string];
  /** Outer and inner ground of cards. */
  border: [outer: string, inner: string];
  /** One to three colours from top to bottom, joined by commas: on panels, and on dark grounds. */
  change: string;
  dark: string;
  /** Of texts on panels. */
  colour: string;
  /** Effect of the drop. */
  drop: string;
  /** Ground of the quality's row in lists of chances. */
  probability: string;
  skill: string;
  skillName: string;
}

export interface AttributeRow {
  id: number;
  name: string;
  /** Caption of rare attributes. */
  EntryText: string;
  /** 1 for those that automatic opening can ask for. */
  screen: number;
  Order: number;
  /** 1 for those that no list shows. */
  show: number;
  /** An `AttrGroupType`. */
  type: number;
  icon: string;
  /** For which looks it is a core attribute, where the flag is 1. */
  tagIcon?: [aspectSeries: number, flag: number][];
}

export const AttrGroupType = { basic: 1, rare: 2, final: 3, special: 4 } as const;

/** An attribute that looks raise for good. */
interface ForeverAttrRow {
  type: number;
  desc: string;
  config: number;
}

export interface PartRow {
  refId: number;
  typeName: string;
}

/** How a piece looks. */
export interface ExteriorRow {
  id: number;
  /** The part. */
  type: number;
  /** Number within the part. */
  sort: number;
  /** Series of careers that may wear it; 0 in the first place for all. */
  roleRefid: number[];
  name: string;
  icon: string;
  model: string;
  quality: number;
  /** False for looks that the wardrobe hides. */
  show?: boolean;
  /** Where it comes from: 1 from boxes, 2 with careers, 3 by events. */
  skinType?: number;
}

type QualityWeights = { [Weight in `qualityWeight${number}`]?: number };

export interface BoxRow extends QualityWeights {
  /** The box level. */
  refId: number;
  /** Coin steps towards the next level, and the price of each. */
  section: number;
  coin: number;
  /** Role level that this box level asks for. */
  roleid: number;
  /** Minutes that the level-up takes. */
  time: number;
  /** With this level of the box so many can be opened at a time. */
  openNumber: number;
  /** Boxes from which on lucky boxes fly; below 0 for never. */
  luckyNum: number;
  consume: [least: number, bags: number, boxesPerBag: number][];
  /** What else a box may hold; chances in units of 100,000. */
  gid: [itemId: number, amount: number, chance: number][];
}

interface EquipConfig {
  /** Boxes that opening while away needs. */
  OfflineOpeningLimit: number;
  /** Online seconds before a lucky box, and more before the next. */
  luckyTime: number;
  luckyinterval: number;
  luckyMax: number;
  /** Between these box levels a note shows; the second one waits for that day of the server. */
  boxLv: number;
  boxLock: number;
  boxTime: number;
  /** Role level and cost of shortening the level-up. */
  speedUpLv: number;
  speedUpConsume: ItemPair;
  /** Strengthening levels that open the gem sockets. */
  hole: number[];
  /** Price of retraining, by the number of entries that are kept. */
  wash: ItemPair[];
  suitAdd2: number;
  suitAdd3: number;
  suitAdd4: number;
  suitAdd5: number;
  /** What each level adds to rare attributes and to prices of pieces, in units of 100,000. */
  rareGrowth: number;
  sellGrowth: number;
}

/** A rare attribute that a piece can have, with its value at level 1. */
export interface RareEntryRow {
  id: number;
  attr: AttrPair;
}

/** A rare entry that retraining can give a part. */
export interface WashRow {
  id: number;
  attr: AttrPair;
  quality: number;
  /** How often it comes, against the others. */
  weight: number;
}

export interface StrengthRow {
  lv: number;
  attr: AttrPair[];
  consume: ItemPair;
  /** Chances in units of 100,000. */
  numWeight: number;
  numlucky: number;
  /** Levels that a failure may cost. */
  loseLv: number[];
}

/** Monsters that carry drops of a kind at a box level. */
interface MonsterGroupRow {
  boxLv: number;
  drop: number;
  monsters: number[];
}

export interface GemRow {
  /** The item. */
  refId: number;
  /** The part it fits. */
  type: number;
  lv: number;
  name: string;
  icon: string;
  quality: number;
  attr: AttrPair;
}

/** Resonance of 2 to 5 gems on a part. */
export interface GemSuitRow {
  refId: number;
  attr: AttrPair;
  attr1: AttrPair;
  attr2: AttrPair;
  attr3: AttrPair;
}

interface FightConfig {
  /** Seconds of an attack, by career. */
  swordTime: number;
  lawTime: number;
  gunTime: number;
  /** The speed at which attacks take just that long, 1 for 100 %. */
  attackSpeed: number;
  /** What every hero has, whoever he is. It does not count for his fight power. */
  inborn: AttrPair[];
}

declare module '#state/tables/configuration' {
  interface Configuration {
    equipRef: EquipRow[];
    equipQualityRef: QualityRow[];
    attrRef: AttributeRow[];
    attrForeverRef: ForeverAttrRow[];
    equipPartRef: PartRow[];
    equipExteriorRef: ExteriorRow[];
    equipBoxRef: BoxRow[];
    /** What one point of an attribute is worth in a fight. */
    equipComatRef: { id: number; comat: number }[];
    equipConfigRef: EquipConfig;
    equipRareRef: RareEntryRow[];
    equipWashRef: WashRow[];
    equipIntensify: StrengthRow[];
    equipMonsterRef: MonsterGroupRow[];
    gemlvRef: GemRow[];
    gemSuitRef: GemSuitRow[];
    attrConfigRef: FightConfig;
  }
}

const QUALITIES = Array.from({ length: 49 }, (_, i) => i + 1);

/** Drop weights of the qualities, quality 1 first. */
export function qualityWeights(row: BoxRow): number[] {
  return QUALITIES.map(quality => row[`qualityWeight${quality}`] ?? 0);
}
