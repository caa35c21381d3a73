import type { Node } from '#engine/node';
import { CardPanel } from '#features/chat/cards/card-panel';
import type { ChatView } from '#features/chat/screen/chat-view';
import { type CardBody, type ChatCard, cardOf, cardText } from '#state/chat-cards';
import { ChatMsgType } from '#state/public-def/chat';
import { getSecond } from '#state/utils';
import { standIn } from '../../../debug/sample-data';
import type { Samples } from '../../../debug/samples';

/** As the chat shows it. Of features that are still to be written, a row of their tables. */
function card<Kind extends ChatMsgType>(kind: Kind, body: () => CardBody<Kind>) {
  return (node: Node): void => {
    const fish = new Map([[1006, { type: 1, name: '深海黄金龙鱼', quality: 6, rarity: 2 }]]);
    const sysFishing = { fish, txtWeightUnit: (weight: number) => `${weight / 1000}kg` };
    standIn({}, { sysFishing });
    const panel = node.getComponent(CardPanel) as CardPanel<ChatMsgType>;
    panel.draw(cardOf(cardText(kind, body())) as ChatCard as never, {}, {} as ChatView);
  };
}

const champions = ['冒险者小星星', '追风少年七号机', '云'].map((name, i) => ({
  id: 500 + i,
  name,
  head: '1',
  career: i + 1,
  power: 98_765_432,
  server: '星辰大海',
}));

export default {
  'view/chat/cards/red_packet': card(ChatMsgType.RED_PACKET, () => ({
    redPacketData: { id: 1, cfgId: 8, playerId: 500, invalidDt: getSecond() - 1, status: 2 },
  })),
  'view/chat/cards/red_packet_rain': card(ChatMsgType.HONGBAO_ACT, () => ({ data: { activityId: 1 } })),
  'view/chat/cards/solution': card(ChatMsgType.SOLUTION, () => ({
    data: { ids: [1101, 0, 1104], name: '打首领专用方案', soluType: 1 },
  })),
  'view/chat/cards/fishing': card(ChatMsgType.FISHING, () => ({
    fishingData: { teamId: 1, num: 2, expireTime: getSecond() + 300 },
  })),
  'view/chat/cards/fishing_share': card(ChatMsgType.FISHING_SHARE, () => ({
    data: { fishInfo: { fishId: 1006, fishWeight: 12_500 } },
  })),
  'view/chat/cards/guild': card(ChatMsgType.GUILD_INVATE, () => ({
    data: { guildName: '星辰大海冒险团', guildId: 1 },
  })),
  'view/chat/cards/holy_equip': card(ChatMsgType.HOLY_EQUIP, () => ({
    data: { equip_id: 180_393, refine_lv: 3 },
  })),
  'view/chat/cards/champions': card(ChatMsgType.AREA_OCC_PVP, () => ({ data: champions })),
  'view/chat/cards/cross_champion': card(ChatMsgType.CROSS_OCC_PVP, () => ({ data: champions })),
  'view/chat/cards/team_challenge': card(ChatMsgType.TEAM_CHALLENGE, () => ({
    diff: 3,
    teamMember: 1,
    expireTime: getSecond() + 300,
  })),
  'view/chat/cards/soul_sprite': card(ChatMsgType.SOUL_SPRITE, () => ({
    data: { soulId: 1_161_031, level: 12 },
  })),
} satisfies Samples;
