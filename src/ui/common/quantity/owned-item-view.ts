import { overallEventTarget } from '#state/overall-event-target';
import { ViewObject } from '../../views/view-object';

/**
 * A window about an item of which the player has some. It goes by what is left of it: when an answer is lost with its
 * connection, the amount still comes with the next one.
 */
export abstract class OwnedItemView extends ViewObject {
  protected itemId = 0;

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
