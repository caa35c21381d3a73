/** Chat channels. */
export const ChatType = {
  ChatTypeWorld: 1,
  ChatTypePrivate: 2,
  ChatTypeGuild: 3,
  ChatTypeSystem: 4,
  ChatTypeCross: 5,
  ChatTypeSystemExt: 6,
  ChatTypeTeam: 7,
  ChatTypeTeamChallenge: 8,
} as const;
export type ChatType = (typeof ChatType)[keyof typeof ChatType];

/** The cards that a chat message can carry in place of plain text. */
export const ChatMsgType = {
  BATTLE: 1,
  ASK_HELP: 2,
  RED_PACKET: 3,
  COPY_INVITE: 4,
  FAMILY_BOSS: 5,
  SOLUTION: 6,
  BUY: 7,
  HOLY_EQUIP: 8,
  GUILD_ASSIST: 9,
  AREA_OCC_PVP: 10,
  GVG_NOTICE: 11,
  CROSS_OCC_PVP: 12,
  FISHING: 13,
  TEAM_CHALLENGE: 14,
  GUILD_INVATE: 15,
  NORMAL_MAIL: 16,
  GUILD_WAR: 17,
  SOUL_SPRITE: 18,
  HONGBAO_ACT: 19,
  FISHING_SHARE: 20,
} as const;
export type ChatMsgType = (typeof ChatMsgType)[keyof typeof ChatMsgType];
