import { scheduler } from '#engine/scheduler';
import { DRD } from '#state/drd';
import { ItemType } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { viewManage } from './view-manage';

/**
 * Presents skills, pets and soul sprites that are worth a moment, each in a view of its own, after a pause in seconds. Whoever asks may
 * have left by then.
 */
export function celebrate(itemIds: readonly number[], pause: number): void {
  if (itemIds.length === 0) return;
  const present = () => {
    for (const [index, itemId] of itemIds.entries()) {
      const type = sysData.sysItem.getItemCfg(itemId)?.type;
      if (type === ItemType.ItemTypeSoulSpirit) {
        viewManage.shortLoad(DRD.viewObject.soulSpriteTopView, view => {
          view.show();
          view.initView(itemId, 1);
        });
      } else if (type === ItemType.ItemTypeCompanion) {
        viewManage.shortLoad(DRD.viewObject.petGetRewardView, view => {
          view.init(itemId, index);
          view.show();
        });
      } else {
        viewManage.shortLoad(DRD.viewObject.skillGetRewardView, view => {
          view.init(itemId);
          view.show();
        });
      }
    }
  };
  scheduler.add(viewManage, present, pause);
}
