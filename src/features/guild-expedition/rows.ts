import type { ItemPair } from '#state/public-def/items';

/** The boss of a day; they take turns. */
export interface ExpeditionBossRow {
  id: number;
  /** Of the monster camps. */
  monster: number;
  monsterBuff: number;
}

/** What places in the ranking bring at the end of a day. */
export interface ExpeditionRankRow {
  /** 1 for players, 2 for guilds. */
  type: number;
  section: [first: number, last: number];
  reward: ItemPair[];
}

declare module '#features/guild/rows' {
  interface GuildParameters {
    /** How often a player can take score from others on one day. */
    RobTimes: number;
    /** Hours of each day: the boss, and within them the fights between players. */
    ExpeditionHours: [start: number, end: number, startFight: number, endFight: number][];
    /** Seconds of a fight against the boss. */
    ExpeditionFightTime: number;
  }
}

declare module '#state/tables/configuration' {
  interface Configuration {
    guildConquersMonsterRef: ExpeditionBossRow[];
    guildRankingRewardRef: ExpeditionRankRow[];
  }
}
