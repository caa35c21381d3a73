declare module '#features/guild/rows' {
  interface GuildParameters {
    /** Seconds of a round. */
    TreasureHuntTime: number;
    /** Rounds of a hunt. */
    TreasureHuntMax: number;
    /** Boxes that a player can open on one day. */
    TreasureHuntRewardMax: number;
    /** One of them is in each box. */
    TreasureHuntRewards: [itemId: number, amount: number, weight: number][];
  }
}

export {};
