import type { MonsterCampEntry } from '#battle/field/monster-rows';
import type { ItemPair } from '#state/public-def/items';

export interface CelebrationConfig {
  /** Challenges a day. */
  challengeNum: number;
  /** Seconds of a fight. */
  challengeTime: number;
  /** For each challenge. */
  challengeReward: readonly ItemPair[];
}

export interface CelebrationFloor {
  group: number;
  id: number;
  /** The floor, from 1. */
  lv: number;
  /** Its boss. */
  monsterCamp: MonsterCampEntry;
  /** What all players together have to deal. */
  hp: number;
  /** For everybody, once the boss is beaten. */
  reward: readonly ItemPair[];
}

/** What the server keeps of the player. */
export interface CelebrationRecord {
  /** Challenges of the day. */
  count: number;
  day: number;
  totalHurt: number;
  /** 1 for floors whose rewards he has. */
  lvRecord: Record<number, number>;
}

/** The boss of all players of the server. */
export interface BossState {
  /** All floors before this one are won. */
  bossLv: number;
  curTotalHurt: number;
  bossHp: number;
}

declare module '#state/tables/configuration' {
  interface Configuration {
    activityCelebrationConfigRef?: CelebrationConfig;
    activityCelebrationleveRef?: readonly CelebrationFloor[];
  }
}
