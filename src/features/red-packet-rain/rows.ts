import type { PlayerShow } from '#messages/records/player-show';
import type { ItemPair } from '#state/public-def/items';

/** One rain of an activity. */
export interface RainRound {
  group: number;
  /** From 1. */
  id: number;
  /** Packets that a player can catch. */
  max: number;
  /** Milliseconds between two groups of packets: least and most. */
  interval: readonly [number, number];
  /** Packets that fall together: least and most. */
  num: readonly [number, number];
  /** Seconds after the activity's opening: players can join, packets begin to fall, the round ends. */
  times: readonly [number, number, number];
}

/** For so many packets in the whole activity. */
export interface RainReward {
  group: number;
  condition: number;
  reward: readonly ItemPair[];
}

export const SPECIAL = 1;

export interface PacketKind {
  id: number;
  /** 1 for the special packet, of which each round has one. */
  type: number;
  name: string;
  /** One of these is inside. */
  items: readonly ItemPair[];
}

/** Server seconds. */
export interface RoundTimes {
  /** Players can join. */
  st: number;
  /** The packets begin to fall. */
  rt: number;
  et: number;
}

/** What the server keeps of the player. All but the total go by the number of the round or by the condition. */
export interface RainRecord {
  timeList: Record<number, RoundTimes>;
  /** Packets that he has caught. */
  roundNum: Record<number, number>;
  total: number;
  /** 1 for rewards that he has. */
  processReward: Record<number, number>;
}

/** A packet of a round, as the server has filled it for the player. */
export interface Packet {
  /** 1 once it is open or gone. */
  st: number;
  kId: number;
  tId: number;
  num: number;
}

/** A round has opened, or it is known who was lucky in one. */
export type RainNotice =
  { opt: 1; rt: number; et: number } | { opt: 2; luckyPlayers: Record<number, PlayerShow> };

declare module '#state/tables/configuration' {
  interface Configuration {
    activityGenericRedpackRoundRef?: readonly RainRound[];
    activityGenericRedpackRewardRef?: readonly RainReward[];
    activityGenericRedpackRef?: readonly PacketKind[];
  }
}
