import { gameApi } from '#startup/game-api';
import type { Activity } from '#state/activities';
import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { ActivitySailData } from './activity-sail-data';
import type { SailRecord } from './rows';
import { SysSail } from './sys-sail';

const { ROLE_SPRINT } = ACTIVITY_MODE_TYPE;

declare module '#state/activities' {
  interface ActivityRecords {
    [ACTIVITY_MODE_TYPE.ROLE_SPRINT]: SailRecord;
  }
}

async function begin(activity: Activity): Promise<void> {
  const { actSailData } = playerData;
  actSailData.begin(activity);
  const record = await gameApi.activityApi.requestActivityData<typeof ROLE_SPRINT>(activity.actId);
  if (record) actSailData.rewardRecord = record.rewardrecord ?? [];
}

export default feature({
  player: { actSailData: ActivitySailData },
  tables: { sysSail: SysSail },
  activities: {
    [ROLE_SPRINT]: {
      view: 'view/activitySailView',
      button: { isFixed: true },
      begin,
      isRed: () => playerData.actSailData.resHas().red === 1,
      recordCame: (_, { rewardrecord }) => {
        playerData.actSailData.rewardRecord = rewardrecord ?? [];
      },
      noticeCame: (actId, counts) => playerData.actSailData.updateData(actId, counts),
    },
  },
});
