/*
 * Shows the gifts of one group together with how often each has been bought. The group of the page
 * leads to a row of the shop's table, and the player's record supplies the counts.
 */
import { ref } from '#engine/refs';
import { showGifts } from '#features/activities/gifts';
import { activityRecord } from '#state/activities';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { sysData } from '#state/sys-data';
import { TimedPage } from '#ui/activities/timed-page';
import { RowList } from '#ui/kit/row-list';

const BUY = 1;

/** Gifts that are worth more than they cost. */
export class ActivityGreatValueGiftPack extends TimedPage {
  content = ref(RowList);

  override refresh(): void {
    const { _actId: actId } = this;
    const record = activityRecord(ACTIVITY_MODE_TYPE.GREATVALUE_PACKAGE, actId);
    // Until the record is there the list is left as it is.
    if (!record) return;
    showGifts(this.content, {
      actId,
      buyOption: BUY,
      counts: record.buyGifts,
      gifts: giftsOf(this.group),
      hasUnit: true,
    });
  }
}

/**
 * A group without a row gives an empty list. The dot of the activity uses this too, so page and
 * dot judge the same gifts.
 */
export const giftsOf = (group: number): readonly number[] =>
  sysData.sysActGeneric.getActivityGenericShopRefByGroup(group)?.gift ?? [];
