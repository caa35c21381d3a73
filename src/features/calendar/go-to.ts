import type { ScheduleRow } from '#features/activities/rows';
import { checkActivityScheduleTime } from '#features/activities/schedule';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';

/** Leads to where an activity takes place, whatever the time; false, with the reason as a tip, while that is closed. */
export function enter({ gobuttonListID: functionId }: ScheduleRow): boolean {
  const { sysFuncOpen } = sysData;
  if (!functionId || !sysFuncOpen.IsOpenFunction(functionId, true)) return false;
  sysFuncOpen.goHome(functionId);
  return true;
}

/** Leads there only while it is on. */
export function goToActivity(row: ScheduleRow): boolean {
  if (!checkActivityScheduleTime(row)) {
    viewManage.showTips('活动未开启');
    return false;
  }
  return enter(row);
}
