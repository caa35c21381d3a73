import type { ChatRecord } from '#messages/records/chat';
import { cardOf, faceOf, plainText } from '#state/chat-cards';
import { playerData } from '#state/player-data';
import { ChatMsgType, ChatType } from '#state/public-def/chat';
import { PlayerDetailExtendKey } from '#state/public-def/players';
import { lineOf } from '#state/slots/chat-lines';
import { sysData } from '#state/sys-data';

/** Half-width letters that the line has room for. */
const LENGTH = 45;

/** What a message says in one line. */
export interface ChatLine {
  /** In square brackets, with the sender's name. */
  prefix: string;
  body: string;
  /** Number of the face that stands in place of a text. */
  face?: number;
  /** Of what is more than a text. */
  kind?: ChatMsgType;
}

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

/** Nothing for a message that the player does not want to see, or that makes no sense. */
export function chatLineOf(message: ChatRecord): ChatLine | null {
  const { type = 0, content = '', voice } = message;
  const card = cardOf(content);
  const refuses = Number(playerData.role?.detailExtend?.[PlayerDetailExtendKey.teamReject] ?? 0) > 0;
  if (card && refuses && invitations.has(card.type)) return null;
  const sender = plainText(senderOf(message, card));
  const prefix = `【${sysData.sysChat.getChannelName(type)}】${sender}：`;
  const face = faceOf(content);
  if (face !== undefined) return { prefix, body: '', face };
  if (!card) return { prefix, body: voice ? '语音' : plainText(content) };
  const body = textOf(card);
  return card.type === 0 || body === null ? null : { prefix, body, kind: card.type };
}

/** The same, and nothing for what isn't said to the player, or where he can't hear it. */
export function readableLineOf(message: ChatRecord): ChatLine | null {
  const { chatData, guild } = playerData;
  const { type = 0 } = message;
  if (!chatData.isForPlayer(message) || !chatData.isOpenChannel(type)) return null;
  if (type === ChatType.ChatTypeGuild && !guild?.isguild.guildId) return null;
  return chatLineOf(message);
}

type Card = ReturnType<typeof cardOf>;

function senderOf({ showInfo }: ChatRecord, card: Card): string {
  if (card?.type === ChatMsgType.GVG_NOTICE) return '次元战争助手';
  if (card?.type === ChatMsgType.GUILD_WAR) return '公会战助手';
  const packet = card?.type === ChatMsgType.RED_PACKET ? card.redPacketData : undefined;
  return packet?.name ?? showInfo?.name ?? '系统';
}

/** What a card says in one line; nothing where it lacks its content. */
function textOf(card: NonNullable<Card>): string | null {
  if (card.type === 0) return null;
  const own = lineOf(card);
  if (own !== undefined) return own;
  switch (card.type) {
    case ChatMsgType.GVG_NOTICE:
      return mailText(card.gvgData) || null;
    case ChatMsgType.NORMAL_MAIL:
      return mailText(card.data);
    case ChatMsgType.GUILD_WAR:
      return card.data ?? null;
    default:
      return captions[card.type] ?? '';
  }
}

/** A text of the mail table with its places filled. */
export function mailText({ msgId = 0, strlist = [] }: { msgId?: number; strlist?: string[] } = {}): string {
  const content = sysData.sysMail?.getMailCfgById(msgId)?.content ?? '';
  const fill = (text: string, value: string, index: number) => text.replace(`#{${index + 1}}`, () => value);
  return strlist.reduce(fill, content);
}

export const shortened = (text: string): string => sysData.sysChat.limitText(text, LENGTH, true);

/** Cards in the words of who has sent them. */
const spoken: Readonly<Partial<Record<ChatMsgType, string>>> = {
  [ChatMsgType.BATTLE]: '快来看我的战斗！',
  [ChatMsgType.ASK_HELP]: '谁来帮帮我？',
  [ChatMsgType.COPY_INVITE]: '一起去副本吧！',
  [ChatMsgType.FAMILY_BOSS]: '一起来讨伐首领！',
  [ChatMsgType.SOLUTION]: '看看我的搭配！',
  [ChatMsgType.BUY]: '看我买到了什么！',
  [ChatMsgType.HOLY_EQUIP]: '看看我的神装！',
  [ChatMsgType.GUILD_ASSIST]: '帮我砍一刀吧！',
  [ChatMsgType.FISHING]: '一起去钓鱼吧！',
  [ChatMsgType.FISHING_SHARE]: '看我钓到了什么！',
  [ChatMsgType.SOUL_SPRITE]: '看看我的魂灵！',
  [ChatMsgType.TEAM_CHALLENGE]: '一起去挑战吧！',
  [ChatMsgType.GUILD_INVATE]: '来我们公会吧！',
};

/** What stands over the head of who has sent it; nothing for what the player does not hear. */
export function spokenLine(message: ChatRecord): string | undefined {
  const { body, kind } = readableLineOf(message) ?? {};
  return (kind && spoken[kind]) ?? (body && shortened(body));
}
