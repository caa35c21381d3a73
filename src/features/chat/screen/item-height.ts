import type { ChatRecord } from '#messages/records/chat';
import { cardOf, faceOf } from '#state/chat-cards';
import { ChatMsgType } from '#state/public-def/chat';
import { sysData } from '#state/sys-data';
import { mailText } from '#ui/home/info/chat-line';
import { FaceType } from '../rows';

const heights: Readonly<Partial<Record<ChatMsgType, number>>> = {
  [ChatMsgType.BATTLE]: 200,
  [ChatMsgType.SOLUTION]: 200,
  [ChatMsgType.ASK_HELP]: 180,
  [ChatMsgType.COPY_INVITE]: 180,
  [ChatMsgType.GUILD_ASSIST]: 180,
  [ChatMsgType.FAMILY_BOSS]: 180,
  [ChatMsgType.RED_PACKET]: 160,
  [ChatMsgType.TEAM_CHALLENGE]: 158,
  [ChatMsgType.BUY]: 218,
  [ChatMsgType.HOLY_EQUIP]: 218,
  [ChatMsgType.AREA_OCC_PVP]: 218,
  [ChatMsgType.CROSS_OCC_PVP]: 218,
  [ChatMsgType.FISHING]: 218,
  [ChatMsgType.FISHING_SHARE]: 218,
  [ChatMsgType.GUILD_INVATE]: 218,
  [ChatMsgType.SOUL_SPRITE]: 218,
  [ChatMsgType.HONGBAO_ACT]: 218,
};

/** Characters beyond the Latin ones are twice as wide. */
const LAST_NARROW = '\u00ff';

function heightOfText(text: string): number {
  const units = [...text].reduce((sum, letter) => sum + (letter > LAST_NARROW ? 2 : 1), 0);
  return 30 * Math.ceil(units / 32) + 72;
}

/**
 * How high a message will be, roughly and without laying anything out: the list corrects it for those in sight. 0 for
 * what is not shown at all.
 */
export function getChatItemHeight({ content = '' }: ChatRecord): number {
  const face = faceOf(content);
  if (face !== undefined) return sysData.sysChat.getFaceType(face) === FaceType.small ? 134 : 172;
  const card = cardOf(content);
  if (!card) return heightOfText(content);
  if (card.type === 0) return 0;
  const text = textOfNotice(card);
  return text === undefined ? (heights[card.type] ?? 0) : text ? heightOfText(text) : 0;
}

type Card = NonNullable<ReturnType<typeof cardOf>>;

/** What a card says that is a mere text; empty when nobody knows the text. */
export function textOfNotice(card: Card): string | undefined {
  if (card.type === ChatMsgType.GVG_NOTICE) return mailText(card.gvgData);
  if (card.type === ChatMsgType.NORMAL_MAIL) return mailText(card.data);
  return card.type === ChatMsgType.GUILD_WAR ? (card.data ?? '') : undefined;
}
