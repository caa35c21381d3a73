import { scheduler } from '#engine/scheduler';
import { itemKind } from '#state/slots/item-kinds';
import { sysData } from '#state/sys-data';
import { viewManage } from './view-manage';

/**
 * Presents what is worth a moment, such as skills and pets, each in a view of its own, after a pause in seconds. The
 * view that called may be closed by then.
 */
export function celebrate(itemIds: readonly number[], pause: number): void {
  if (itemIds.length === 0) return;
  const present = () => {
    for (const [index, itemId] of itemIds.entries())
      itemKind(sysData.sysItem.getItemCfg(itemId)?.type).present?.(itemId, index);
  };
  scheduler.add(viewManage, present, pause);
}
