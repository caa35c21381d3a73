import type { TaskRow } from '#features/tasks/sys-codex';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { getActivityOpenDay } from '#state/utils';
import { claimKey } from './day-tasks';

/** None when the activity runs longer than its table. */
export function tasksOfToday(actId: number): TaskRow[] {
  const { sysActivity, sysActGeneric, sysCodex } = sysData;
  const [group = 0] = sysActivity.activityConfigs.get(actId)?.clientData ?? [];
  const day = getActivityOpenDay(playerData.activityData.activityOpenTimeMap.get(actId) ?? 0);
  const ids = sysActGeneric.getActivityGenericDailyTaskRefByKey(claimKey(group, day))?.task ?? [];
  return ids.flatMap(id => sysCodex.findById(id) ?? []);
}
