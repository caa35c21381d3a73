/*
 * Shows whether a round was won, its score and its rewards, then tells the rest of the game when
 * the player has closed it. `setData` fills the card; once it is seen, a short wait has to pass
 * before a tap closes it.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { ItemChange } from '#messages/records/item-change';
import { audioManage } from '#state/audio-manage';
import { overallEventTarget } from '#state/overall-event-target';
import { showRows } from '#ui/kit/row-list';
import { FullScreenView } from '#ui/views/full-screen-view';
import { PropItem } from '#ui/widgets/prop-item';

/** Seconds in which a finger that still plays doesn't close it. */
const STAYS = 1;

/** How a round of a small game has ended. The rewards are the player's already. */
export class CardOverView extends FullScreenView {
  node_content = ref(Node);
  item = ref(Prefab);
  node_win = ref(Node);
  node_lose = ref(Node);
  rewardBox = ref(Node);
  scoreTxt = ref(Label);
  #hasSettled = false;

  setData(rewards: readonly (ItemChange | null | undefined)[], isWin: boolean, score = ''): void {
    // Games may hand over gaps where a reward is missing; they get no cell, and with nothing left
    // the whole box is hidden.
    const won = rewards.filter(reward => !!reward);
    this.node_win.active = isWin;
    this.node_lose.active = !isWin;
    // An empty score means that the game has none, while '0' is shown.
    this.scoreTxt.node.active = score !== '';
    this.scoreTxt.text = score;
    this.rewardBox.active = won.length > 0;
    showRows(this.node_content, this.item, won, PropItem, (cell, { itemId = 0, amount = 0 }) =>
      cell.setData({ itemId, amount }),
    );
    if (isWin) void audioManage.playOneShot('sound/sound_3');
  }

  override start(): void {
    // The wait counts from when the card is seen, not from when it is made, so a slow opening
    // doesn't use it up.
    this.whenSeen(() => this.scheduleOnce(this.#settle, STAYS));
  }

  #settle = (): void => {
    this.#hasSettled = true;
  };

  onclickClose(): void {
    // Early taps are dropped, not kept for later. Code that calls `close` itself isn't held up.
    if (this.#hasSettled) this.close();
  }

  override close(): void {
    // A second call while the card goes away would send both events again, and listeners would
    // take one round for two.
    if (this.node.ending) return;
    super.close();
    overallEventTarget.emit('MinigameCloseResultView');
    overallEventTarget.emit('MinigameBirdGameEnd');
  }
}
