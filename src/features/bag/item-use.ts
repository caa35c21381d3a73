import { unlockFashion } from '#features/role/unlock-fashion';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { ItemType } from '#state/public-def/items';
import { FASHION_SLOTS, SkinType } from '#state/public-def/looks';
import { itemKind } from '#state/slots/item-kinds';
import { sysData } from '#state/sys-data';
import type { DressRow } from '#state/tables/sys-set';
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

/** Fashions are put on where all of them are listed. */
function showFashion(itemId: number): void {
  playerData.bag.curSelectUseId = itemId;
  sysData.sysFuncOpen.goHome(Functions.LOOKS);
}

/** Hats show on nobody, so there is nothing to choose between. */
async function unlockHat(hat: DressRow): Promise<void> {
  if (!(await unlockFashion(hat))) return;
  playerData.attr.addOrreduce(hat.Fvalue ?? 0);
  viewManage.showTips(`解锁${hat.name}外观成功`);
}

/** For the cell of the item; null where a tap only explains it. */
export function useHandler(item: ItemRecord): (() => void) | null {
  const { type = 0, effect: [look = 0] = [] } = sysData.sysItem.getItemCfg(item.itemId) ?? {};
  const hat = sysData.sysSet.getDressSumByItemId(item.itemId, [SkinType.hatEx]);
  if (hat) return playerData.role.getIsUnlock(hat.type, hat.id) ? null : () => unlockHat(hat);
  if (type === ItemType.ItemTypeFashion && FASHION_SLOTS.has(look)) return () => showFashion(item.itemId);
  const { use } = itemKind(type);
  if (use) return () => use(item.itemId);
  if (type === ItemType.ItemTypeChoiceGift)
    return () => viewManage.open(DRD.viewObject.commonChooseView, view => view.initView(item.itemId, type));
  const path = views.get(type);
  if (!path) return null;
  return () => viewManage.open(path, (view: UseView) => view.init(item));
}
