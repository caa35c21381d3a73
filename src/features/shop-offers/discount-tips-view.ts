/*
 * Offers a gift that can be had once, together with a title. Opening it calls init, which fills in
 * the name, price and rewards; a tap buys the row, after which the view closes, the home screen
 * updates its entrances and the title is unlocked and put on. A refresh closes the view when the
 * gift is no longer left.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { unlockFashion } from '#features/role/unlock-fashion';
import { wearLook } from '#features/role/wear-look';
import { showPrice } from '#features/shop/goods/price-tag';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { SkinType } from '#state/public-def/looks';
import { sysData } from '#state/sys-data';
import { isLeftInShop } from '#ui/common/shop/shop-rules';
import { ViewObject } from '#ui/views/view-object';
import { PropItem } from '#ui/widgets/prop-item';

/**
 * The row in the shop. The entrance on the home screen asks about the same id, so it goes once the
 * gift is taken.
 */
export const GIFT = 450_001;
/**
 * The id of the title among the looks, used both to unlock it and to find its name.
 */
const TITLE = 7031;
/** Rewards around which there is light. */
const GREAT = 3;

/** The title that comes with the gift is worn at once. */
async function wearTitle(): Promise<void> {
  // Wearing waits for the unlocking and is skipped if that fails.
  if (await unlockFashion({ id: TITLE, type: SkinType.title })) await wearLook(SkinType.title, TITLE);
}

/** A gift that players have once. It is offered after each start until they take it. */
export class DiscountTipsView extends ViewObject {
  title = ref(Label);
  /** Names the title that comes with it. */
  thanks = ref(Label);
  discountReward = ref(Node);
  price = ref(Label);
  priceIcon = ref(Sprite);

  override getViewName(): string {
    return 'discountTipsView';
  }

  /**
   * Without a row in the table nothing is filled in.
   */
  init(): void {
    const row = sysData.sysShop.findByIdShopRef(GIFT);
    if (!row) return;
    // The look may be missing from the table; the thanks then leave the title out and speak of the
    // gift alone.
    const look = sysData.sysSet.getDressSum(SkinType.title).find(({ id }) => id === TITLE);
    this.title.text = row.name;
    this.thanks.text = `感谢你的支持！${look ? `专属称号“${look.name}”与` : ''}礼包，限领一次`;
    showPrice(row, this.price, this.priceIcon);
    // This has to follow showPrice, which is given the same label and would otherwise have the
    // last word.
    if (row.amount === 0) this.price.text = '免费领取';
    PropItem.showItems(this.discountReward, row.rewards, true, true, (cell, _id, index) => {
      // Light is on for indexes 0 to 2 and switched off for the others.
      cell.getComponent(PropItem)!.ani.active = index < GREAT;
    });
  }

  /**
   * Covers the case that the gift has been taken while the view was open.
   */
  override refresh(): void {
    if (!isLeftInShop(GIFT)) this.close();
  }

  onclickGetReward(): void {
    const row = sysData.sysShop.findByIdShopRef(GIFT);
    if (!row) return;
    playerData.shop.shopBuy(row, () => {
      // Closing needs a view that is still there; the entrance and the title are seen to in any
      // case.
      if (this.valid) this.close();
      overallEventTarget.emit('HomeEnterUpdate');
      // Nobody waits for the title, so the view is closed before it is worn.
      void wearTitle();
    });
  }
}
