/*
 * Shows one shop row that sells a look: its picture, who can wear it, its price and whether the
 * player has it already. `init` derives all of this from the row and keeps the row for the two
 * buttons, one of which buys while the other opens a preview. After a purchase the cell does not
 * redraw itself but asks the page in `view` to update.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { wearersOf } from '#features/role/fashion-model';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import type { ShopRow } from '#ui/common/shop/shop-row';
import { NO_PICTURE, priceOf } from '#ui/common/shop/shop-rules';
import { Niche } from '#ui/kit/niche';
import { viewManage } from '#ui/views/view-manage';
import { ShopIsOne, subscriptOf } from '../goods/shop-is-one';

/** A look for sale. */
export class FashionShopItem extends Component {
  niche = ref(Niche);
  btnlabel = ref(Label);
  isone = ref(ShopIsOne);
  /** Whose careers can wear it. */
  career = ref(Label);
  /** Covers what the player has. */
  mask = ref(Node);
  /** Gold that comes with it. */
  exReward = ref(Node);
  exRewardAmount = ref(Label);
  data: ShopRow | null = null;
  /** The page around it. */
  view: { updateItem(): void } | null = null;

  init(row: ShopRow): void {
    const { id, name, rewards, picture = NO_PICTURE, canMoney, amount } = row;
    // The first reward is taken for the look itself; gold among the rewards is merely shown as an
    // extra.
    const [itemId = 0] = rewards[0] ?? [];
    const look = sysData.sysSet.getDressSumByItemIdUnneedType(itemId);
    const gold = rewards.find(([reward]) => reward === ItemIdStatic.ItemIdGold)?.[1] ?? 0;
    this.data = row;
    this.niche.label.text = name;
    this.niche.quality = look?.quality ?? sysData.sysItem.qualityOf(itemId);
    this.niche.stars.node.active = false;
    // A picture of the look goes before that of the shop row; with neither, the icon is left as it
    // was.
    if (look) void setSprite(this.niche.icon, DRD.icon.fashionIcon + (look.picture ?? look.icon), this);
    else if (picture !== NO_PICTURE) void setSprite(this.niche.icon, DRD.icon.shopicon + picture, this);
    this.career.text = look ? wearersOf(look) : '';
    this.career.node.parent!.active = this.career.text !== '';
    const currency = canMoney === 1 ? undefined : sysData.sysItem.getItemCfg(row.itemId)?.name;
    // With `canMoney` at 1, `priceOf` writes the price. Otherwise an amount of 300 is followed by
    // the name of the item that pays, or reads ￥300 if that item has no name.
    this.btnlabel.text = canMoney === 1 ? priceOf(row) : currency ? `${amount}${currency}` : `￥${amount}`;
    this.isone.show(subscriptOf(row));
    const { bag, role, shop } = playerData;
    // Owned means lying in the bag or unlocked in the role, as a look may be in one without the
    // other.
    const isOwned = bag.getAmount(itemId) > 0 || (!!look && role.getIsUnlock(look.type, look.id));
    this.mask.active = isOwned || shop.getNumBuyTotal(id) > 0;
    // The buy button gives way to the mask, so a look that is owned or was bought once is not
    // offered again.
    this.btnlabel.node.parent!.active = !this.mask.active;
    this.exReward.active = gold > 0;
    this.exRewardAmount.text = `+${gold}`;
  }

  onclickButton(): void {
    const { data, view } = this;
    if (!data) return;
    playerData.shop.shopBuy(data, () => {
      // The answer may come after the cell is gone, and then the page is left alone.
      if (this.valid) view?.updateItem();
    });
  }

  onclickPreview(): void {
    const [itemId = 0] = this.data?.rewards[0] ?? [];
    viewManage.open(DRD.viewObject.commonFashionBookView, view => view.init({ itemId, amount: 1 }));
  }
}
