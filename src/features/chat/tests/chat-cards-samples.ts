/*
 * Lists sample cards by the path of their node, each with made-up contents that `card` draws when
 * the sample is shown.
 */
import type { Samples } from '#debug/samples';
import { ChatMsgType } from '#state/public-def/chat';
import { card } from './card-sample';

/**
 * Ids run from 500 to 502 and careers from 1 to 3; both champion cards share these rows.
 */
const champions = ['冒险者小星星', '追风少年七号机', '云'].map((name, i) => ({
  id: 500 + i,
  name,
  head: '1',
  career: i + 1,
  power: 98_765_432,
  server: '星辰大海',
}));

export default {
  'view/chat/cards/solution': card(ChatMsgType.SOLUTION, () => ({
    data: { ids: [1101, 0, 1104], name: '打首领专用方案', soluType: 1 },
  })),
  'view/chat/cards/guild': card(ChatMsgType.GUILD_INVATE, () => ({
    data: { guildName: '星辰大海冒险团', guildId: 1 },
  })),
  'view/chat/cards/champions': card(ChatMsgType.AREA_OCC_PVP, () => ({ data: champions })),
  'view/chat/cards/cross_champion': card(ChatMsgType.CROSS_OCC_PVP, () => ({ data: champions })),
} satisfies Samples;
