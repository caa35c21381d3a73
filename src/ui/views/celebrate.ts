import { scheduler } from '#engine/scheduler';
import { itemKind } from '#state/slots/item-kinds';
import { sysData } from '#state/sys-data';
import { viewManage } from './view-manage';

/**
 * Presents what is worth a moment, such as skills and pets, each in a view of its own, after a pause in seconds. The
 * view that called may be closed by then. The promise ends when the first of these views is there, or at once without
 * any.
 */
export async function celebrate(itemIds: readonly number[], pause: number): Promise<void> {
  if (itemIds.length === 0 || !viewManage.errands.mayOpen()) return;
  await new Promise<void>(resolve => {
    scheduler.add(viewManage, resolve, pause);
  });
  const present = (itemId: number, index: number) =>
    itemKind(sysData.sysItem.getItemCfg(itemId)?.type).present?.(itemId, index);
  await Promise.race(itemIds.map(present));
}
