/*
 * Fills one row for a private conversation and hands a click back to whoever supplied the row.
 * `init` takes both the entry and the callback, and until it has run a click does nothing.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { PrivateChatEntry } from '#messages/records/chat';
import { plainText } from '#state/chat-cards';
import { playerData } from '#state/player-data';
import { getOfflineTime, showRedPoint } from '#state/utils';
import { CommonHead } from '#ui/common/players/common-head';
import { chatLineOf, shortened } from '#ui/home/info/chat-line';

/** A conversation with its last line. */
export class TalkItem extends Component {
  nameLab = ref(Label);
  lastLab = ref(Label);
  timeLab = ref(Label);
  commonHead = ref(CommonHead);
  bubble = ref(Node);
  data: PrivateChatEntry = {};
  #open: () => void = () => {};

  init(talk: PrivateChatEntry, open: () => void): void {
    // The defaults stand in for undefined fields only: an entry without `targetInfo` gives id 0
    // and an empty name, whereas a null there would throw.
    const { targetInfo: { id = 0, name = '', head, skins, role_type } = {}, lastChat = {} } = talk;
    this.data = talk;
    this.#open = open;
    this.nameLab.text = plainText(name);
    const line = chatLineOf(lastChat);
    // No line at all also lands in the first branch and gives an empty text.
    this.lastLab.text = line?.face === undefined ? shortened(line?.body ?? '') : '[表情]';
    this.timeLab.text = getOfflineTime(lastChat.dtMill) ?? '';
    this.commonHead.init(id, head, playerData.getHeadF(skins), role_type);
  }

  setRedPoint(isShown: boolean): void {
    showRedPoint(this.bubble, isShown);
  }

  onClickChat(): void {
    this.#open();
  }
}
