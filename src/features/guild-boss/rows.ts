/** A level of the guild's boss; the first stands first. */
export interface GuildConquersRow {
  monsterHp: number;
  monsterAtk: number;
}

declare module '#features/guild/rows' {
  interface GuildParameters {
    /** For everybody who has signed up, and for who was still there at the end. */
    ClashRankAward: [itemId: number, amount: number][];
    ClashPartAward: [itemId: number, amount: number][];
    /** For the first places by damage, as many as there are. */
    ClashContriAward: [itemId: number, amount: number][][];
    /** For each level that the guild has felled. */
    ClashKillAward: [itemId: number, amount: number][];
    /** In a box of each kind. */
    BossBox: [itemId: number, amount: number][];
    BossBoxBig: [itemId: number, amount: number][];
  }
}

declare module '#state/tables/configuration' {
  interface Configuration {
    guildConquersRef: GuildConquersRow[];
  }
}
