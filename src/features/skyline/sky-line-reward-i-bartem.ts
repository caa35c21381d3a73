/*
 * Draws one reward for a number of rolls: its claim state, its part of the progress bar, and the
 * click that claims it. The partial fill comes from the shared bar object, so the page must
 * measure that before it calls setData or sends the update event.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { PropItem } from '#ui/widgets/prop-item';
import { type ProgressRow, SkylineOption } from './rows';

/** Between which rewards the player is: the next one, and the last one that he has reached. */
export const bar = { conditNum: 0, lastCondit: 0 };

/** A reward for many rolls. */
export class SkyLineRewardIBartem extends Component {
  item = ref(PropItem);
  label = ref(Label);
  pro = ref(ProgressBar);
  got = ref(Node);
  sp_eff = ref(Node);
  #row: ProgressRow | null = null;
  #canClaim = false;

  override onLoad(): void {
    overallEventTarget.on('SkylineUpateDot', this.updateData, this);
  }

  setData(row: ProgressRow): void {
    const { allForwardTime: count, numReward } = playerData.minigameSkylineData;
    const isClaimed = (numReward[row.id] ?? 0) > 0;
    const isReached = row.condit <= count;
    this.#row = row;
    this.#canClaim = isReached && !isClaimed;
    this.label.text = `${row.condit}次`;
    const [itemId = 0, amount = 0] = row.reward[0] ?? [];
    this.item.setData({ itemId, amount });
    this.got.active = isClaimed;
    this.sp_eff.active = this.#canClaim;
    // With rewards at 10 and 30 rolls and a count of 15, the first bar is full, the second shows
    // (15 - 10) / (30 - 10) = 0.25, and later ones stay empty.
    if (isReached) this.pro.progress = 1;
    else if (bar.conditNum === row.condit)
      this.pro.progress = (count - bar.lastCondit) / (row.condit - bar.lastCondit);
    else this.pro.progress = 0;
    this.item.showRed(this.#canClaim);
    this.item.clickHandler = () => this.clickItem();
  }

  /**
   * Runs on the event and after a claim, when the item may be gone or not yet filled; both cases
   * are skipped.
   */
  updateData = (): void => {
    if (this.valid && this.#row) this.setData(this.#row);
  };

  async clickItem(): Promise<void> {
    if (!this.#canClaim || !this.#row) return;
    await playerData.minigameSkylineData.claim(SkylineOption.claimProgress, this.#row.id);
    // Reads the claimed counts again, so the mark and the red dot follow what is stored.
    this.updateData();
  }
}
