import type { ItemChange } from '#messages/records/item-change';
import { DRD } from '#state/drd';
import { ItemType } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { showCommonReward } from '#state/utils/rewards';
import { viewManage } from '#ui/views/view-manage';

/** Seconds from the list of what was won to the best of it. */
const PAUSE = 0.1;

const { ItemTypeCompanion, ItemTypeRelique, ItemTypeSkill, ItemTypeSoulSpirit } = ItemType;
/** What unlocks artifacts, halos and wings. */
const LOOKS: readonly number[] = [12, 25, 33];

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
  const { viewObject } = DRD;
  if (item.type === ItemTypeSoulSpirit) {
    viewManage.shortLoad(viewObject.soulSpriteTopView, view => {
      void view.show();
      view.initView(itemId, 1);
    });
  } else if (item.type === ItemTypeRelique) {
    viewManage.shortLoad(viewObject.reliqueBigReward, view => {
      view.setData(itemId);
      void view.show();
    });
  } else if (item.type === ItemTypeSkill) {
    viewManage.shortLoad(viewObject.skillGetRewardView, view => {
      view.init(itemId);
      void view.show();
    });
  } else if (item.type === ItemTypeCompanion) {
    viewManage.shortLoad(viewObject.petGetRewardView, view => {
      view.init(itemId, 0);
      void view.show();
    });
  } else if (LOOKS.includes(item.type)) {
    viewManage.shortLoad(viewObject.commonGetAdvTop, view => {
      view.initView(itemId);
      void view.show();
    });
  } else {
    viewManage.shortLoad(viewObject.commonGetTopProp, view => {
      view.initView(itemId, amount);
      void view.show();
    });
  }
}
