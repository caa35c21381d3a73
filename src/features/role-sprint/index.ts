// An activity: gifts for new heroes. On the screen: 启航馈赠.

import { gameApi } from '#startup/game-api';
import type { Activity } from '#state/activities';
import { DRD } from '#state/drd';
import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { getSecond } from '#state/utils';
import { closeAtEnd } from '#ui/activities/activity-page';
import { viewManage } from '#ui/views/view-manage';
import { ActivitySailData } from './activity-sail-data';
import type { SailRecord } from './rows';
import { SysSail } from './sys-sail';

/**
 * A constant of its own, because typeof ROLE_SPRINT serves as a type argument below.
 */
const { ROLE_SPRINT } = ACTIVITY_MODE_TYPE;

declare module '#state/activities' {
  interface ActivityRecords {
    [ACTIVITY_MODE_TYPE.ROLE_SPRINT]: SailRecord;
  }
}

async function begin(activity: Activity): Promise<void> {
  const { actSailData } = playerData;
  // Name and end time are set before the request, so they stand while the record is still on its
  // way.
  actSailData.begin(activity);
  const record = await gameApi.activityApi.requestActivityData<typeof ROLE_SPRINT>(activity.actId);
  // Without a record rewardRecord stays as it was, and while that is null stateOf calls nothing
  // claimable. A record without a list counts as no gift taken yet.
  if (record) actSailData.rewardRecord = record.rewardrecord ?? [];
}

/** Ends the activity at its time. */
function setSailTime(): number {
  const { activityId, endTime } = playerData.actSailData;
  const left = Math.max(0, endTime - getSecond());
  // An endTime of 0 means not running, so nothing is closed then. With an endTime of 1,000 the
  // function gives 10 at second 990, and 0 at second 1,000, when it also closes the activity.
  if (endTime > 0 && left === 0) {
    // Cleared before closing, so that the next call does not close it a second time.
    playerData.actSailData.endTime = 0;
    playerData.activityData.activityListView?.closeActivity(activityId);
  }
  return left;
}

function open(): void {
  viewManage.shortLoad(DRD.viewObject.activitySailView, view => {
    view.init(playerData.actSailData.activityId);
    view.show();
    closeAtEnd(view, playerData.actSailData.activityId);
  });
}

export default feature({
  sideButtons: {
    101: {
      press: open,
      timeLeft: setSailTime,
      dot: () => playerData.actSailData.resHas().red === 1,
      title: () => playerData.actSailData.actName,
    },
  },
  player: { actSailData: ActivitySailData },
  tables: { sysSail: SysSail },
  activities: {
    [ROLE_SPRINT]: {
      view: 'view/activitySailView',
      button: { isFixed: true },
      blank: () => ({ rewardrecord: [] }),
      begin,
      isRed: () => playerData.actSailData.resHas().red === 1,
      ignoresFlag: true,
      recordCame: (_, { rewardrecord }) => {
        playerData.actSailData.rewardRecord = rewardrecord ?? [];
      },
      noticeCame: (actId, counts) => playerData.actSailData.updateData(actId, counts),
    },
  },
});
