/*
 * Shows one article of the guild's shop and sells it. `init` works out from the row, the sold-out
 * flag and the level needed whether the buy button or the lock is visible, and `onClick` tests the
 * same two conditions before it buys. After a purchase `#bought` tells the red point and then
 * calls `bought`, which the owner of the cell can replace.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { tellRed } from '#state/dots';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { changeNumToK, setSprite, showRedPoint } from '#state/utils';
import type { ShopRow } from '#ui/common/shop/shop-row';
import { boughtOf, limitText, NO_PICTURE } from '#ui/common/shop/shop-rules';
import { Niche } from '#ui/kit/niche';
import { viewManage } from '#ui/views/view-manage';
import { setItemIcon } from '#ui/widgets/item-icon';

/** Of the usual picture in a niche: here it stands above the limit. */
const PICTURE = 0.75;

/** Something that the guild's shop sells, in its niche. */
export class GuildShopItem extends Component {
  niche = ref(Niche);
  /** Of the currency. */
  itemicon = ref(Sprite);
  btnlabel = ref(Label);
  btn = ref(Node);
  numlabel = ref(Label);
  nodeLock = ref(Node);
  txtLock = ref(Label);
  row: ShopRow | undefined;
  bought: () => void = () => {};
  #isSoldOut = false;
  #level = 1;

  get #isLocked(): boolean {
    // Read anew each time, so a click goes by the guild's present level, while the picture stays
    // as the last `init` drew it. Reaching the level exactly unlocks the article.
    return playerData.guild.isguild.level < this.#level;
  }

  init(row: ShopRow, isSoldOut: boolean, level: number): void {
    const { niche } = this;
    // Only the first reward gives quality and icon; a row without rewards falls back to 0 for both
    // values.
    const [[itemId = 0, amount = 0] = []] = row.rewards;
    this.row = row;
    this.#isSoldOut = isSoldOut;
    // Must be set before `#isLocked` is first read below, or a reused cell would be judged by the
    // level of its previous article.
    this.#level = level;
    niche.quality = sysData.sysItem.qualityOf(itemId);
    niche.owned = !isSoldOut && !this.#isLocked;
    niche.stars.node.active = false;
    niche.bar.node.active = false;
    niche.label.text = row.rewards.length > 1 ? row.name : `${row.name}x${changeNumToK(amount, 1)}`;
    niche.note.text = '';
    niche.icon.node.setScale(PICTURE);
    const { picture = NO_PICTURE } = row;
    if (picture === NO_PICTURE) setItemIcon(niche.icon, itemId);
    else void setSprite(niche.icon, DRD.icon.shopicon + picture);
    this.numlabel.text = limitText(row, boughtOf(row));
    this.nodeLock.active = isSoldOut || this.#isLocked;
    // Being sold out goes before being locked, here as in `onClick`.
    this.txtLock.text = isSoldOut ? '已售罄' : `公会${level}级解锁`;
    this.btn.active = !this.nodeLock.active;
    this.btnlabel.text = row.amount > 0 ? String(row.amount) : '免费';
    this.itemicon.node.active = row.amount > 0;
    setItemIcon(this.itemicon, row.itemId);
    // A dot marks only what is free and can be taken now, not a free article that is locked or
    // sold out.
    showRedPoint(this.btn, this.btn.active && row.amount === 0);
  }

  async onClick(): Promise<void> {
    if (!this.row) return;
    if (this.#isSoldOut) viewManage.showTips('已售罄');
    else if (this.#isLocked) viewManage.showTips(`公会${this.#level}级解锁`);
    else await playerData.shop.shopBuy(this.row, this.#bought);
  }

  #bought = (): void => {
    // The gift of the day shows on the way here.
    tellRed(RedPointType.guild);
    // The shop may be closed before the purchase ends; the red point is told even then, the owner
    // is not.
    if (this.valid) this.bought();
  };
}
