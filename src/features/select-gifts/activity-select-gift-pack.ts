/*
 * Lists the activity's packs on a timed page with a countdown. The page shares the activity's id
 * with its items through selectGiftPackData, where purchases are counted. A recharge, a new day or
 * an item's own callback leads to refresh, which works out anew what is sold out and in which
 * order the rows stand.
 */
import { ref } from '#engine/refs';
import { secondsLeftIn } from '#state/activities';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { _ShopType } from '#state/public-def/shops';
import { sysData } from '#state/sys-data';
import { getTimeDayString, putLast } from '#state/utils';
import { TimedPage } from '#ui/activities/timed-page';
import type { ShopRow } from '#ui/common/shop/shop-row';
import { countDown } from '#ui/kit/count-down';
import { RowList } from '#ui/kit/row-list';
import { ActivitySelectGiftPackItem } from './activity-select-gift-pack-item';

/** Gift packs that the player composes. */
export class ActivitySelectGiftPack extends TimedPage {
  parentNode = ref(RowList);

  override onLoad(): void {
    super.onLoad();
    for (const event of ['RechargeSuccess', 'updateDayAlarmClock'] as const)
      overallEventTarget.on(event, this.refresh, this);
  }

  override init(parentActId: number, actId: number): void {
    // Stored first, because getBuyNum finds the activity's record by this id; a refresh with the
    // old one would count the purchases of another activity.
    playerData.selectGiftPackData.actId = actId;
    super.init(parentActId, actId);
    void playerData.selectGiftPackData.requestInfo(actId);
  }

  /** What is sold out comes last. */
  override refresh(): void {
    // A quota of 0 means no limit. Otherwise a pack with quotaNumber 3 is sold out from the third
    // purchase on.
    const isSoldOut = ({ id, quota, quotaNumber }: ShopRow) =>
      quota > 0 && playerData.selectGiftPackData.getBuyNum(id) >= quotaNumber;
    const packs = sysData.sysShop.findByTypeShopRef(_ShopType.SELECT);
    const rows = putLast(packs, isSoldOut);
    this.parentNode.showRows(rows, ActivitySelectGiftPackItem, (item, row) => {
      // Calling init on this object redraws the whole list, not just one item, since a purchase
      // can move its row to the end.
      item.pack.view = { init: () => this.refresh() };
      item.init(row, isSoldOut(row), this.group, this._actId);
    });
  }

  override refreshTimeTxt(): void {
    const words = (left: number) => (left > 0 ? `活动倒计时：${getTimeDayString(left)}` : '已结束');
    countDown(this.timeTxt, () => secondsLeftIn(this._actId), words);
  }
}
