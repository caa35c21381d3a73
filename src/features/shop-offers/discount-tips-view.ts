import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { unlockFashion } from '#features/role/unlock-fashion';
import { wearLook } from '#features/role/wear-look';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { SkinType } from '#state/public-def/looks';
import { sysData } from '#state/sys-data';
import { isLeftInShop } from '#ui/common/shop/shop-rules';
import { ViewObject } from '#ui/views/view-object';
import { PropItem } from '#ui/widgets/prop-item';

export const GIFT = 450_001;
const TITLE = 7031;
/** Rewards around which there is light. */
const GREAT = 3;

/** The title that comes with the gift is worn at once. */
async function wearTitle(): Promise<void> {
  if (await unlockFashion({ id: TITLE, type: SkinType.title })) await wearLook(SkinType.title, TITLE);
}

/** A gift that players have once. It is offered after each start until they take it. */
export class DiscountTipsView extends ViewObject {
  discountReward = ref(Node);

  override getViewName(): string {
    return 'discountTipsView';
  }

  init(): void {
    const rewards = sysData.sysShop.findByIdShopRef(GIFT)?.rewards ?? [];
    PropItem.showItems(this.discountReward, rewards, true, true, (cell, _id, index) => {
      cell.getComponent(PropItem)!.ani.active = index < GREAT;
    });
  }

  override refresh(): void {
    if (!isLeftInShop(GIFT)) this.close();
  }

  onclickGetReward(): void {
    const row = sysData.sysShop.findByIdShopRef(GIFT);
    if (!row) return;
    playerData.shop.shopBuy(row, () => {
      if (this.valid) this.close();
      overallEventTarget.emit('HomeEnterUpdate');
      void wearTitle();
    });
  }
}
