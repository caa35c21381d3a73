/*
 * Draws one row of the shop's goods and sells it. The list calls init, which stores the row and
 * fills every part from it; the click handlers later read that stored row and do nothing of use
 * before it is there. After a purchase the cell does not redraw itself but asks the view around it
 * to, because a limit that is now used up can take the row off the list.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { tellRed } from '#state/dots';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import type { ShopRow } from '#ui/common/shop/shop-row';
import { NO_PICTURE, standingOf } from '#ui/common/shop/shop-rules';
import { Niche } from '#ui/kit/niche';
import { viewManage } from '#ui/views/view-manage';
import { showItemInfo } from '#ui/widgets/item-info';
import { PropItem } from '#ui/widgets/prop-item';
import { standingOnList } from './listing';
import { showPrice } from './price-tag';
import { ShopIsOne, subscriptOf } from './shop-is-one';

/** Goods on a shelf of the shop, with their price. */
export class CargoItem extends Component {
  itemicon = ref(Sprite);
  /** Holds the cell of the item that stands for goods without a picture of their own. */
  item = ref(Node);
  shopicon = ref(Sprite);
  niche = ref(Niche);
  btnlabel = ref(Label);
  /** How many there are in one purchase. */
  count = ref(Label);
  limit = ref(Label);
  isone = ref(ShopIsOne);
  /** In place of the price of what is sold out. */
  mask = ref(Node);
  /** It costs nothing. */
  free = ref(Node);
  data: ShopRow | null = null;
  /** The list around it. */
  view: { init(): void } | null = null;

  init(row: ShopRow): void {
    this.data = row;
    this.niche.label.text = row.name;
    // The first reward gives the frame its colour. Goods without rewards look up item 0, and where
    // no item is found the quality is 1.
    this.niche.quality = sysData.sysItem.getItemCfg(row.rewards[0]?.[0] ?? 0)?.quality ?? 1;
    this.niche.stars.node.active = false;
    this.#showPicture(row);
    const { rewards } = row;
    // A number appears only for a single reward of more than one: [[1012, 5]] gives "x5", while
    // one piece or a bundle of several rewards leaves the text empty.
    const amount = rewards.length === 1 ? (rewards[0]?.[1] ?? 0) : 0;
    this.count.text = amount > 1 ? `x${amount}` : '';
    this.limit.text = standingOf(row).limit;
    showPrice(row, this.btnlabel, this.shopicon);
    this.initIsOne(subscriptOf(row), true);
    this.mask.active = standingOnList(row) !== 'listed';
    // Reads the mask, so it has to come after the line that sets it: free goods that are sold out
    // show the mask alone.
    this.free.active = row.amount === 0 && !this.mask.active;
  }

  /** 0 for no word over the corner. */
  initIsOne(subscriptId: number, show: boolean): void {
    this.isone.show(show ? subscriptId : 0);
  }

  /**
   * Three cases: no picture set shows the cell of the first reward, NO_PICTURE shows neither, and
   * anything else is loaded as an icon.
   */
  #showPicture({ picture, rewards }: ShopRow): void {
    this.itemicon.node.active = picture !== undefined && picture !== NO_PICTURE;
    this.item.active = picture === undefined;
    if (picture === undefined) {
      PropItem.showItems(this.item, [rewards[0] ?? [0, 0]], false);
    } else if (picture !== NO_PICTURE) void setSprite(this.itemicon, DRD.icon.shopicon + picture, this);
  }

  async onclickButton(): Promise<void> {
    const { data, view } = this;
    if (!data) return;
    await playerData.shop.shopBuy(data, () => {
      // The page may have been destroyed while the purchase was under way, so the list is redrawn
      // only for a living cell. The event and the red point concern other places and go out
      // regardless.
      if (this.valid) view?.init();
      overallEventTarget.emit('HomeEnterUpdate');
      tellRed(RedPointType.shop);
    });
  }

  onclickMask(): void {
    viewManage.showTips('已售罄');
  }

  onclickItem(): void {
    const reward = this.data?.rewards[0];
    if (reward) showItemInfo(reward);
  }
}
