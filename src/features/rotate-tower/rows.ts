import type { ItemPair } from '#state/public-def/items';
import type { RewardBand } from '#ui/common/ranks/rank-reward-item';

/** `rotateTowerConfigRef`. */
export interface RotateTowerConfig {
  /** Fights of a day. */
  challengeNumbers: number;
  /** Seconds that one may last. */
  challengeTime: number;
}

/** A row of `rotateTowerBossRef`: a boss at one of its difficulties. */
export interface RotateTowerBossRow {
  id: number;
  /** The area that it belongs to: older servers have stronger bosses. */
  openDays: number;
  /** The boss. */
  type: number;
  /** From 1 upwards. */
  difficulty: number;
  name: string;
  difficultyName: string;
  trait: string;
  /** Monster camps; he stands first in the first. */
  monster: readonly number[];
  /** For beating him. */
  rewards: readonly ItemPair[];
  /** In the list of bosses. */
  showRewards: readonly ItemPair[];
}

/** A row of `rotateTowerRankRef`: what places bring at the end of a period. */
export interface RotateTowerRankRow extends RewardBand {
  openDays: number;
  section: readonly [first: number, last: number];
  reward: readonly ItemPair[];
}

declare module '#state/tables/configuration' {
  interface Configuration {
    rotateTowerConfigRef: RotateTowerConfig;
    rotateTowerBossRef: RotateTowerBossRow[];
    rotateTowerRankRef: RotateTowerRankRow[];
  }
}
