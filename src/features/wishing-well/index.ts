// An activity: the dearer the wish, the better the prizes. On the screen: 许愿池.

import { fetchRecord } from '#features/activities/records';
import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { ActivityWishingWellData } from './activity-wishing-well-data';
import type { WellRecord } from './rows';
import { type WellTables, wellTables } from './well';

declare module '#state/activities' {
  interface ActivityRecords {
    [ACTIVITY_MODE_TYPE.WISH]: WellRecord;
  }
}

/**
 * This adds types only. The functions themselves come from `tables` below, so the two have to stay
 * together.
 */
declare module '#features/activities/sys-activity-generic' {
  interface SysActivityGeneric extends WellTables {}
}

export default feature({
  player: { actWishingWellData: ActivityWishingWellData },
  activities: {
    [ACTIVITY_MODE_TYPE.WISH]: {
      page: 'view/activityWishingWellView',
      // A `select` of 0 means no choice yet. The maps start empty, so readers must take a missing
      // level or tier as 0.
      blank: () => ({ select: 0, consume: 0, lvTimes: {}, poolGet: {}, consumeGet: [] }),
      begin: fetchRecord,
      // The record is tested first because getRed takes a missing one for an unchosen great reward
      // and would report red.
      isRed: ({ actId }, record) => !!record && playerData.actWishingWellData.getRed(actId),
      tables: wellTables,
    },
  },
});
