/*
 * Fills the views of the chat with made-up players and talk, so that they can be looked at without
 * a real conversation. The players feed the messages, and the messages feed both the chat view and
 * the row of a single talk. For the chat view, calls of the shared gameApi and playerData are
 * replaced by fixed answers before it is shown.
 */
import { answering } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { Node } from '#engine/node';
import { ChatFriendItem } from '#features/chat/screen/chat-friend-item';
import type { ChatView } from '#features/chat/screen/chat-view';
import { TalkItem } from '#features/chat/screen/talk-item';
import type { ChatRecord } from '#messages/records/chat';
import type { PlayerShow } from '#messages/records/player-show';
import { gameApi } from '#startup/game-api';
import { cardText } from '#state/chat-cards';
import { playerData } from '#state/player-data';
import { ChannelType, ChatMsgType } from '#state/public-def/chat';
import { SkinType } from '#state/public-def/looks';
import { getSecond } from '#state/utils';

/**
 * The index spreads the looks: sexes alternate between 1 and 2, and chat skins run 9002 to 9005,
 * then 9001 and again 9002.
 */
const players = ['青柠', '月影', '追风少年', '星野旅人', '小山', '云朵'].map(
  (name, i): PlayerShow => ({
    id: 500 + i,
    name,
    level: 57,
    head: '1',
    role_type: [17, 21, 27, 2, 9, 12][i],
    sex: 1 + (i % 2),
    skins: { [SkinType.chat]: 9001 + ((i + 1) % 5) },
    serverId: 24,
    fightScore: String(1_284_000 + i),
  }),
);

/**
 * `age` is in seconds before now, so a greater one means an earlier message.
 */
const say = (speaker: PlayerShow, content: string, age = 0): ChatRecord => ({
  type: ChannelType.WORLD,
  content,
  showInfo: speaker,
  fromId: speaker.id,
  dtMill: getSecond() - age,
});

/**
 * Made at each call, which keeps the ages relative to the moment of showing. The list runs from
 * oldest to newest, and the talk item below picks index 5, so inserting a message before that
 * changes its sample.
 */
function records(): ChatRecord[] {
  const [lime, moon, wind, star, hill, cloud] = players as [PlayerShow, ...PlayerShow[]] & PlayerShow[];
  const own = { ...playerData.getPlayerShow(), skins: { [SkinType.chat]: 9003 } };
  return [
    say(lime, '今晚八点公会战，大家记得上线！', 4000),
    say(moon!, '收到！我把新法杖带上～', 3990),
    say(wind!, cardText(ChatMsgType.BATTLE, { data: { battleType: 1, dtMill: 1, targetId: 1 } }), 3980),
    say(star!, cardText(ChatMsgType.RED_PACKET, { redPacketData: { ...star, ...packet() } }), 3975),
    say(own, '哇，最后一枪翻盘，太帅了！', 3970),
    say(star!, '@1007@', 900),
    say(hill!, '老王别灰心，明天我陪你练！不管多晚，只要你在线，叫我一声就来，一直打到过关为止。', 800),
    say(cloud!, cardText(ChatMsgType.COPY_INVITE, { data: { lv: 12, num: 2, maxNum: 3 } }), 700),
    say(own, '@2004@', 600),
    { ...say(moon!, '', 500), voice: '10' },
    { ...say(own, '', 400), voice: '3' },
  ];
}

/**
 * Expires an hour from now. It is spread after the sender's fields, so its id of 1 replaces the
 * player's; playerId 503 is that same sender, 500 + 3.
 */
const packet = () => ({ id: 1, cfgId: 4, playerId: 503, invalidDt: getSecond() + 3600, total: 8 });

export default {
  'view/chatView': (view: ChatView) => {
    const [left, right] = players;
    // Put in place before show and initView, so that what the view asks for is answered from here.
    gameApi.chatApi.getChatRecord = answering({ records: records() });
    gameApi.chatApi.detailFightRead = answering({
      record: { leftFights: [left!], rightFights: [right!], winSide: 0 },
    });
    const { chatData } = playerData;
    // Replaces the calculation of the open channels, so the list does not depend on the player's
    // state.
    chatData.getOpenChannel = () => {
      chatData.openChannelList = [1, 2, 3, 4, 5, 6, 7];
    };
    view.show();
    view.initView(ChannelType.WORLD);
    // As where there is a microphone.
    view.speakKeyImg.active = true;
  },
  'view/chatSet': () => {},
  'view/chat/talk_item': (node: Node) =>
    node.getComponent(TalkItem)!.init({ targetInfo: players[2], lastChat: records()[5] }, () => {}),
  'view/chat/friend_item': (node: Node) =>
    node
      .getComponent(ChatFriendItem)!
      .init({ showInfo: players[2], offlineDt: getSecond() - 7200 }, () => {}),
} satisfies Samples;
