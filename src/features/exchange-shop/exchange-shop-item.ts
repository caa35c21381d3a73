import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { openAddShop } from '#ui/common/shop/common-add-shop';
import type { ShopRow } from '#ui/common/shop/shop-row';
import { limitCount } from '#ui/common/shop/shop-rules';
import { Niche } from '#ui/kit/niche';
import { viewManage } from '#ui/views/view-manage';
import { setItemIcon } from '#ui/widgets/item-icon';
import { PropItem } from '#ui/widgets/prop-item';

/** Something that can be had for an item, on the shelf of an exchange shop. */
export class ActivityChongbanShopItem extends Component {
  niche = ref(Niche);
  item = ref(PropItem);
  limitLb = ref(Label);
  priceLb = ref(Label);
  costIcon = ref(Sprite);
  buyBtn = ref(Node);
  /** Takes the place of the price once it is sold out. */
  mask = ref(Node);
  /** A word over the corner. */
  superNode = ref(Node);
  superTxt = ref(Label);
  vo: ShopRow | null = null;
  /** Why it cannot be had; empty when it can. */
  errTips = '';

  get nameLb(): Label {
    return this.niche.label;
  }

  setData(row: ShopRow): void {
    this.vo = row;
    const bought = playerData.shop.getBuyLimit(row.id);
    const isLimited = row.quotaNumber !== -1;
    const isSoldOut = isLimited && bought >= row.quotaNumber;
    const [itemId, amount = 0] = row.rewards[0] ?? [0];
    this.niche.quality = sysData.sysItem.qualityOf(itemId);
    this.niche.stars.node.active = false;
    this.nameLb.text = row.name;
    this.limitLb.text = isLimited ? limitCount(row, bought) : '';
    this.errTips = isSoldOut ? `${row.name}购买次数已达到上限` : '';
    this.mask.active = isSoldOut;
    this.buyBtn.active = !isSoldOut;
    this.priceLb.text = String(row.amount);
    setItemIcon(this.costIcon, row.itemId);
    const { super: word = 0 } = row;
    this.superNode.active = word > 0;
    this.superTxt.text = sysData.sysShop.findByIdGiftSubscript(word)?.text ?? '';
    this.item.setData({ itemId, amount });
    this.item.setGrayIcon(isSoldOut);
  }

  onClickBuyBtn(): void {
    const { vo } = this;
    if (this.errTips) viewManage.showTips(this.errTips);
    // All exchange shops that are open follow the event, this one too.
    else if (vo) openAddShop(vo, () => overallEventTarget.emit('PraticeGoldChange'));
  }
}
