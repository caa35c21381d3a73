import { ref } from '#engine/refs';
import { ViewObject } from '#ui/views/view-object';
import { PackView } from './pack-view';

/** The packs that a feature sells beside what it is about. */
export class ShopLimitbuyView extends ViewObject {
  packs = ref(PackView);
  /** A `_ShopType`, set by the opener before `init`. */
  type = 0;

  init(): void {
    this.packs.type = this.type;
    this.packs.countsDown = true;
    this.packs.init();
  }
}
