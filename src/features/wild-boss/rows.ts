import type { ItemPair } from '#state/public-def/items';
import type { Condition } from '#state/tables/task-conditions';

/** A reward; with a chance, in units of 100,000, it comes only sometimes. */
export type BossReward = readonly [itemId: number, amount: number, chance?: number];

/** Numbers that hold for all bosses; times are seconds. */
export interface WildBossConfigRow {
  /** Between leaving a boss and coming back. */
  wildBossMapTime: number;
  /** Between two challenges. */
  wildBossChallengeTime: number;
  /** In which nobody attacks somebody who was beaten. */
  wildBossProtectTime: number;
  /** Until he gets up by himself. */
  wildBossReviveTime: number;
  /** That the hero takes to the boss, from wherever he stands. */
  wildBossTravelTime: number;
  /** What it costs to get up at once: the item, and by how much it gets dearer each time. */
  wildBossExpend: readonly [itemId: number, step: number];
  /** How often a day somebody is rewarded for owning a boss, and for his damage. */
  wildBossOwnership: number;
  wildBossDamage: number;
  /** Videos a day that bring a further ownership. */
  wildBossAd: number;
  /** Of a fight that is shown for a challenge. */
  wildBossFightTime: number;
  /** Of a fight against a boss of the ladder. */
  wildBossPveMaxTime: number;
  /** The boss of the ladder whose fall unlocks the sweep, -1 for none, and the privilege that does so. */
  soloBossSweepUnlock: readonly [bossId: number, effect: number];
  manBossSweepUnlockText: string;
  /** The level from which the home screen leads to the bosses; by then they may still be on their way. */
  entranceLevel: number;
}

export interface WildBossRow {
  id: number;
  /** From 1. */
  layer: number;
  monsterId: number;
  level: number;
  open: Condition[];
  /** Why it is closed. */
  wildBossUnlockText: string;
  /** Players who can fight it at a time. */
  upperLimit: number;
  /** Where it is met, and where a challenge is shown; names of maps. */
  showMap: string;
  chapterMap: string;
  banner: string;
  life: number;
  /** Minutes after which it is back, at least and at most. */
  back: readonly [least: number, most: number];
  /** For its owner, and for the last blow. */
  ownerReward: readonly BossReward[];
  killReward: readonly BossReward[];
}

export interface WildBossRankRow {
  /** The bosses that it holds for. */
  id: readonly number[];
  /** Places, both of them included. */
  ranking: readonly [first: number, last: number];
  reward: readonly BossReward[];
}

type Triple = readonly [x: number, y: number, z: number];

/** How a model is shown beside the list. */
export interface WildBossModelRow {
  /** Its name. */
  modle: string;
  pos: Triple;
  /** The first one also holds in the room. */
  scale: Triple;
}

/** A rung of the ladder for those who fight alone. */
export interface SoloBossRow {
  id: number;
  /** As text. */
  monsterId: string;
  open: Condition[];
  manBossUnlockText: string;
  /** Nobody with a lower fight score has ever beaten it. */
  leastScore: number;
  award: readonly ItemPair[];
}

declare module '#state/tables/configuration' {
  interface Configuration {
    wildbossConfigRef: WildBossConfigRow;
    wildBoss: WildBossRow[];
    wildBossHarmRanking: WildBossRankRow[];
    wildBossModel: WildBossModelRow[];
    soloBoss?: SoloBossRow[];
  }
}
