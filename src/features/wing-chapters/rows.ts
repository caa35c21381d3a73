import type { MonsterCampEntry } from '#battle/field/monster-rows';
import type { ItemPair } from '#state/public-def/items';

/** Chapters of this type cost exploration points and begin anew each week. */
export const EXPLORATION = 2;

/** Nodes of this type are where the player begins: nothing happens there. */
export const CAMP = 3;

/** This item settles an event with monsters at once. */
export const MONSTER_BANE = 200_001;

/** What can happen at a node: the `type` of its row. */
export const WingLevelEeventType = {
  /** Pets search for a while. */
  find: 1,
  shop: 2,
  dialogue: 3,
  box: 4,
  answer: 5,
  monsterSingle: 6,
  /** Grows with the player from week to week. */
  monsterWeek: 7,
  buff: 8,
} as const;
export type WingLevelEeventType = (typeof WingLevelEeventType)[keyof typeof WingLevelEeventType];

interface EventBase {
  id: number;
  name: string;
  icon: string;
  text?: string;
  /** Of `wingTextRef`; 0 or nothing for none. */
  textGroup?: number;
  /** What it brings: ids of `wingAwardRef`. For a question, what a wrong answer brings. */
  award?: readonly (readonly [awardId: number])[];
}

export interface FightEventRow extends EventBase {
  type: 6 | 7;
  /** Waves. Of weekly monsters only the first level counts, which is added to that of the chapter. */
  effect: readonly MonsterCampEntry[];
}

interface OtherEventRow extends EventBase {
  type: 1 | 2 | 3 | 4 | 5 | 8;
  /** Question: what the right answer brings. Shop: its goods. Buffs: those to choose from. */
  effect?: readonly (readonly number[])[];
  /** Pets that search, and for how many seconds. */
  pets?: number;
  seconds?: number;
}

export type WingEventRow = FightEventRow | OtherEventRow;

export interface WingTextRow {
  id: number;
  group: number;
  title: string;
  /** Of a question: its answers, joined by commas. */
  text?: string;
  /** The right one, from 1. */
  correct?: number;
}

export interface WingAwardRow {
  id: number;
  award: readonly ItemPair[];
}

export interface WingShopRow {
  id: number;
  /** The shops that sell it go by this. */
  shop: number;
  goods: ItemPair;
  price?: ItemPair;
  /** How often it can be bought in one shop. */
  limit: number;
}

export interface WingNodeRow {
  /** The map that it is on. */
  map: number;
  node: number;
  /** See `CAMP`. */
  type: number;
  numNode: readonly number[];
  events: readonly number[];
}

export interface WingLevelRow {
  id: number;
  /** See `EXPLORATION`. */
  type: number;
  name: string;
  icon: string;
  mapId: number;
  /** The chapter that has to be passed before. */
  before?: number;
  /** The event that passes the chapter. */
  winTask: number;
  task: readonly (readonly [eventId: number, need: number])[];
  helpTips: number;
  /** For all nodes, by difficulty. */
  award2: readonly (readonly [awardId: number])[];
  /** Kind and value; of kind 2 is the bonus on all rewards, in units of 100,000. */
  add: readonly (readonly [kind: number, value: number])[];
}

/** Difficulty, its name, and by how much it raises monsters, in units of 100,000. */
export type HardRow = readonly [model: number, name: string, raise: number];

export interface WingLevelConfig {
  /** The most exploration points. */
  exploreNum: number;
  /** Seconds in which one comes back. */
  restoreTime: number;
  /** From that server day on, the event is passed without a fight. */
  jump: readonly (readonly [eventId: number, day: number])[];
  /** Items that help against monsters. */
  monsterItems: readonly number[];
}

declare module '#state/tables/configuration' {
  interface Configuration {
    LevelConfigRef: WingLevelConfig;
    wingLevelRef: WingLevelRow[];
    wingEventRef: WingEventRow[];
    wingNodeRef: WingNodeRow[];
    wingTextRef: WingTextRow[];
    wingAwardRef: WingAwardRow[];
    wingShopRef: WingShopRow[];
    wingHardRef: HardRow[];
  }
}
