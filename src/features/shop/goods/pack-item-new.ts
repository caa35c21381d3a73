import { ref } from '#engine/refs';
import { overallEventTarget } from '#state/overall-event-target';
import { sysData } from '#state/sys-data';
import { ViewObject } from '#ui/views/view-object';
import { PackItem } from './pack-item';

/** Offers a single gift pack. */
export class PackItemNew extends ViewObject {
  packItemNode = ref(PackItem);

  override onLoad(): void {
    overallEventTarget.on('PackItemPaySuccess', this.close, this);
  }

  refresh(shopId: number): void {
    const row = sysData.sysShop.findByIdShopRef(shopId);
    if (row) this.packItemNode.init(row, false);
  }
}
