import { DRD } from '#state/drd';
import { explainerOf } from '#state/slots/item-explainers';
import { sysData } from '#state/sys-data';
import { viewManage } from '../views/view-manage';

/** An item and how many there are of it. */
export interface ItemRecord {
  itemId: number;
  amount: number;
}

/** The same as tables write it; some tell more of it behind the amount. */
export type ItemEntry = readonly [itemId: number, amount: number, ...more: unknown[]];

export const recordOf = <R extends ItemRecord>(item: R | ItemEntry): R | ItemRecord =>
  'itemId' in item ? item : { itemId: item[0], amount: item[1] };

export function showItemInfo(shown: ItemRecord | ItemEntry, hasSources?: boolean): void {
  const item = recordOf(shown);
  const explain = explainerOf(sysData.sysItem.getItemCfg(item.itemId)?.type);
  if (explain) {
    explain(item);
    return;
  }
  viewManage.open(DRD.viewObject.commonPropInfoView, view => view.init(item, hasSources));
}
