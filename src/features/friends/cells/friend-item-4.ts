/*
 * Shows a blocked player and lifts the block at a tap. The row stays until the page has loaded the
 * list again, which it is asked to do only after success.
 */
import type { FriendEntry } from '#messages/records/friend';
import { gameApi, MsgCode } from '#startup/game-api';
import type { FriendBlack } from '../friend-black';
import { FriendRow } from './friend-row';

/** Somebody on the black list. */
export class FriendItem4 extends FriendRow {
  view: FriendBlack | null = null;

  init(entry: FriendEntry, view: FriendBlack): void {
    this.view = view;
    this.show(entry);
  }

  async onclickButton(): Promise<void> {
    const { code } = await gameApi.friendApi.delBlack(this.playerId);
    if (code === MsgCode.OK) this.view?.init();
  }
}
