import type { ItemPair } from '#state/public-def/items';

/** An item and how much of it a minute brings: whole pieces, or hundred-thousandths of one. */
export type Income = [itemId: number, rate: number];

/** Times are seconds, bonuses are in units of 100,000 = 100 %. */
export interface MainLineConfig {
  /** For which the idle income is kept, and what lengthens it. */
  maxTime: number;
  helpAwardTime: number;
  adAwardTime: number;
  payAwardTime: number;
  /** The price row of that, in `recharge`. */
  payRecharge: number;
  /** So many invited friends raise the income. */
  helpNum: number;
  helpAwardAdd: number;
  /** Advertisements a day. */
  adCount: number;
  /** Of bought speed-ups, in the order of purchase. */
  speedConsume: ItemPair[];
  privilegeSpeedConsume: ItemPair[];
  privilegeSpeedConsume1: ItemPair[];
  expediteNum: number;
  /** Advice after a lost fight, as ids of window tips. */
  loseWindows: number[];
}

/** Ten chapters with a name and a map in common. */
export interface ReelRow {
  name: string;
  reelMap: string;
}

export interface ChapterRow {
  id: number;
  /** The reel. */
  refId: number;
  /** Prefab of the backdrop. */
  chapterMap: string;
  MonsterCamp2: number[];
  /** What the idle income may bring beside the steady part. */
  awardShow: number[];
  /** Whole pieces first, then twice hundred-thousandths. */
  idleDrop?: Income;
  idleDrop1?: Income;
  idleDrop2?: Income;
  offlineDrop?: Income;
  offlineDrop1?: Income;
  offlineDrop2?: Income;
}

/** What a stage consists of; the server knows it and tells the client. */
export interface StageRow {
  id: number;
  /** Monsters of the whole stage, waves, level. */
  baseCamp: [monsters: number, waves: number, level: number];
  boss: [monsterId: number, level: number];
  /** For the victory over its boss. */
  award: ItemPair[];
  /** The same for those to whom a function is open. */
  awardOf: Record<number, ItemPair[]>;
  /** Fight score with which the stage can be passed while the player is away. */
  score: number;
}

export interface DifficultyRow {
  /** Both ends belong to it. */
  bonusInterval: [low: number, high: number];
  name: string;
  desc: string;
}

declare module '#state/tables/configuration' {
  interface Configuration {
    lordLevelConfigRef: MainLineConfig;
    lordLevelReelRef: ReelRow[];
    lordLevelChapterRef: ChapterRow[];
    lordLevelRef: StageRow[];
    difficultyBonusRef: DifficultyRow[];
  }
}
