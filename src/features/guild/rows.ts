import type { ItemPair } from '#state/public-def/items';
import type { Owner } from '#ui/theme';

/** A level of a guild; the first stands first. */
export interface GuildLevelRow {
  /** As many members as there can be. */
  membernum: number;
  /** To the next level. */
  experience: number;
  /** Boxes of the boss that each member can take a day. */
  guildBossBox: number;
  guildBossBoxBig: number;
  /** Boxes of the treasure hunt that each member can take a day. */
  treasureRewardMax: number;
  /** Times that a timer can be shortened, on top of `GuildHelpTimesEveryHelp`. */
  maximumHelp: number;
}

export interface GuildParameters {
  /** What each donation of a day costs. */
  DonationConsumption: ItemPair[];
  /** What the guild gains by it. */
  DonationExperience: number[];
  /** Guild coins for who gives. */
  DonationRewards: ItemPair[];
  GuildNameChangeConsumption: ItemPair;
  /** Seconds until somebody who has left a guild may join another. */
  LeaveWaitTime: number;
  GuildNPCTalk: string;
  GuildNPCRandomTalk: string[];
  /** Seconds between two of his lines. */
  GuildNPCRandomTalkTime: [least: number, most: number];
  GuildHelpTimesEveryHelp: number;
  /** Seconds by which each help shortens a timer, and what it brings who helps, so many times a day. */
  GuildHelpTime: number;
  GuildHelpRewards: ItemPair[];
  GuildHelpRewardTimes: number;
}

export interface GuildPostRow {
  /** One of `__GuildPosType`. */
  id: number;
  title: string;
  /** So many members can hold it; 0 for any number. */
  num: number;
  /** Lists begin with the lowest. */
  experience: number;
  /** Of `GuildPower`. */
  powerList: number[];
}

/** The ground of a flag has a colour, its sign a picture. */
export interface GuildFlagRow {
  id: number;
  /** 1: ground, 2: sign. */
  type: number;
  image: string;
  color?: Owner;
}

/** A timer for which members can ask for help. */
export interface GuildHelpRow {
  /** Its cycle counter. */
  id: number;
  desc: string;
}

declare module '#state/tables/configuration' {
  interface Configuration {
    guildLevelRef: GuildLevelRow[];
    guildParameterRef: GuildParameters;
    guildPositionRef: GuildPostRow[];
    guildFlagRef: GuildFlagRow[];
    guildHelp: GuildHelpRow[];
  }
}
