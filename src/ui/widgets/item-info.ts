import { DRD } from '#state/drd';
import { viewManage } from '../views/view-manage';
import type { ViewObject } from '../views/view-object';

/** An item and how many there are of it. */
export interface ItemRecord {
  itemId: number;
  amount: number;
}

interface InfoView extends ViewObject {
  init(item: ItemRecord, hasSources?: boolean): void;
}

export function showItemInfo(item: ItemRecord, hasSources?: boolean): void {
  viewManage.shortLoad<InfoView>(DRD.viewObject.commonPropInfoView, view => {
    view.init(item, hasSources);
    view.show();
  });
}
