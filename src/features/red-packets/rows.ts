/** A kind of red packet. A player has one of each, once he has come as far as `eventConfig` asks. */
export interface RedPacketRow {
  id: number;
  name: string;
  /** Which of the three envelopes it comes in. */
  type: 1 | 2 | 3;
  /** What the owner has done for it. */
  redpacketTaskDescribe: string;
  /** The condition first, as in tasks. */
  eventConfig: readonly number[];
  rewardItem: number;
  /** For all shares together. */
  amount: number;
}

declare module '#state/tables/configuration' {
  interface Configuration {
    redPacketRewardsRef: RedPacketRow[];
    redPacketConfigRef: {
      /** The most shares that a packet can have. */
      redpacketMAX: number;
      /** Shares that a player can take in a day. */
      perDay: number;
      /** So long the owner can send it, and then others can open it. */
      keepHours: number;
      openHours: number;
    };
  }
}
