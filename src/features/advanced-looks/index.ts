// Looks with levels and skills of their own: halos, artifacts and wings.

import { DRD } from '#state/drd';
import { feature } from '#state/feature';
import { viewManage } from '#ui/views/view-manage';
import { LookItemType } from './looks';

const present = (itemId: number) =>
  viewManage.open(DRD.viewObject.commonGetAdvTop, view => view.initView(itemId));

export default feature({
  items: Object.fromEntries(Object.values(LookItemType).map(type => [type, { present }])),
});
