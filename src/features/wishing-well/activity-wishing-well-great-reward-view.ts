import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { sysData } from '#state/sys-data';
import { FullScreenView } from '#ui/views/full-screen-view';
import { PropItem } from '#ui/widgets/prop-item';

/** Celebrates a great reward. */
export class ActivityWishingWellGreatRewardView extends FullScreenView {
  item = ref(PropItem);
  itemName = ref(Label);
  #canClose = false;

  init([itemId, amount]: readonly [itemId: number, amount: number]): void {
    this.item.setData({ itemId, amount });
    this.itemName.text = sysData.sysItem.getItemCfg(itemId)?.name ?? '';
    // The tap that opened it must not close it.
    this.scheduleOnce(() => {
      this.#canClose = true;
    });
  }

  onclickClose(): void {
    if (this.#canClose) this.close();
  }
}
