/*
 * Shows one pack in a view of its own and closes as soon as a PackItemPaySuccess comes in. The
 * shop id is remembered, so a refresh without arguments draws the same pack again.
 */
import { ref } from '#engine/refs';
import { overallEventTarget } from '#state/overall-event-target';
import { sysData } from '#state/sys-data';
import { ViewObject } from '#ui/views/view-object';
import { standingOnList } from './listing';
import { PackItem } from './pack-item';

/** Offers a single gift pack. */
export class PackItemNew extends ViewObject {
  packItemNode = ref(PackItem);
  #shopId = 0;

  override onLoad(): void {
    overallEventTarget.on('PackItemPaySuccess', this.close, this);
    // The player may compose the pack before he buys it.
    this.packItemNode.view = { init: () => this.refresh() };
  }

  override refresh(shopId = this.#shopId): void {
    this.#shopId = shopId;
    const row = sysData.sysShop.findByIdShopRef(shopId);
    // No list surrounds the pack, so one that is "gone" is shown as sold out too.
    if (row) this.packItemNode.init(row, standingOnList(row) !== 'listed');
  }
}
