/*
 * Runs the chat line of the home screen with the dot for private messages and the swinging red
 * packet. Messages come in through `onChatUpdate`, which feeds the base class and then sets off
 * what the message calls for, such as a marquee or a guild notice. Red point notices only prompt a
 * new look at the chat and red packet data.
 */
import { tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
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
import { getSecond } from '#state/utils';
import { viewManage } from '../../views/view-manage';
import { showEntryDot } from '../side/entry-dot';
import { ChatEnterItem } from './chat-bar';
import { readableLineOf } from './chat-line';

/** Seconds after which a server's notice is old news. */
const FRESH = 60;

/** How often the red packet swings. */
const SWINGS = 5;

/** That of the home screen. It also does what a message calls for, once for the whole game: it hears under all views. */
export class HomeChat extends ChatEnterItem {
  chat_icon_node = ref(Node);
  /** Red packets wait in the chat. */
  chat_icon_red = ref(Node);
  playRedTime = SWINGS;

  override onLoad(): void {
    super.onLoad();
    const on = overallEventTarget.onFor(this);
    on('UpdateRedPoint', this.#heard);
    // The mark also depends on the chat function being open, so it is checked again after a main
    // task.
    on('MainTaskFinish', this.initRedPackState);
  }

  override start(): void {
    // During a restart nothing begins here, not even the start of the base class.
    if (playerData.isRestarting) return;
    super.start();
    this.initRedPackState();
    const { chatData } = playerData;
    chatData.getOpenChannel();
    // The dot is read from the chat data, so it waits for this request. The screen may be gone by
    // then, which is why `#showPrivate` checks `valid`.
    void chatData.requstPriveChatData().then(this.#showPrivate);
  }

  /** The player chooses the channels that show here. What the server told before he came is no news. */
  override onChatUpdate(message: ChatRecord | null, isFirst = false): void {
    const { type = 0 } = message ?? {};
    const isNews = type === ChatType.ChatTypeSystem || type === ChatType.ChatTypeSystemExt;
    if (isFirst && isNews) return;
    const isShown = playerData.chatData.isShownAtHome(type);
    // A message of a channel that is not shown here still causes the call, but with null in its
    // place.
    super.onChatUpdate(isShown ? message : null, isFirst);
    const line = message && readableLineOf(message);
    if (!line) return;
    // Its boss can be fought.
    if (line.kind === ChatMsgType.FAMILY_BOSS) tellRed(RedPointType.guild);
    // The boss notice above goes out even for a channel hidden here; the marquee and the dot do
    // not.
    if (!isShown) return;
    const { roll, dtMill = 0, fromId } = message;
    // Both sides count in seconds, whatever the field's name suggests. A notice from second 1000
    // still runs at 1059 but not at 1060; one without a time counts as 0 and so as old.
    if (isNews && roll && dtMill + FRESH > getSecond()) overallEventTarget.emit('ShowMarquee', line.body);
    const isOwn = fromId === playerData.getPlayerId();
    if (type === ChatType.ChatTypePrivate && !isOwn) showEntryDot(this.chat_icon_node, true);
  }

  openRedPacketView(): void {
    viewManage.open(DRD.viewObject.redPacketView);
  }

  #heard = ({ type }: RedPointNotice): void => {
    if (type === RedPointType.privateChat) this.scheduleOnce(this.#showPrivate);
    else if (type === RedPointType.redpacket) this.scheduleOnce(this.initRedPackState);
  };

  #showPrivate = (): void => {
    if (this.valid) showEntryDot(this.chat_icon_node, playerData.chatData.checkPriveChatRedPoint());
  };

  initRedPackState = (): void => {
    const isWaiting =
      sysData.sysFuncOpen.IsOpenFunction(Functions.CHAT) &&
      playerData.redData.getRedDataByType(RedPointType.redpacket) > 0;
    // A mark that is already up does not start a second round, which would draw on the same count
    // of swings.
    const isNew = isWaiting && !this.chat_icon_red.active;
    this.chat_icon_red.active = isWaiting;
    if (isNew) this.playRedPacket();
  };

  playRedPacket = (): void => {
    const packet = this.chat_icon_red;
    if (this.playRedTime > 0) {
      this.playRedTime--;
      // The tween calls this method again when it ends, which makes the next swing or, at 0, the
      // clean-up below.
      tween(packet).to(0.075, { angle: 10 }).to(0.075, { angle: -10 }).call(this.playRedPacket).start();
      return;
    }
    packet.angle = 0;
    // Without this reset the next packets would show without swinging.
    this.playRedTime = SWINGS;
    if (sysData.sysFuncOpen.IsOpenFunction(Functions.CHAT)) tellRed(RedPointType.redpacket);
  };
}
