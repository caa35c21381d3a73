import type { ItemPair } from '#state/public-def/items';

/** Rows hold from this day of the server on. */
interface PoolKey {
  group: number;
  /** 1 to 4. */
  pool: number;
  areaDay: number;
}

export interface PoolRow extends PoolKey {
  /** Of a draw. */
  cost: ItemPair;
  /** One for each place. */
  reward: readonly ItemPair[];
}

/** What can be chosen there as a grand prize. */
export interface GrandPrizeRow extends PoolKey {
  reward: readonly ItemPair[];
}

export interface AlchemyRow {
  group: number;
  areaDay: number;
  /** Help text. */
  desc: number;
  /** Of a draw to bring a grand prize as well, in units of 100,000. */
  chance: number;
}

export interface AlchemyRecord {
  areaDay: number;
  /** The present pool, from 0. */
  round: number;
  /** Places in it that lie open. */
  round_ids: number[];
  select_rewards: [pool: number, position: number][];
  /** Positions in `select_rewards` that have been won. */
  select_reward_ids: number[];
}

export const POOLS = 4;
/** Grand prizes that the player chooses. */
export const GRAND_PRIZES = 3;
/** Draws at once. */
export const MANY = 5;

/** `opt` of a request. */
export const AlchemyOption = { draw: 1, choose: 2 } as const;

/** In the last pool nothing is drawn unless a grand prize can still be won. */
export const needsChoice = ({ round, select_rewards, select_reward_ids }: AlchemyRecord): boolean =>
  round === POOLS - 1 && select_rewards.length === select_reward_ids.length;

/** As long as none has been won; and for the rest of the last pool once all have been. */
export const canChoose = (record: AlchemyRecord): boolean =>
  record.select_reward_ids.length === 0 || needsChoice(record);

declare module '#state/tables/configuration' {
  interface Configuration {
    activityGenericRotateRef?: readonly PoolRow[];
    activityGenericRotateRewardRef?: readonly GrandPrizeRow[];
    activityGenericRotateConfigRef?: readonly AlchemyRow[];
  }
}
