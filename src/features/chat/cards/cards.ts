import { ChatMsgType } from '#state/public-def/chat';

/** The file of each kind of card in `view/chat/cards`. Kinds without one are told in a line of text. */
export const cardFiles: Readonly<Partial<Record<ChatMsgType, string>>> = {
  [ChatMsgType.BATTLE]: 'fight',
  [ChatMsgType.ASK_HELP]: 'invitation',
  [ChatMsgType.RED_PACKET]: 'red_packet',
  [ChatMsgType.COPY_INVITE]: 'invitation',
  [ChatMsgType.FAMILY_BOSS]: 'invitation',
  [ChatMsgType.SOLUTION]: 'solution',
  [ChatMsgType.BUY]: 'invitation',
  [ChatMsgType.HOLY_EQUIP]: 'holy_equip',
  [ChatMsgType.GUILD_ASSIST]: 'invitation',
  [ChatMsgType.AREA_OCC_PVP]: 'champions',
  [ChatMsgType.CROSS_OCC_PVP]: 'cross_champion',
  [ChatMsgType.FISHING]: 'fishing',
  [ChatMsgType.TEAM_CHALLENGE]: 'team_challenge',
  [ChatMsgType.GUILD_INVATE]: 'guild',
  [ChatMsgType.SOUL_SPRITE]: 'soul_sprite',
  [ChatMsgType.HONGBAO_ACT]: 'red_packet_rain',
  [ChatMsgType.FISHING_SHARE]: 'fishing_share',
};
