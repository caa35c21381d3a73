import { type Activity, groupOf } from '#state/activities';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE, type SystemActiveType } from '#state/public-def/activities';
import { sysData } from '#state/sys-data';

/** The event that pays for the use of a system; of several the last one. */
export function eventOf(system: SystemActiveType): Activity | undefined {
  const running = [...(playerData.activityData?.activityMap.values() ?? [])];
  return running.findLast(
    ({ actId, actType }) =>
      actType === ACTIVITY_MODE_TYPE.SYSTEM_ACTIVE &&
      sysData.sysActivity.activeActivityMap.get(groupOf(actId))?.activityType === system,
  );
}
