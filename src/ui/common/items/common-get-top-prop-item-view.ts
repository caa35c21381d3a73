import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { localTime } from '#startup/clock';
import { sysData } from '#state/sys-data';
import { FullScreenView } from '../../views/full-screen-view';
import { PropItem } from '../../widgets/prop-item';
import { showName } from './item-texts';

/** Milliseconds in which a tap meant for something else does not close it. */
const SHORTEST = 2000;

/** Celebrates a precious item that has just been won. */
export class CommonGetTopPropItemView extends FullScreenView {
  itemName = ref(Label);
  txtDesc = ref(RichText);
  propItem = ref(PropItem);
  #since = 0;

  override onLoad(): void {
    this.#since = localTime();
  }

  initView(itemId: number, amount = 1): void {
    this.propItem.setData({ itemId, amount }, true, false);
    const item = sysData.sysItem.getItemCfg(itemId);
    if (!item) return;
    showName(this.itemName, item);
    this.txtDesc.text = item.manual;
  }

  override close(): void {
    if (localTime() - this.#since >= SHORTEST) super.close();
  }
}
