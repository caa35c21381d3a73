/*
 * Shows a friend with at most one of two coin marks, worked out from the id lists in the friend
 * data that the page loads before it draws.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import type { FriendEntry } from '#messages/records/friend';
import { playerData } from '#state/player-data';
import type { FriendList } from '../friend-list';
import { FriendRow } from './friend-row';

/** A friend; whether his coins wait, and whether he has had the player's. */
export class FriendItem extends FriendRow {
  coinsWait = ref(Node);
  coinsSent = ref(Node);
  view: FriendList | null = null;

  init(entry: FriendEntry, view: FriendList): void {
    this.view = view;
    this.show(entry);
    const { getCoins, sendCoins } = playerData.friendData.data ?? {};
    // Waiting coins win when the friend is in both lists. Without loaded data both marks are off.
    this.coinsWait.active = !!getCoins?.includes(this.playerId);
    this.coinsSent.active = !this.coinsWait.active && !!sendCoins?.includes(this.playerId);
  }
}
