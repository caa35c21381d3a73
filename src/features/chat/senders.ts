import type { ChatRecord } from '#messages/records/chat';
import type { PlayerShow } from '#messages/records/player-show';
import { cardOf } from '#state/chat-cards';
import { playerData } from '#state/player-data';
import { ChannelType, ChatMsgType } from '#state/public-def/chat';

/** Stands for the game itself, of whom there are no details. */
const GAME = 9999;

/** Channels where a call to the guild's boss that names nobody comes from the game itself. */
const ofGame: readonly (number | undefined)[] = [ChannelType.NEWS, ChannelType.SYSTEM, ChannelType.FAMILY];

const assistant = (name: string, head: string): PlayerShow => ({ id: GAME, name, head });

/** Who has said it. What the server tells often has its speaker within the card, or none. */
export function senderOf(record: ChatRecord): PlayerShow {
  const sender = speakerOf(record);
  return { ...sender, id: sender.id || GAME };
}

function speakerOf({ content, showInfo, fromId, type }: ChatRecord): PlayerShow {
  const card = cardOf(content);
  switch (card?.type) {
    // The `id` of these is that of the packet, or of what was bought.
    case ChatMsgType.RED_PACKET:
      return card.redPacketData ? { ...card.redPacketData, id: card.redPacketData.playerId } : system;
    case ChatMsgType.BUY:
      return { ...showInfo, ...card.buyData, id: fromId };
    case ChatMsgType.GVG_NOTICE:
      return assistant('次元战争助手', '5');
    case ChatMsgType.GUILD_WAR:
      return assistant('公会战助手', '6');
    case ChatMsgType.NORMAL_MAIL:
      return system;
    case ChatMsgType.FAMILY_BOSS:
      return showInfo ?? (ofGame.includes(type) ? system : playerData.getPlayerShow());
    default:
      return showInfo ?? system;
  }
}

const system = assistant('系统', '4');
