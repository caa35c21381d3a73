// An activity: floors of bosses with rewards. On the screen: 庆典魔王.

import { fetchRecord } from '#features/activities/records';
import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { groupBy } from '#state/utils';
import { ActivityMSCelebrationClgData } from './celebration-data';
import type { BossState, CelebrationConfig, CelebrationFloor, CelebrationRecord } from './rows';

/**
 * Ties the mode to its record type, so that activityRecord gives a CelebrationRecord for it
 * without a cast.
 */
declare module '#state/activities' {
  interface ActivityRecords {
    [ACTIVITY_MODE_TYPE.BOSS_ACTIVITY]: CelebrationRecord;
  }
}

declare module '#features/activities/sys-activity-generic' {
  interface SysActivityGeneric {
    activityCelebrationConfigRef: CelebrationConfig;
    activityCelebrationleveMap: ReadonlyMap<number, readonly CelebrationFloor[]>;
  }
}

export default feature({
  player: { actMSCelebrationClgData: ActivityMSCelebrationClgData },
  activities: {
    [ACTIVITY_MODE_TYPE.BOSS_ACTIVITY]: {
      page: 'view/activityMergeServersCelebrationClgView',
      // No challenge used and no floor claimed; lvRecord must be an object, since the reward check
      // indexes it directly.
      blank: () => ({ count: 0, totalHurt: 0, lvRecord: {} }),
      begin: fetchRecord,
      // Without a record there is no red point, although the count alone would then read as all
      // challenges left.
      isRed({ actId }, record) {
        const data = playerData.actMSCelebrationClgData;
        return record && (data.checkMSCelebrationClgRed(actId) || data.checkMSCelebrationClgRewardRed(actId));
      },
      // Keeps the present floor up to date outside the page as well, so that a waiting reward can
      // be noticed while the page is closed.
      noticeCame: (actId, notice) => playerData.actMSCelebrationClgData.takeBoss(actId, notice as BossState),
      // The flat rows become a map from group to floors, the form in which floorsOf reads them.
      // Missing rows give an empty map instead of an error.
      tables: ({ activityCelebrationConfigRef, activityCelebrationleveRef = [] }) => ({
        activityCelebrationConfigRef,
        activityCelebrationleveMap: groupBy(activityCelebrationleveRef, ({ group }) => group),
      }),
    },
  },
});
