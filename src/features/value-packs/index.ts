// An activity: gifts worth more than they cost. On the screen: 超值礼包.

import { hasFreeGift } from '#features/activities/gifts';
import { fetchRecord } from '#features/activities/records';
import { feature } from '#state/feature';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { sysData } from '#state/sys-data';
import { giftsOf } from './activity-great-value-gift-pack';
import type { PacksRow, ValuePacksRecord } from './packs';

declare module '#state/activities' {
  interface ActivityRecords {
    [ACTIVITY_MODE_TYPE.GREATVALUE_PACKAGE]: ValuePacksRecord;
  }
}

declare module '#features/activities/sys-activity-generic' {
  interface SysActivityGeneric {
    getActivityGenericShopRefByGroup(group: number): PacksRow | undefined;
  }
}

export default feature({
  activities: {
    [ACTIVITY_MODE_TYPE.GREATVALUE_PACKAGE]: {
      page: 'view/activity/activity_everyday/activity_greatvalue_giftpack',
      // Nothing bought yet: a gift without an entry in `buyGifts` has no purchases.
      blank: () => ({ buyGifts: {} }),
      begin: fetchRecord,
      isRed({ actId }, record) {
        // The first number of the client data names the group. Where the activity has no
        // configuration it becomes 0.
        const [group = 0] = sysData.sysActivity.activityConfigs.get(actId)?.clientData ?? [];
        // Without a record there is no dot, as the counts decide whether a free gift is still to
        // be had.
        return record && hasFreeGift(giftsOf(group), record.buyGifts);
      },
      // The table is optional and counts as empty when it is absent. If several rows share a
      // group, the first one is taken.
      tables: ({ activityGenericShopRef: rows = [] }) => ({
        getActivityGenericShopRefByGroup: group => rows.find(row => row.group === group),
      }),
    },
  },
});
