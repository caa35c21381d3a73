import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ViewObject } from '../../views/view-object';

/** For a window that asks whether to spend an item: it has its answer when fewer are left after a lost connection. */
export function closeOnceSpent(view: ViewObject, itemId: number): void {
  const before = playerData.bag.getAmount(itemId);
  view.refresh = () => {
    if (playerData.bag.getAmount(itemId) < before) view.close();
  };
}

/** A window about an item of which the player has some. It goes by what is left of it, and asks only once. */
export abstract class OwnedItemView extends ViewObject {
  #itemId = 0;

  protected get itemId(): number {
    return this.#itemId;
  }

  protected set itemId(itemId: number) {
    if (itemId !== this.#itemId) closeOnceSpent(this, itemId);
    this.#itemId = itemId;
  }

  protected abstract amountChanged(amount: number): void;

  override onLoad(): void {
    overallEventTarget.on('BagItemChange', this.#changed, this);
  }

  #changed({ id, num }: { id: number; num: number }): void {
    if (id !== this.itemId) return;
    if (num > 0) this.amountChanged(num);
    else this.close();
  }
}
