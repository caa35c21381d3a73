/*
 * Draws one row of the mailbox from a mail and passes a click on to the callback it was given.
 * Each init sets picture, texts, reward and opacity for the new mail, so a row can serve one mail
 * after another.
 */
import { SpriteFrame } from '#engine/asset';
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import type { Mail } from '#messages/records/mail';
import { getOfflineTime } from '#state/utils';
import { PropItem } from '#ui/widgets/prop-item';
import { isDone, isUnread, MailStatus } from './status';

/** A mail in the box, with the reward that stands for all in it. */
export class MailItem extends Component {
  letter = ref(Sprite);
  closed = ref(SpriteFrame);
  opened = ref(SpriteFrame);
  txt_title = ref(Label);
  txt_time = ref(Label);
  reward = ref(PropItem);
  #open: () => void = () => {};

  init({ title = '', dt, status, showItemId = 0, showItemAmount = 0 }: Mail, open: () => void): void {
    this.#open = open;
    this.letter.frame = isUnread(status) ? this.closed : this.opened;
    this.txt_title.text = title;
    this.txt_time.text = getOfflineTime(dt, 30) ?? '';
    this.reward.node.active = showItemId > 0;
    // Without an item the slot is hidden and is not given item 0.
    if (showItemId > 0) this.reward.setData({ itemId: showItemId, amount: showItemAmount });
    this.reward.setGetIcon(status === MailStatus.readHasGet);
    // Mails with nothing left, of status 2 or 10, are drawn at 170 of 255, about two thirds.
    this.node.opacity = isDone(status) ? 170 : 255;
  }

  onClick(): void {
    this.#open();
  }
}
