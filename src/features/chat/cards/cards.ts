import { ChatMsgType } from '#state/public-def/chat';

const { BATTLE, ASK_HELP, COPY_INVITE, FAMILY_BOSS, GUILD_ASSIST, BUY } = ChatMsgType;

/** The file of each kind of card in `view/chat/cards`. Kinds without one are told in a line of text. */
export const cardFiles: Readonly<Partial<Record<ChatMsgType, string>>> = {
  [BATTLE]: 'fight',
  [ASK_HELP]: 'invitation',
  [COPY_INVITE]: 'invitation',
  [FAMILY_BOSS]: 'invitation',
  [GUILD_ASSIST]: 'invitation',
  [BUY]: 'invitation',
};
