/*
 * Shows an applicant and answers him. Accepting uses the same request as applying to a stranger.
 * The row never removes itself: after a success the page loads the applications again.
 */
import type { FriendEntry } from '#messages/records/friend';
import { gameApi, MsgCode } from '#startup/game-api';
import { viewManage } from '#ui/views/view-manage';
import type { FriendGet } from '../friend-get';
import { fullTips } from '../full-tips';
import { FriendRow } from './friend-row';

const ACCEPT = '1';

/** Somebody who has applied to the player. */
export class FriendItem3 extends FriendRow {
  view: FriendGet | null = null;

  init(entry: FriendEntry, view: FriendGet): void {
    this.view = view;
    this.show(entry);
  }

  onclickButton(_event: unknown, button: string): Promise<void> {
    // The row may serve somebody else before the answer comes.
    return button === ACCEPT ? this.#accept(this.idList) : this.#reject(this.idList);
  }

  async #accept(idList: string): Promise<void> {
    const { code, data } = await gameApi.friendApi.addFriend(idList);
    if (code === MsgCode.OK) {
      this.view?.init();
      return;
    }
    const tip = fullTips[data?.errorCode ?? 0];
    if (!tip) return;
    viewManage.showTips(tip);
    // When either side has no room, the tip tells why and the application is then turned down. A
    // failure without a text in fullTips has returned above and leaves the application waiting.
    await this.#reject(idList);
  }

  async #reject(idList: string): Promise<void> {
    const { code } = await gameApi.friendApi.rejectAdd(idList);
    if (code === MsgCode.OK) this.view?.init();
  }
}
