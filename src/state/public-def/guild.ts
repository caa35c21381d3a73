export const GUILD_DEF_CONST = {
  MAX_GUILD_SEND: 100,
  CREATE_ITEM: 1006,
  CREATE_NUM: 500,
  NAME_LENGTH: 6,
  NAME_PREFIX: 'serverid#公会名字',
  GUILD_PUSH_NUM: 100,
  APPLY_MAX: 50,
  APPLY_MAX_TIME: 172800,
  APPLY_WAITING: 1,
  APPLY_AUTO: 2,
  FLAG_TYPE_1: 1,
  FLAG_TYPE_2: 2,
  NOTICE_LENGTH: 50,
  AUTO_APPLY_0: 0,
  AUTO_APPLY_1: 1,
  APPLY_OPT_0: 0,
  APPLY_OPT_1: 1,
  GUILD_DISSOLVE_STATUE: 1,
  GUILD_MAIL_1001: 1001,
  GUILD_MAIL_1002: 1002,
  MEMBER_LOG_MAX: 50,
  EVENT_LOG_MAX: 50,
} as const;
export type GUILD_DEF_CONST = (typeof GUILD_DEF_CONST)[keyof typeof GUILD_DEF_CONST];

export const GUILD_CHALLENGE = {
  OPEN_LIMIT: 2,
  FIGHT_TIME: 10,
  BOSS_HURT_CONS: 8,
  WAIT_LENGTH: 30,
  QUALITY_RATE: 100000,
  MAIL_BOSS_RANK: 1005,
  MAIL_BOSS_KILL: 1006,
  MAIL_APPLY: 1007,
  MAIL_RESULT: 1008,
} as const;
export type GUILD_CHALLENGE = (typeof GUILD_CHALLENGE)[keyof typeof GUILD_CHALLENGE];

/** Posts in a guild, by the ids of their rows: president, vice president, officer, elite, member. */
export const __GuildPosType = { hz: 1, fhz: 2, ghbb: 3, jy: 4, cy: 5 } as const;
export type __GuildPosType = (typeof __GuildPosType)[keyof typeof __GuildPosType];

/** What a post allows, by the numbers in the `powerList` of its row. */
export const GuildPower = {
  notice: 1,
  name: 2,
  flag: 3,
  /** Appoints to posts below the own one, and dismisses from them. */
  appoint: 4,
  /** Removes members with a lower post. */
  remove: 5,
  applications: 6,
  /** Who can apply, and who is a member at once. */
  admission: 7,
  invite: 8,
} as const;
export type GuildPower = (typeof GuildPower)[keyof typeof GuildPower];

/** What has changed about what members do together, as the event `GuildAssistStateChange` tells it. */
export const GuildAssistState = {
  /** The player has taken something off the price of the pack, or has bought it. */
  helped: 0,
  bought: 1,
  /** He has chosen what he wants in the next pack. */
  chosen: 2,
  /** How active the guild is. */
  activity: 4,
  everything: 100,
} as const;
export type GuildAssistState = (typeof GuildAssistState)[keyof typeof GuildAssistState];

/** Kept on the device: "1" once the player has noticed that he can help his guild's teams without being asked. */
export const AUTO_ASSIST_NOTICED = '_guild_auto_assist_fight_';

/** Why somebody is in no guild any more. */
export const GuildFarewell = { left: 1, removed: 2, dissolved: 3 } as const;
export type GuildFarewell = (typeof GuildFarewell)[keyof typeof GuildFarewell];
