import type { ItemPair } from '#state/public-def/items';

/** A level of the guild's boss; the first stands first. */
export interface GuildConquersRow {
  monsterHp: number;
  monsterAtk: number;
}

declare module '#features/guild/rows' {
  interface GuildParameters {
    /** For everybody who has signed up, and for who was still there at the end. */
    ClashRankAward: ItemPair[];
    ClashPartAward: ItemPair[];
    /** For the first places by damage, as many as there are. */
    ClashContriAward: ItemPair[][];
    /** For each level that the guild has felled. */
    ClashKillAward: ItemPair[];
    /** In a box of each kind. */
    BossBox: ItemPair[];
    BossBoxBig: ItemPair[];
  }
}

declare module '#state/tables/configuration' {
  interface Configuration {
    guildConquersRef: GuildConquersRow[];
  }
}
