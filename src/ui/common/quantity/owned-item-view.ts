import { overallEventTarget } from '#state/overall-event-target';
import { ViewObject } from '../../views/view-object';
import { owned } from '../belongings';

/**
 * A window about an item of which the player has some. It goes by what is left of it: when an answer is lost with its
 * connection, the amount still comes with the next one.
 */
export abstract class OwnedItemView extends ViewObject {
  #itemId = 0;
  /** When it was opened. */
  #owned = 0;

  protected get itemId(): number {
    return this.#itemId;
  }

  protected set itemId(itemId: number) {
    if (itemId !== this.#itemId) this.#owned = owned(itemId);
    this.#itemId = itemId;
  }

  /** It asks only once. */
  override refresh(): void {
    if (owned(this.#itemId) < this.#owned) this.close();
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
