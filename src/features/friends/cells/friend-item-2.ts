/*
 * Draws a player who can be applied to and handles taps on the row's two buttons. What it shows
 * hangs on `relate` in the entry, an object it shares with the page: either of them may change
 * that field, and showRelation then redraws the row. An accepted request makes the page load its
 * players again instead.
 */
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { FriendEntry } from '#messages/records/friend';
import { ErrorCodes } from '#startup/error-utils';
import { gameApi, MsgCode } from '#startup/game-api';
import { setNodeGray } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import type { FriendAdd } from '../friend-add';
import { fullTips } from '../full-tips';
import { Relation } from '../relation';
import { FriendRow } from './friend-row';

const ADD = '1';

/** Somebody to apply to. */
export class FriendItem2 extends FriendRow {
  /** The second one shows while he has not answered. */
  btn_Node = refs(Node);
  /** On the first one. */
  addText = ref(Label);
  view: FriendAdd | null = null;

  init(entry: FriendEntry, view: FriendAdd): void {
    this.view = view;
    this.show(entry);
    this.showRelation();
  }

  showRelation(): void {
    const { relate } = this.data;
    // The comparison gives 1 for applied and 0 for any other relation, so a stranger, a friend and
    // a blocked player all get button 0.
    for (const [i, button] of this.btn_Node.entries())
      button.active = i === Number(relate === Relation.applied);
    const isFriend = relate === Relation.friend;
    this.addText.text = isFriend ? '已添加' : '添加';
    setNodeGray(this.btn_Node[0]!, isFriend);
  }

  async onclickButton(_event: unknown, button: string): Promise<void> {
    if (button === ADD) await this.#add();
    else viewManage.showTips('等待对方同意中');
  }

  async #add(): Promise<void> {
    // Taken before the request, so that a late answer changes the entry that was tapped, even if
    // the row holds another by then.
    const { data: entry, playerId } = this;
    if (entry.relate === Relation.blocked) return;
    if (entry.relate === Relation.friend) {
      viewManage.showTips('对方已经是您的好友');
      return;
    }
    const { code, data } = await gameApi.friendApi.addFriend(this.idList);
    if (code === MsgCode.OK) {
      this.view?.updateFriendList(playerId);
      return;
    }
    const errorCode = data?.errorCode;
    if (errorCode === ErrorCodes.friend_applied) entry.relate = Relation.applied;
    this.showRelation();
    const tip = fullTips[errorCode ?? 0];
    if (tip) viewManage.showTips(tip);
  }
}
