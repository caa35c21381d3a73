// An activity after servers have merged: boxes to choose and draw from. On the screen: 合服宝箱.

import { fetchRecord } from '#features/activities/records';
import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { sysData } from '#state/sys-data';
import { groupBy } from '#state/utils';
import { type BoxDrawRecord, isSure, type PrizeBoxRow } from './rows';

/**
 * Ties the activity's mode to the type of its record, so that `isRed` and the page get `luck`
 * typed.
 */
declare module '#state/activities' {
  interface ActivityRecords {
    [ACTIVITY_MODE_TYPE.SELECT_BOX_ACTIVITY]: BoxDrawRecord;
  }
}

/**
 * `prizeBoxes` is filled by `tables` below.
 */
declare module '#features/activities/sys-activity-generic' {
  interface SysActivityGeneric {
    prizeBoxes: ReadonlyMap<number, readonly PrizeBoxRow[]>;
  }
}

export default feature({
  activities: {
    [ACTIVITY_MODE_TYPE.SELECT_BOX_ACTIVITY]: {
      page: 'view/activityMergeServersPrizeDraw',
      // A player who hasn't drawn has no counts; readers take a missing box as 0.
      blank: () => ({ luck: {} }),
      begin: fetchRecord,
      // Red only if some box is sure to bring a special prize and one draw of it can be paid. With
      // a `luck` of 80 that starts at 79 recorded draws.
      isRed({ actId }, record) {
        const [group = 0] = sysData.sysActivity.activityConfigs.get(actId)?.clientData ?? [];
        const boxes = sysData.sysActGeneric.prizeBoxes.get(group) ?? [];
        return (
          record &&
          boxes.some(
            box => isSure(record, box) && box.cost && playerData.bag.getAmount(box.cost[0]) >= box.cost[1],
          )
        );
      },
      // Grouped here, so that an activity finds its boxes by its group number; without the table
      // the map is empty.
      tables: ({ activityGenericBoxRef: boxes = [] }) => ({
        prizeBoxes: groupBy(boxes, ({ group }) => group),
      }),
    },
  },
});
