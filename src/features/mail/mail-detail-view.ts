/*
 * Shows one letter and lets its rewards be taken. Filling the view with an unread mail also tells
 * the server that it was read, and the answer goes out as a ChangeMailState event, so the mailbox
 * and this view learn of it in the same way. Collecting ends in that event too, after which only
 * the button and the marks on the cells are drawn again.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { ItemChange } from '#messages/records/item-change';
import type { Mail } from '#messages/records/mail';
import { CCWarn } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { getOfflineTime } from '#state/utils';
import { mailText } from '#ui/home/info/chat-line';
import { ViewObject } from '#ui/views/view-object';
import { PropItem } from '#ui/widgets/prop-item';
import { collectRewards } from './collect';
import { hasRewards, isUnread, MailStatus, readStatus, sortKey } from './status';

/** An opened letter. */
export class MailDetailView extends ViewObject {
  txt_title = ref(Label);
  txt_time = ref(Label);
  txt_content = ref(Label);
  rewards = ref(Node);
  cells = ref(Node);
  btn_receive = ref(Node);
  #mailId = 0;

  override getViewName(): string {
    return 'MailDetailView';
  }

  override onLoad(): void {
    overallEventTarget.on('ChangeMailState', this.#changeState, this);
    // Whether the rewards are still there stands in the mailbox.
  }

  init(mail: Mail): void {
    const { id = 0, title = '', cfg_id, strlist, dt, status } = mail;
    const rewards = contentsOf(mail);
    // Set before anything is sent or heard: #tellRead sends this id, and #changeState ignores
    // events without it.
    this.#mailId = id;
    this.txt_title.text = title;
    this.txt_time.text = getOfflineTime(dt, 30) ?? '';
    this.txt_content.text = mailText({ msgId: cfg_id, strlist });
    this.rewards.active = rewards.length > 0;
    PropItem.showItems(
      this.cells,
      rewards.map(({ itemId = 0, amount = 0 }) => ({ itemId, amount })),
    );
    // Has to follow showItems, because it goes through the cells filled there to set their marks.
    this.#showStatus(status);
    // Reading leaves the rewards alone: 5 becomes 6 and 1 becomes 2, so the button stays as it was
    // just drawn.
    if (isUnread(status)) this.#tellRead(readStatus(status));
  }

  /** Its rewards may have been collected. */
  override refresh(): void {
    this.close();
  }

  #tellRead(status: MailStatus): void {
    // Held apart from the field, so that a late answer still names the letter that was read, even
    // if init has been given another one since.
    const id = this.#mailId;
    gameApi.mailApi.readMail(id, ({ code, data, msg }) => {
      if (code === MsgCode.OK) overallEventTarget.emit('ChangeMailState', [id], status, sortKey(status));
      else CCWarn('读取邮件失败:', msg ?? data);
    });
  }

  #showStatus(status: number | undefined): void {
    this.btn_receive.active = hasRewards(status);
    for (const cell of this.cells.getComponentsInChildren(PropItem))
      cell.setGetIcon(status === MailStatus.readHasGet);
  }

  #changeState(ids: readonly number[], status: number): void {
    if (ids.includes(this.#mailId)) this.#showStatus(status);
  }

  onClickGetReward(): Promise<void> {
    return collectRewards([this.#mailId]);
  }
}

/** What is in a mail. If it has no list, that is the item which the mailbox shows for it. */
function contentsOf({ rewards, showItemId = 0, showItemAmount = 0 }: Mail): readonly ItemChange[] {
  // Only a missing list falls back to the shown item. An empty list counts as a list, so such a
  // mail has no rewards here even if showItemId is set.
  return rewards ?? (showItemId > 0 ? [{ itemId: showItemId, amount: showItemAmount }] : []);
}
