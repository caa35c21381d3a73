import { fetchRecord } from '#features/activities/records';
import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { sysData } from '#state/sys-data';
import { chosenLevel } from './chosen-level';
import type { WellRecord } from './rows';
import { getCurrGreatReward, nextStep, type Well, wellReader } from './well';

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
        const group = sysData.sysActivity.activityConfigs.get(actId)?.clientData[0] ?? 0;
        const well = sysData.sysActGeneric.getWishingWellConfig(group, record.timeId);
        const [item, amount] = well.levels[0]?.cost ?? [0, Number.POSITIVE_INFINITY];
        const step = nextStep(well, record);
        return (
          playerData.bag.getAmount(item) >= amount ||
          !getCurrGreatReward(well, record) ||
          (well.greatReward.length > 1 && chosenLevel(actId) === 0) ||
          (!!step && record.consume >= step.condition)
        );
      },
      tables: configuration => ({ getWishingWellConfig: wellReader(configuration) }),
    },
  },
});
