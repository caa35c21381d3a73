import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { playerData } from '#state/player-data';
import type { ItemPair } from '#state/public-def/items';
import { changeNumToK } from '#state/utils';
import { setItemIcon } from '../widgets/item-icon';

const ENOUGH = '#ffffff';
const TOO_LITTLE = '#ffb3a6';

/** Of an amount on dark ground that is or isn't enough. */
export const amountColour = (isEnough: boolean): string => (isEnough ? ENOUGH : TOO_LITTLE);

/** A button with what it costs. */
export class Price extends Component {
  label = ref(Label);
  icon = ref(Sprite);
  num = ref(Label);

  /** The price is red while the player has too little. What he has stands before it, unless it can be seen elsewhere. */
  show(itemId: number, amount: number, showsOwned = true): void {
    const owned = playerData.bag.getAmount(itemId);
    setItemIcon(this.icon, itemId);
    const price = changeNumToK(amount, 1);
    this.num.text = showsOwned ? `${changeNumToK(owned, 1)}/${price}` : price;
    this.#setFree(false);
    this.num.color = amountColour(owned >= amount);
  }

  /** Only the server knows some prices, and then the button shows none. */
  showKnown(price: ItemPair | undefined, times = 1, showsOwned = true): void {
    if (price) this.show(price[0], price[1] * times, showsOwned);
    else this.#setFree(true);
  }

  showFree(): void {
    this.#setFree(true);
  }

  #setFree(isFree: boolean): void {
    this.icon.node.parent!.active = !isFree;
  }
}
