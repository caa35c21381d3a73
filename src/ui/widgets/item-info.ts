import { DRD } from '#state/drd';
import { viewManage } from '../views/view-manage';

/** An item and how many there are of it. */
export interface ItemRecord {
  itemId: number;
  amount: number;
}

export function showItemInfo(item: ItemRecord, hasSources?: boolean): void {
  viewManage.shortLoad(DRD.viewObject.commonPropInfoView, view => {
    view.init(item, hasSources);
    view.show();
  });
}
