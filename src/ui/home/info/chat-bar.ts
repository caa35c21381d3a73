/*
 * Keeps one line of chat on the home screen and opens the chat on a click. A message from
 * `ChatUpdate`, or the stored one at the start, goes through `readableLineOf`, which decides
 * whether the player may see it, and then `writeLine` draws it.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Button } from '#engine/ui/button';
import { RichText } from '#engine/ui/rich-text';
import { escapeRichText } from '#engine/ui/rich-text-parse';
import { Sprite } from '#engine/ui/sprite';
import type { ChatRecord } from '#messages/records/chat';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import { colors } from '../../theme';
import { type ChatLine, readableLineOf, shortened } from './chat-line';

declare module '#state/event-payloads' {
  interface EventPayloads {
    ChatUpdate: [message: ChatRecord];
  }
}

/** The last message, and the way into the chat. */
export class ChatEnterItem extends Component {
  chatLab = ref(RichText);
  faceIcon = ref(Sprite);
  /** Higher than the line, so that a finger finds it. */
  chatRow = ref(Button);

  /**
   * The arrow passes on the message alone, so `isFirst` stays false for events.
   */
  override onLoad(): void {
    overallEventTarget.on('ChatUpdate', message => this.onChatUpdate(message), this);
  }

  override start(): void {
    if (!playerData.isRestarting) this.onChatUpdate(playerData.chatInfoFirst, true);
  }

  /**
   * A message that gives no line leaves the previous one standing; only at the start does the
   * placeholder fill the gap.
   */
  onChatUpdate(message: ChatRecord | null, isFirst = false): void {
    const line = message && readableLineOf(message);
    if (line) writeLine(line, this.chatLab, this.faceIcon);
    else if (isFirst) {
      this.faceIcon.node.active = false;
      this.chatLab.text = '暂无消息';
    }
  }

  onclickChat(): void {
    sysData.sysFuncOpen.goHome(Functions.CHAT);
  }
}

/** The face stands behind the text. */
export function writeLine({ prefix, body, face }: ChatLine, label: RichText, icon: Sprite): void {
  // Shortening comes first: cutting escaped text could split an escape, and escapes would use up
  // the room. The colour tag is added last, or it would be escaped too.
  const text = escapeRichText(shortened(prefix + body));
  // Colours just the leading brackets: in "【A】B：hi" that is "【A】". The replacement is a function,
  // so a "$" in the channel's name stays as it is.
  label.text = text.replace(/^【[^】]*】/, channel => `<color=${colors.link}>${channel}</color>`);
  // Compared with undefined because 0 would be a number of a face too.
  icon.node.active = face !== undefined;
  const picture = face !== undefined && sysData.sysChat.getFaceUrl(face);
  if (picture) void setSprite(icon, DRD.icon.faceIcon + picture);
}
