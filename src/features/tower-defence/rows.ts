import type { ItemPair } from '#state/public-def/items';

/** An attribute by its `TDBuffAttrKey`, and a share in units of 100,000. */
export type Bonus = readonly [key: number, share: number];

/** `companionlevelConfigRef`. */
export interface TDMainConfig {
  initial: ItemPair;
  /** So many living monsters lose the run. */
  monsterMax: number;
  /** Myth pets that anybody can call. */
  Freecompanion: readonly number[];
  qualityDrop3: readonly number[];
  qualityDrop4: readonly number[];
  qualityDrop5: readonly number[];
  qualityDrop6: readonly number[];
  /** Whole percent, for the qualities 4 to 6. */
  random1: number;
  random2: number;
  random3: number;
  randomConsume1: ItemPair;
  randomConsume2: ItemPair;
  randomConsume3: ItemPair;
  /** By how much a lowered defence raises the damage: A1 d / (A2 d + Q). */
  A1: number;
  A2: number;
  Q: number;
  /** Pets that can stand on the stage. */
  stageMax: number;
  /** Of a summon, and what every tenth summon adds to it. */
  summonConsume: ItemPair;
  summonUp: number;
  /** Coins for selling a pet, for the qualities from 3 on. */
  sell: readonly number[];
}

/** `companionlevelAttrRef`: a pet in the tower defence. */
export interface TDPetRow {
  companion: number;
  /** Joins the stars of one pet; other pets have none. */
  Mark?: number;
  lv: number;
  /** What must stand on the stage to call it. */
  summon?: readonly number[];
  effect: readonly number[];
  upperlimit: number;
  sound: string;
  location: string;
  locationText: string;
  show1: readonly number[];
  show2: string;
  show3: readonly (readonly [skill: number, star: number])[];
  atk: number;
  /** Attacks a second. */
  spd: number;
  /** How far it reaches, in units of the field. */
  range: number;
}

/** `companionlevelSkillRef`. */
export interface TDSkillRow {
  id: number;
  /** 4 is a buff that the pet carries. */
  type: number;
  key: number;
  addAttr1: readonly number[];
  addAttr2: readonly number[];
  sound: string;
  name: string;
  name4: string;
  icon2: string;
  quality?: number;
  /** Damage of a hit, as a share of an ordinary attack. */
  hurt?: number;
  /** Effects of the models, by their names. */
  bullet?: string;
  hit?: string;
  show?: string;
}

/** `companionlevelRef`. */
export interface TDChapterRow {
  id: number;
  /** Day of the server from which it can be entered. */
  day: number;
  /** Seconds for a boss, and for an elite. */
  challenge: number;
  elite: number;
  /** Coins for a whole wave. */
  wavezhb: number;
  levelAward: readonly (readonly [wave: number, group: number])[];
}

/** `companionlevelNextRef`. */
export interface TDWaveRow {
  /** Its chapter. */
  type: number;
  level: number;
  /** Second of the run at which it begins. */
  num1: number;
  minMonster: readonly [monster: number, level: number, count: number, interval: number];
  minAward: readonly ItemPair[];
  /** Of boss waves alone: the cards to choose from. The last one is only for those who were fast. */
  extraAward?: readonly (readonly [quality: number, percent: number])[];
  eliteMonster?: readonly [monster: number, level: number];
  eliteAward?: readonly ItemPair[];
  /** 0 for a boss without anything special. */
  bossbuff: number;
}

/** `companionlevelMonster`, by id. */
export interface TDMonsterRow {
  name: string;
  modle: string;
  growthType: number;
  /** Units of the field a second. */
  speed: number;
  /** Health, as a share of that of its level. */
  tough: number;
  /** Takes a part of all damage. */
  defence: number;
}

/** `companionlevelmonsterTextRef`: a level of a growth type. */
export interface TDMonsterLevelRow {
  growthType: number;
  hp: number;
}

export interface TDRewardRow {
  group: number;
  award: readonly ItemPair[];
}

/** Weights of the qualities in units of 100,000. */
export interface TDSummonRow {
  qualityWeight3: number;
  qualityWeight4: number;
  qualityWeight5: number;
  qualityWeight6: number;
}

export interface TDEnhRow {
  id: number;
  name: string;
  consume: ItemPair;
  up: ItemPair;
}

export interface TDTaskRow {
  id: number;
  name: string;
  rewards: ItemPair;
  /** What counts (`TDTaskType`), which pet, item or wave (0 for any), and how much is needed. */
  eventConfig: readonly [type: number, key: number, need: number];
}

export interface TDAttrAddRow {
  /** Draws of pets from which it holds. */
  callTimes: number;
  qualityall?: readonly Bonus[];
  quality3?: readonly Bonus[];
  quality4?: readonly Bonus[];
  quality5?: readonly Bonus[];
  quality6?: readonly Bonus[];
  quality7?: readonly Bonus[];
  quality8?: readonly Bonus[];
}

export interface TDTextRow {
  id: number;
  text: string;
}

declare module '#state/tables/configuration' {
  interface Configuration {
    companionlevelConfigRef: TDMainConfig;
    companionlevelAttrRef: TDPetRow[];
    companionlevelSkillRef: TDSkillRow[];
    companionlevelRef: TDChapterRow[];
    companionlevelNextRef: TDWaveRow[];
    companionlevelAwardRef: TDRewardRow[];
    companionlevelSummonRef: TDSummonRow[];
    companionlevelEnhRef: TDEnhRow[];
    companionlevelTaskRef: TDTaskRow[];
    companionlevelAttrAddRef: TDAttrAddRow[];
    companionlevelBuffRef: { icon: string }[];
    companionlevelTextRef: TDTextRow[];
    companionlevelMonster: Record<number, TDMonsterRow>;
    companionlevelmonsterTextRef: TDMonsterLevelRow[];
  }
}
