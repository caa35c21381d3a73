import { DRD } from '#state/drd';
import { explainerOf } from '#state/slots/item-explainers';
import { sysData } from '#state/sys-data';
import { viewManage } from '../views/view-manage';

/** An item and how many there are of it. */
export interface ItemRecord {
  itemId: number;
  amount: number;
}

export function showItemInfo(item: ItemRecord, hasSources?: boolean): void {
  const explain = explainerOf(sysData.sysItem.getItemCfg(item.itemId)?.type);
  if (explain) {
    explain(item);
    return;
  }
  viewManage.open(DRD.viewObject.commonPropInfoView, view => view.init(item, hasSources));
}
