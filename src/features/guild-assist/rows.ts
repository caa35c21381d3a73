import type { ItemPair } from '#state/public-def/items';

/** Something that can be in the pack for which the guild bargains. */
export interface BargainGoodsRow {
  id: number;
  reward: ItemPair;
  /** In gold. */
  price: number;
  /** Must hold before members can choose it. */
  condition?: number[];
  conditionDesc?: string;
  /** 1 for what is in every pack, and can't be chosen. */
  baseReward?: number;
}

/** What each member gets once the guild has been so active on a day. */
export interface GuildActivityRow {
  id: number;
  value: number;
  reward: ItemPair;
}

declare module '#features/guild/rows' {
  interface GuildParameters {
    /** Yesterday's activity that opens each further place of the pack. */
    GuildActiveRewardUnlock: number[];
    /** At this price or below, members are told that the pack is cheap. */
    GuildActiveShowRedPoint: number;
    GuildActiveHelpMax: number;
    /** So often each member can be invited to others' teams in a day. */
    GuildHelpTeamInvite: number;
  }
}

declare module '#features/copies/rows' {
  interface CopyParams {
    /** Members whom a player can take along in a day. */
    TeamCopyUseRotNum: number;
  }
}

declare module '#state/tables/configuration' {
  interface Configuration {
    guildPriceItemRef: BargainGoodsRow[];
    guildActivityRef: GuildActivityRow[];
  }
}
