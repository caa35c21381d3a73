/*
 * Shows one item that an attempt consumes and colours the owned amount by whether it suffices. A
 * caller first uses show, which stores item and amount, and can then ask isCovered.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { changeNumToK } from '#state/utils';
import { PropItem } from '#ui/widgets/prop-item';

const ENOUGH = '#669837';
const TOO_LITTLE = '#f74343';

/** What an attempt takes, and how much the player has of it. */
export class CostItem extends Component {
  cell = ref(PropItem);
  itemName = ref(Label);
  count = ref(RichText);
  itemId = 0;
  amount = 1;

  /**
   * Reads the bag afresh at each call; owning exactly the amount, 3 of 3, is enough.
   */
  get isCovered(): boolean {
    return playerData.bag.getAmount(this.itemId) >= this.amount;
  }

  show(itemId: number, amount = 1): void {
    // Both fields come first, because isCovered reads them for the colour.
    this.itemId = itemId;
    this.amount = amount;
    this.cell.setData({ itemId, amount });
    this.itemName.text = sysData.sysItem.getItemCfg(itemId)?.name ?? '';
    const owned = changeNumToK(playerData.bag.getAmount(itemId), 0);
    this.count.text = `<color=${this.isCovered ? ENOUGH : TOO_LITTLE}>${owned}</color>/${amount}`;
  }
}
