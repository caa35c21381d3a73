import { fetchRecord } from '#features/activities/records';
import { groupOf } from '#state/activities';
import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { Functions } from '#state/public-def/functions';
import { ActivityRankPromoteData, runningSprints } from './activity-rank-promote-data';
import type { SprintRecord } from './rows';
import { SysActivityRankPromote } from './sys-activity-rank-promote';

declare module '#state/activities' {
  interface ActivityRecords {
    [ACTIVITY_MODE_TYPE.RANK]: SprintRecord;
  }
}

const isRed = (groupId: number, actId: number) => playerData.actRankPromote.redActivityById(groupId, actId);

export default feature({
  player: { actRankPromote: ActivityRankPromoteData },
  tables: { sysActRankPromote: SysActivityRankPromote },
  dots: {
    [Functions.RANK_SPRINT]: () =>
      runningSprints().some(({ group, activity }) => isRed(group.id, activity.id)),
  },
  activities: {
    [ACTIVITY_MODE_TYPE.RANK]: {
      view: 'view/activityRankPromoteView',
      begin: fetchRecord,
      isRed: ({ actId }, record) => record && isRed(groupOf(actId), actId),
    },
  },
});
