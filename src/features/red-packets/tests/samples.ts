/*
 * Fills the red packet views with made-up data. `packets` makes fresh records at each call,
 * because their end is counted from the present second. The first two are to be sent and the other
 * four to be opened, with six takers for eight shares.
 */
import { answering } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import { card } from '#features/chat/tests/card-sample';
import { PacketStatus } from '#features/red-packets/packet-status';
import type { RedPacketDetails } from '#features/red-packets/red-packet-details';
import type { RedPacketUnopened } from '#features/red-packets/red-packet-unopened';
import type { RedPacketView } from '#features/red-packets/red-packet-view';
import type { RedPacketRecord } from '#messages/records/red-packet';
import { gameApi } from '#startup/game-api';
import { ChatMsgType } from '#state/public-def/chat';
import { getSecond } from '#state/utils';

const names = ['冒险者小星星', '云', '追风少年七号机', '青柠', '一只小狐狸', '北斗'];
/**
 * The ends lie two to seven hours ahead, and the takers' amounts run from 7 to 162 in steps of 31.
 */
const packets = (): RedPacketRecord[] =>
  [8, 3, 1, 7, 5, 4].map((cfgId, i) => ({
    id: i + 1,
    cfgId,
    playerId: 500 + i,
    total: 8,
    invalidDt: getSecond() + 3600 * (i + 2),
    status: i < 2 ? PacketStatus.toSend : PacketStatus.toOpen,
    gets: names.map((name, taker) => ({
      playerId: 600 + taker,
      name,
      head: '1',
      roleType: 2 + 9 * (taker % 3),
      amount: 7 + 31 * taker,
    })),
  }));

/**
 * The details get 131 as the player's share, so they show the prize; the card ended a second ago
 * with status 2, so both its marks show.
 */
export default {
  'view/redPacketView': (view: RedPacketView) => {
    // Must come before `init`, which sends this request at once.
    gameApi.redPackApi.redpacketList = answering({ list: packets() });
    view.init();
  },
  'view/redPacket_unopened': (view: RedPacketUnopened) => view.init(packets()[0]!),
  'view/redPacket_details': (view: RedPacketDetails) => view.init(packets()[3]!, 131),
  'view/chat/cards/red_packet': card(ChatMsgType.RED_PACKET, () => ({
    redPacketData: { id: 1, cfgId: 8, playerId: 500, invalidDt: getSecond() - 1, status: 2 },
  })),
} satisfies Samples;
