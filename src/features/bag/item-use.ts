import { ItemType } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import type { ViewObject } from '#ui/views/view-object';
import type { ItemRecord } from '#ui/widgets/item-info';

interface UseView extends ViewObject {
  init(item: ItemRecord): void;
}

const OPEN = 'view/home/common/common_prop_info_choose';
const MERGE = 'view/home/common/common_prop_synthesis';

/** The views in which the player uses up what he has in the bag. All else is only explained there. */
const views = new Map<number, string>([
  [ItemType.ItemTypeRandomGift, OPEN],
  [ItemType.ItemTypeGift, OPEN],
  [ItemType.ItemTypeSoulSpiritRandomGift, OPEN],
  [ItemType.ItemTypePiece, MERGE],
]);

/** For the cell of the item; null where a tap only explains it. */
export function useHandler(item: ItemRecord): (() => void) | null {
  const path = views.get(sysData.sysItem.getItemCfg(item.itemId)?.type ?? 0);
  if (!path) return null;
  return () =>
    viewManage.shortLoad<UseView>(path, view => {
      view.init(item);
      view.show();
    });
}
