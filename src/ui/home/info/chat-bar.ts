import { ref } from '#engine/refs';
import { Button } from '#engine/ui/button';
import { RichText } from '#engine/ui/rich-text';
import { escapeRichText } from '#engine/ui/rich-text-parse';
import { Sprite } from '#engine/ui/sprite';
import type { ChatRecord } from '#messages/records/chat';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ChatMsgType, ChatType } from '#state/public-def/chat';
import { FunctionOpenId } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { getSecond, setSprite } from '#state/utils';
import { colors } from '../../theme';
import { tables } from '../neighbours';
import { chatLineOf, isReadable, passesFilter, shortened } from './chat-line';
import { EntranceDots } from './entrance-dots';

declare module '#state/event-payloads' {
  interface EventPayloads {
    ChatUpdate: [message: ChatRecord];
  }
}

/** Seconds after which a server's notice is old news. */
const FRESH = 60;

const hasChat = () => sysData.sysFuncOpen.hasScreen(FunctionOpenId.openid_50001);

/** The last message, and the way into the chat. */
export abstract class ChatBar extends EntranceDots {
  chatLab = ref(RichText);
  faceIcon = ref(Sprite);
  chatRow = ref(Button);

  protected initChat(): void {
    this.chatRow.interactable = hasChat();
    this.onChatUpdate(playerData.chatInfoFirst as ChatRecord | null, true);
  }

  onChatUpdate(message: ChatRecord | null, isFirst = false): void {
    if (!message || !passesFilter(message)) {
      if (!isFirst) return;
      this.faceIcon.node.active = false;
      this.chatLab.text = '暂无消息';
      this.chatRow.node.active = hasChat();
      return;
    }
    const line = isReadable(message) ? chatLineOf(message) : null;
    if (!line) return;
    const { prefix, body, face, kind } = line;
    // Its boss can be fought.
    if (kind === ChatMsgType.FAMILY_BOSS) void this.setGuildRed();
    const { type, roll, dtMill = 0 } = message;
    this.chatRow.node.active = true;
    this.faceIcon.node.active = face !== undefined;
    if (face !== undefined) this.#showFace(face);
    if (type === ChatType.ChatTypeSystem || type === ChatType.ChatTypeSystemExt) {
      if (isFirst) return;
      if (roll && dtMill + FRESH > getSecond()) overallEventTarget.emit('ShowMarquee', body);
    }
    const text = escapeRichText(shortened(prefix + body));
    this.chatLab.text = text.replace(/^【[^】]*】/, channel => `<color=${colors.link}>${channel}</color>`);
    if (type === ChatType.ChatTypePrivate) this.setChatEnterRedPoint(true);
  }

  onclickChat(): void {
    sysData.sysFuncOpen.goHome(FunctionOpenId.openid_50001);
  }

  #showFace(face: number): void {
    const picture = tables().sysChat?.getFaceUrl(face);
    if (picture) void setSprite(this.faceIcon, DRD.icon.faceIcon + picture);
  }
}
