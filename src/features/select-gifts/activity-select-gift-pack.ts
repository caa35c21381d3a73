import { ref } from '#engine/refs';
import { playerData } from '#state/player-data';
import { _ShopType } from '#state/public-def/shops';
import { getSecond } from '#state/server-time';
import { sysData } from '#state/sys-data';
import { getTimeDayString } from '#state/time-texts';
import { TimedPage } from '#ui/activities/timed-page';
import type { ShopRow } from '#ui/common/shop/shop-row';
import { RowList } from '#ui/kit/row-list';
import { selectGifts } from './activity-select-gift-pack-data';
import { ActivitySelectGiftPackItem } from './activity-select-gift-pack-item';

/** Gift packs that the player composes. */
export class ActivitySelectGiftPack extends TimedPage {
  parentNode = ref(RowList);

  override init(parentActId: number, actId: number): void {
    selectGifts().actId = actId;
    super.init(parentActId, actId);
    void selectGifts().requestInfo(actId);
  }

  /** What is sold out comes last. */
  override refresh(): void {
    const isSoldOut = ({ id, quota, quotaNumber }: ShopRow) =>
      quota > 0 && selectGifts().getBuyNum(id) >= quotaNumber;
    const packs = sysData.sysShop.findByTypeShopRef(_ShopType.SELECT);
    const rows = [...packs.filter(row => !isSoldOut(row)), ...packs.filter(isSoldOut)];
    this.parentNode.showRows(rows, ActivitySelectGiftPackItem, (item, row) => {
      item.view = { init: () => this.refresh() };
      item.offer(row, isSoldOut(row), this.group, this._actId);
    });
  }

  override refreshTimeTxt = (): void => {
    const left = (playerData.activityData.activityTimeMap.get(this._actId) ?? 0) - getSecond();
    this.timeTxt.text = left > 0 ? `活动倒计时：${getTimeDayString(left)}` : '已结束';
  };
}
