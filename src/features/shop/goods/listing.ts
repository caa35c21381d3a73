import { sysData } from '#state/sys-data';
import { checkMultiTaskTwoCondition, checkMutilTask } from '#state/tables/task-conditions';
import type { ShopRow } from '#ui/common/shop/shop-row';
import { boughtOf, isUnlocked } from '#ui/common/shop/shop-rules';

const STAYS = 1;

function isOver({ closeCondit = [], limitation, otherLimitation }: ShopRow): boolean {
  if (closeCondit.length === 0) return false;
  return !checkMultiTaskTwoCondition(limitation, otherLimitation) || checkMutilTask(closeCondit);
}

/** What a shop of gifts has for the player now, before any limit. */
export function candidatesOf(shopType: number): ShopRow[] {
  return sysData.sysShop.findByTypeShopRef(shopType).filter(row => !isOver(row) && isUnlocked(row));
}

/** Goods whose limit is used up leave the list, or stay on it as sold out. */
export function standingOnList(row: ShopRow): 'listed' | 'sold out' | 'gone' {
  if (row.quota === 0 || boughtOf(row) < row.quotaNumber) return 'listed';
  return row.showType === STAYS ? 'sold out' : 'gone';
}
