import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import type { ItemWayRow } from '#state/tables/sys-item';
import { bossIsNear } from '#state/utils';
import { RowList } from '../../kit/row-list';
import { ViewObject } from '../../views/view-object';
import { PropItem } from '../../widgets/prop-item';
import { CommonSourceItem } from './common-source-item';

/** Where an item comes from, or where it is spent. */
export class ItemSourceView extends ViewObject {
  title = ref(Label);
  item = ref(PropItem);
  desc = ref(Label);
  list = ref(RowList);
  /** Ends what is open when the player leaves for one of the places, not when he only closes the view. */
  closeCallback: (() => void) | null = null;

  /** `caption` stands on the buttons that lead to the places. */
  setData(itemId: number, sources: readonly ItemWayRow[], caption: string): void {
    const item = sysData.sysItem.getItemCfg(itemId);
    this.title.text = item?.name ?? '';
    this.item.setData({ itemId, amount: playerData.bag.getAmount(itemId) }, true, false);
    this.desc.text = item?.manual ?? '';
    this.list.showRows(sources, CommonSourceItem, (row, source) => {
      row.setData(source);
      row.btn_go.getComponentInChildren(Label)!.text = caption;
      row.selectCallback = this.#leave;
    });
  }

  #leave = (): boolean => {
    if (this.closeCallback && bossIsNear('前往')) return false;
    this.close();
    this.closeCallback?.();
    return true;
  };
}
