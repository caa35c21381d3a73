import type { AttrPair } from '#features/equipment/rows';
import type { ItemPair } from '#state/public-def/items';

/** Cells that a piece covers, from its anchor: to the right and up. The first one is the anchor itself. */
export type Shape = readonly (readonly [dx: number, dy: number])[];

/** What a fairy does; `skills.ts` tells which shots belong to the attacks. */
export const TFSkillType = {
  /** A burst of bullets. */
  Skill1: 1,
  /** Shields for the neighbours. */
  Skill2: 2,
  /** Gold. */
  Skill3: 3,
  /** Bullets that fan out. */
  Skill4: 4,
  /** A ray through all that stands in line. */
  Skill5: 5,
  /** Heals whoever is hurt. */
  Skill6: 6,
  /** Energy. */
  Skill7: 7,
  /** One bullet. */
  Skill8: 8,
  /** Lightning at the feet of a monster. */
  Skill9: 9,
  /** A ball in a high arc. */
  Skill10: 10,
  /** A wheel that cuts while it rolls. */
  Skill11: 11,
  /** A wide ray. */
  Skill12: 12,
} as const;
export type TFSkillType = (typeof TFSkillType)[keyof typeof TFSkillType];

export const TFJobType = { Attacker: 1, Assistant: 2, Healer: 3 } as const;
export type TFJobType = (typeof TFJobType)[keyof typeof TFJobType];

const supports: { [Skill in TFSkillType]?: TFJobType } = {
  [TFSkillType.Skill2]: TFJobType.Assistant,
  [TFSkillType.Skill3]: TFJobType.Assistant,
  [TFSkillType.Skill6]: TFJobType.Healer,
  [TFSkillType.Skill7]: TFJobType.Assistant,
};

/** The role of a fairy follows from what it does. */
export const jobOf = ({ skill }: Pick<ElfRow, 'skill'>): TFJobType => supports[skill] ?? TFJobType.Attacker;

/** A kind of fairy at one of its merge levels. Rows of a kind follow each other by level. */
export interface ElfRow {
  /** The look of halos that the fairy comes from. */
  id: number;
  sortId: number;
  name: string;
  /** Its picture, "icon/" before it. */
  model: string;
  /** Colours of its figure. */
  modelSkin: string;
  /** Of its ground and its shots. */
  color: string;
  typeDesc: string;
  speedDesc: string;
  /** What its skill does. */
  desc: string;
  /** Attack, health, and milliseconds between two uses of the skill. */
  attr: AttrPair[];
  range: number;
  skill: TFSkillType;
  sound: string;
  shape: Shape;
  /** What its neighbours have from it, in units of 100,000: health, speed, attack. */
  adjoin: readonly [hp: number, speed: number, atk: number];
}

export interface TFMonsterRow {
  id: number;
  name: string;
  /** Its picture in the preview of a wave. */
  icon: string;
  model: string;
  /** Units of the field a second. */
  speed: number;
  range: number;
  /** Seconds between two attacks. */
  interval: number;
  exp: number;
  isBoss?: 1;
}

/** What can weigh on a monster; the numbers are those of `TFBuffType`. */
export interface TFBuffRow {
  id: number;
  name: string;
  icon: string;
}

export interface TFChapterRow {
  chapter: number;
  name: string;
  /** Who comes there, and what helps. */
  tips: string;
  /** The colour that its light has. */
  sky: string;
  /** Opens on this day of the server. */
  day: number;
  RewardsWave: readonly [number, number, number];
  Rewards1: readonly ItemPair[];
  Rewards2: readonly ItemPair[];
  Rewards3: readonly ItemPair[];
}

/** What may be offered: a tile, or a fairy of the kind `Mark`. */
export interface TFRandomRow {
  id2: number;
  Mark: number;
  weight: number;
  /** Of a tile. */
  shape?: Shape;
}

/** Absent, or who comes, with what health and attack, and how many. */
export type Camp = readonly [monsterId: number, hp: number, atk: number, count: number];

export interface TFWaveRow {
  /** The chapter. */
  type: number;
  Monstercamp1?: Camp;
  Monstercamp2?: Camp;
  Monstercamp3?: Camp;
}

/** A choice at a new level of the run. */
export interface TFTermRow {
  id: number;
  /** The kind of fairy that it strengthens; 0 for all. */
  elfType: number;
  /** A `TFTermEffectId`. */
  effectId: number;
  /** In units of 100,000 where the effect is a share. */
  value: number;
  quality: number;
  icon: string;
  word: string;
  desc: string;
  recommend?: 1;
  /** How often it can be taken in a run. */
  most: number;
  /** Offered from so many unlocked entries of the kind on. */
  entry: number;
}

declare module '#features/halos/rows' {
  interface HaloParameter {
    /** Gold at the beginning of a run, for each wave, and what an offer costs. */
    initialMana: number;
    roundMana: number;
    refreshMana: number;
    energyMax: number;
    energyRecovery: number;
    energyCost: number;
    /** Seconds between two monsters. */
    period: number;
    reviveCost: ItemPair;
    advancedRefreshCost: ItemPair;
    refreshEntryCost: ItemPair;
    getEntryCost: ItemPair;
    refreshEntryTimes: number;
    getEntryTimes: number;
    /** Offers for a video in a run. */
    adTimes: number;
    /** Chapters that can be passed in a day. */
    Maxpass: number;
    /** Places of the line-up, from 1, and the chapters that open them. */
    positionUnlock: readonly (readonly [position: number, chapter: number])[];
    initialElf: readonly number[];
    /** What the guide offers: rows of `halorandom`. */
    Novice1: readonly number[];
    Novice2: readonly number[];
    Novice3: readonly number[];
  }
}

declare module '#state/tables/configuration' {
  interface Configuration {
    haloElfRef: ElfRow[];
    haloElfMonsterRef: TFMonsterRow[];
    haloElfBuffRef: TFBuffRow[];
    haloElfChapterRef: TFChapterRow[];
    haloElfExpRef: { exp: number }[];
    haloElfTermRef: TFTermRow[];
    halorandom: TFRandomRow[];
    halowave: TFWaveRow[];
  }
}
