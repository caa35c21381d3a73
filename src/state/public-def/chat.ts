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

/** The same channels as the chat itself names them. */
export const ChannelType = {
  WORLD: ChatType.ChatTypeWorld,
  SINGLE: ChatType.ChatTypePrivate,
  /** Of the guild. */
  FAMILY: ChatType.ChatTypeGuild,
  /** What the server tells of players: purchases, red packets. */
  NEWS: ChatType.ChatTypeSystem,
  CROSS: ChatType.ChatTypeCross,
  /** What the server tells each player, and tips of the game itself. */
  SYSTEM: ChatType.ChatTypeSystemExt,
  /** Where teams look for players. */
  TEAM: ChatType.ChatTypeTeam,
  TEAM_CHALLENGE: ChatType.ChatTypeTeamChallenge,
  /** No channel: that of the player's own team is this plus the kind of team. */
  IN_TEAM: 2000,
} as const;
export type ChannelType = (typeof ChannelType)[keyof typeof ChannelType];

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

/** Where a shared fight is read from. */
export const ChatBattleType = { LEARN: 1, MANOR: 2, ARENA: 3, CROSS_ARENA: 4, PRATICE: 5 } as const;
export type ChatBattleType = (typeof ChatBattleType)[keyof typeof ChatBattleType];

/** Purchases that the server tells everybody of. */
export const BuyShareType = { FIRST_RECHAGE: 1, WAR_ORDER: 2, FUND: 3 } as const;
export type BuyShareType = (typeof BuyShareType)[keyof typeof BuyShareType];
