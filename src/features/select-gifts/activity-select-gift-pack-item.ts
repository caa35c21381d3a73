import { PackItem } from '#features/shop/goods/pack-item';
import { isComposed } from '#features/shop/select/choices';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { RedPointType } from '#state/public-def/red-points';
import type { ShopRow } from '#ui/common/shop/shop-row';
import { viewManage } from '#ui/views/view-manage';
import { watchVideo } from '#ui/widgets/video';
import { selectGifts } from './activity-select-gift-pack-data';

/** The advertisement's place. */
const VIDEO = 1401;

/** A pack with what the player has chosen for it. */
export class ActivitySelectGiftPackItem extends PackItem {
  #pack!: ShopRow;
  #group = 0;
  #actId = 0;

  offer(row: ShopRow, isSoldOut: boolean, group: number, actId: number): void {
    this.#pack = row;
    this.#group = group;
    this.#actId = actId;
    this.init(row, isSoldOut);
  }

  override onclickChoose(): void {
    viewManage.shortLoad('view/shop/select_props', view => {
      const done = () => this.valid && this.view?.init();
      view.init(this.#pack.id, done, this.#group, ACTIVITY_MODE_TYPE.AUTO_SELECT_GIFT, this.#actId);
      void view.show();
    });
  }

  override onclickBuy(): void {
    const { id, extra } = this.#pack;
    if (isComposed(id, 'open')) this.onclickChoose();
    else if (extra === 1) watchVideo(VIDEO, () => this.#buy(), this.#actId);
    else this.#buy();
  }

  #buy(): void {
    playerData.shop.shopBuy(this.#pack, () => {
      if (this.valid) this.view?.init();
      const red = selectGifts().getRed() ? 1 : 0;
      overallEventTarget.emit('UpdateRedPoint', { type: RedPointType.activity, actId: this.#actId, red });
    });
  }
}
