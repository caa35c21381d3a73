import type { ItemChange } from '#messages/records/item-change';
import { DRD } from '#state/drd';
import { itemKind } from '#state/slots/item-kinds';
import { sysData } from '#state/sys-data';
import { showCommonReward } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';

/** Seconds from the list of what was won to the best of it. */
const PAUSE = 0.1;

/** Shows what was won, and presents the best of it: something that players choose for themselves. */
export function onShowRewardView(rewards: readonly ItemChange[], grandItems: ReadonlySet<number>): void {
  const grand = rewards.find(({ itemId = 0 }) => grandItems.has(itemId));
  if (grand && rewards.length === 1) {
    onShowTopRewardView(grand);
    return;
  }
  showCommonReward(rewards);
  if (grand) viewManage.scheduleOnce(() => onShowTopRewardView(grand), PAUSE);
}

export function onShowTopRewardView({ itemId = 0, amount = 0 }: ItemChange): void {
  const item = sysData.sysItem.getItemCfg(itemId);
  if (!item) return;
  const { present } = itemKind(item.type);
  if (present) present(itemId, 0);
  else viewManage.open(DRD.viewObject.commonGetTopProp, view => view.initView(itemId, amount));
}
