// An activity: the dearer the wish, the better the prizes. On the screen: 许愿池.

import { fetchRecord } from '#features/activities/records';
import { groupOf } from '#state/activities';
import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { sysData } from '#state/sys-data';
import { chosenLevel } from './chosen-level';
import type { WellRecord } from './rows';
import { getCurrGreatReward, getRaceCopies, nextStep, type Well, wellReader } from './well';

declare module '#state/activities' {
  interface ActivityRecords {
    [ACTIVITY_MODE_TYPE.WISH]: WellRecord;
  }
}

declare module '#features/activities/sys-activity-generic' {
  interface SysActivityGeneric {
    getWishingWellConfig(group: number, timeId: number): Well;
  }
}

export default feature({
  activities: {
    [ACTIVITY_MODE_TYPE.WISH]: {
      page: 'view/activityWishingWellView',
      begin: fetchRecord,
      isRed({ actId }, record) {
        if (!record) return false;
        const group = groupOf(actId);
        const well = sysData.sysActGeneric.getWishingWellConfig(group, record.timeId);
        const canWish = well.levels.some(
          level =>
            playerData.bag.getAmount(level.cost[0]) >= level.cost[1] &&
            getRaceCopies(well, record, level) > 0,
        );
        const step = nextStep(well, record);
        return (
          canWish ||
          !getCurrGreatReward(well, record) ||
          (well.greatReward.length > 1 && chosenLevel(actId) === 0) ||
          (!!step && record.consume >= step.condition)
        );
      },
      tables: configuration => ({ getWishingWellConfig: wellReader(configuration) }),
    },
  },
});
