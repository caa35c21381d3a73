import { Component } from '#engine/component';
import { tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { optional, ref } from '#engine/refs';
import { Button } from '#engine/ui/button';
import { RichText } from '#engine/ui/rich-text';
import { escapeRichText } from '#engine/ui/rich-text-parse';
import { Sprite } from '#engine/ui/sprite';
import type { ChatRecord } from '#messages/records/chat';
import { tellRed } from '#state/dots';
import { DRD } from '#state/drd';
import type { RedPointNotice } from '#state/event-payloads';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ChatMsgType, ChatType } from '#state/public-def/chat';
import { Functions } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { getSecond, setSprite } from '#state/utils';
import { colors } from '../../theme';
import { viewManage } from '../../views/view-manage';
import { showEntryDot } from '../side/entry-dot';
import { chatLineOf, isReadable, shortened } from './chat-line';

declare module '#state/event-payloads' {
  interface EventPayloads {
    ChatUpdate: [message: ChatRecord];
  }
}

/** Seconds after which a server's notice is old news. */
const FRESH = 60;

/** How often the red packet swings. */
const SWINGS = 5;

/** The last message, and the way into the chat. */
export class ChatEnterItem extends Component {
  chatLab = ref(RichText);
  faceIcon = ref(Sprite);
  /** Higher than the line, so that a finger finds it. */
  chatRow = ref(Button);
  chat_icon_node = ref(Node);
  /** Red packets wait in the chat. */
  chat_icon_red = optional(Node);
  playRedTime = SWINGS;

  override onLoad(): void {
    const on = overallEventTarget.onFor(this);
    on('ChatUpdate', message => this.onChatUpdate(message));
    on('UpdateRedPoint', this.#heard);
    on('MainTaskFinish', this.initRedPackState);
  }

  override start(): void {
    if (playerData.isRestarting) return;
    this.onChatUpdate(playerData.chatInfoFirst, true);
    this.initRedPackState();
    const { chatData } = playerData;
    chatData.getOpenChannel();
    void chatData.requstPriveChatData().then(this.#showPrivate);
  }

  onChatUpdate(message: ChatRecord | null, isFirst = false): void {
    if (!message || !playerData.chatData.isForPlayer(message)) {
      if (!isFirst) return;
      this.faceIcon.node.active = false;
      this.chatLab.text = '暂无消息';
      return;
    }
    const line = isReadable(message) ? chatLineOf(message) : null;
    if (!line) return;
    const { prefix, body, face, kind } = line;
    // Its boss can be fought.
    if (kind === ChatMsgType.FAMILY_BOSS) tellRed(RedPointType.guild);
    const { type, roll, dtMill = 0 } = message;
    this.faceIcon.node.active = face !== undefined;
    if (face !== undefined) this.#showFace(face);
    if (type === ChatType.ChatTypeSystem || type === ChatType.ChatTypeSystemExt) {
      if (isFirst) return;
      if (roll && dtMill + FRESH > getSecond()) overallEventTarget.emit('ShowMarquee', body);
    }
    const text = escapeRichText(shortened(prefix + body));
    this.chatLab.text = text.replace(/^【[^】]*】/, channel => `<color=${colors.link}>${channel}</color>`);
    const isOwn = message.fromId === playerData.getPlayerId();
    if (type === ChatType.ChatTypePrivate && !isOwn) showEntryDot(this.chat_icon_node, true);
  }

  onclickChat(): void {
    sysData.sysFuncOpen.goHome(Functions.CHAT);
  }

  openRedPacketView(): void {
    viewManage.open(DRD.viewObject.redPacketView);
  }

  #showFace(face: number): void {
    const picture = sysData.sysChat.getFaceUrl(face);
    if (picture) void setSprite(this.faceIcon, DRD.icon.faceIcon + picture);
  }

  // Private messages and red packets

  #heard = ({ type }: RedPointNotice): void => {
    if (type === RedPointType.privateChat) this.scheduleOnce(this.#showPrivate);
    else if (type === RedPointType.redpacket) this.scheduleOnce(this.initRedPackState);
  };

  #showPrivate = (): void => {
    if (this.valid) showEntryDot(this.chat_icon_node, playerData.chatData.checkPriveChatRedPoint());
  };

  initRedPackState = (): void => {
    if (!this.chat_icon_red) return;
    const isWaiting =
      sysData.sysFuncOpen.IsOpenFunction(Functions.CHAT) &&
      playerData.redData.getRedDataByType(RedPointType.redpacket) > 0;
    const isNew = isWaiting && !this.chat_icon_red.active;
    this.chat_icon_red.active = isWaiting;
    if (isNew) this.playRedPacket();
  };

  playRedPacket = (): void => {
    const packet = this.chat_icon_red;
    if (!packet) return;
    if (this.playRedTime > 0) {
      this.playRedTime--;
      tween(packet).to(0.075, { angle: 10 }).to(0.075, { angle: -10 }).call(this.playRedPacket).start();
      return;
    }
    packet.angle = 0;
    this.playRedTime = SWINGS;
    if (sysData.sysFuncOpen.IsOpenFunction(Functions.CHAT)) tellRed(RedPointType.redpacket);
  };
}
