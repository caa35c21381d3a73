import type { ChatRecord } from '#messages/records/chat';
import { CCWarn } from '#startup/cc-log';
import { playerData } from '#state/player-data';
import { ChatMsgType, ChatType } from '#state/public-def/chat';
import { PlayerDetailExtendKey } from '#state/public-def/players';
import { sysData } from '#state/sys-data';

/** Half-width letters that the line has room for. */
const LENGTH = 45;

/** What a message says in one line. */
interface ChatLine {
  /** In square brackets, with the sender's name. */
  prefix: string;
  body: string;
  /** Number of the face that stands in place of a text. */
  face?: number;
  /** Of what is more than a text. */
  kind?: ChatMsgType;
}

/** A JSON record in place of a text, such as an invitation. */
interface Card {
  type: ChatMsgType;
  data?: unknown;
  redPacketData?: { cfgId: number; name?: string };
  gvgData?: MailCard;
}

interface MailCard {
  msgId: number;
  strlist?: readonly string[];
}

const AT = '@';

/** From here on each kind of team has a channel of its own. */
const FIRST_OF_TEAMS = 2000;

/** Names of the channels as long as no chat is there to give its own. */
const channels: Readonly<Record<number, string>> = {
  [ChatType.ChatTypeWorld]: '世界',
  [ChatType.ChatTypePrivate]: '私聊',
  [ChatType.ChatTypeGuild]: '公会',
  [ChatType.ChatTypeCross]: '跨服',
  [ChatType.ChatTypeTeam]: '组队',
};

/** Kinds of cards that stand for an invitation, which the player may have refused for good. */
const invitations: ReadonlySet<number> = new Set([
  ChatMsgType.TEAM_CHALLENGE,
  ChatMsgType.FISHING,
  ChatMsgType.COPY_INVITE,
]);

const captions: Readonly<Partial<Record<ChatMsgType, string>>> = {
  [ChatMsgType.BATTLE]: 'PVP分享',
  [ChatMsgType.ASK_HELP]: '请求帮助',
  [ChatMsgType.COPY_INVITE]: '组队邀请',
  [ChatMsgType.FAMILY_BOSS]: '公会讨伐',
  [ChatMsgType.SOLUTION]: '方案分享',
  [ChatMsgType.BUY]: '购买分享',
  [ChatMsgType.HOLY_EQUIP]: '神装分享',
  [ChatMsgType.GUILD_ASSIST]: '公会砍价邀请',
  [ChatMsgType.AREA_OCC_PVP]: '本届职业竞技冠军',
  [ChatMsgType.CROSS_OCC_PVP]: '本届跨服职业竞技冠军',
  [ChatMsgType.FISHING]: '钓鱼邀请',
  [ChatMsgType.FISHING_SHARE]: '钓鱼分享',
  [ChatMsgType.SOUL_SPRITE]: '魂灵分享',
  [ChatMsgType.TEAM_CHALLENGE]: '组队挑战邀请',
  [ChatMsgType.GUILD_INVATE]: '公会邀请',
  [ChatMsgType.HONGBAO_ACT]: '红包雨活动',
};

/** The chat leaves out some messages; that is an operation of its holder's class. */
export function passesFilter(message: ChatRecord): boolean {
  const type = playerData.chatData?.constructor as
    | { filterChatMsg?(messages: ChatRecord[]): readonly ChatRecord[] }
    | undefined;
  return (type?.filterChatMsg?.([message]) ?? [message]).length > 0;
}

export function isReadable({ type = 0 }: ChatRecord): boolean {
  const { chatData, guild } = playerData;
  if (chatData && !chatData.isOpenChannel(type)) return false;
  return type !== ChatType.ChatTypeGuild || !!guild?.isguild.guildId;
}

/** Nothing for a message that the player does not want to see, or that makes no sense. */
export function chatLineOf(message: ChatRecord): ChatLine | null {
  try {
    return lineOf(message);
  } catch (error) {
    // Any player can send any card: one that breaks down here would stop the home screens of all others.
    CCWarn('chat:', error);
    return null;
  }
}

function lineOf(message: ChatRecord): ChatLine | null {
  const { type = 0, content = '', voice } = message;
  const card = cardOf(content);
  const refuses = Number(playerData.role?.detailExtend?.[PlayerDetailExtendKey.teamReject] ?? 0) > 0;
  if (card && refuses && invitations.has(card.type)) return null;
  const channel =
    sysData.sysChat?.getChannelName(type) ?? channels[type] ?? (type > FIRST_OF_TEAMS ? '队伍' : '系统');
  const prefix = `【${channel}】${senderOf(message, card)}：`;
  if (content[0] === AT && content[5] === AT) return { prefix, body: '', face: Number(content.slice(1, 5)) };
  if (!card) return { prefix, body: voice ? '语音' : content };
  const body = textOf(card);
  return body === null ? null : { prefix, body, kind: card.type };
}

function cardOf(content: string): Card | null {
  if (!content.startsWith('{')) return null;
  try {
    const card = JSON.parse(content);
    return typeof card?.type === 'number' ? card : null;
  } catch {
    return null;
  }
}

function senderOf({ showInfo }: ChatRecord, card: Card | null): string {
  if (card?.type === ChatMsgType.GVG_NOTICE) return '次元战争助手';
  if (card?.type === ChatMsgType.GUILD_WAR) return '公会战助手';
  return card?.redPacketData?.name ?? showInfo?.name ?? '系统';
}

/** Nothing for a card that lacks its content. */
function textOf(card: Card): string | null {
  switch (card.type) {
    case ChatMsgType.RED_PACKET: {
      const row = card.redPacketData && sysData.sysRed?.findById(card.redPacketData.cfgId);
      return row ? `【红包】${row.redpacketTaskDescribe}` : '';
    }
    case ChatMsgType.GVG_NOTICE:
      return mailText(card.gvgData);
    case ChatMsgType.NORMAL_MAIL:
      return mailText(card.data as MailCard | undefined);
    case ChatMsgType.GUILD_WAR:
      return card.data ? String(card.data) : null;
    default:
      return captions[card.type] ?? '';
  }
}

function mailText(mail: MailCard | undefined): string {
  const content = (mail && sysData.sysMail?.getMailCfgById(mail.msgId)?.content) ?? '';
  const fill = (text: string, value: string, index: number) => text.replace(`#{${index + 1}}`, () => value);
  return (mail?.strlist ?? []).reduce(fill, content);
}

export function shortened(text: string): string {
  const { sysChat } = sysData;
  if (sysChat) return sysChat.limitText(text, LENGTH, true);
  let length = 0;
  const letters = [...text];
  const end = letters.findIndex(letter => {
    length += letter.charCodeAt(0) > 0xff ? 2 : 1;
    return length > LENGTH;
  });
  return end < 0 ? text : `${letters.slice(0, end).join('')}...`;
}
