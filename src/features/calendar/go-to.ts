import type { ScheduleRow } from '#features/activities/rows';
import { checkActivityScheduleTime } from '#features/activities/schedule';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';

/** Leads to where an activity takes place; false, with the reason as a tip, when the player cannot go there now. */
export function goToActivity(row: ScheduleRow): boolean {
  if (!checkActivityScheduleTime(row)) {
    viewManage.showTips('活动未开启');
    return false;
  }
  const { gobuttonListID: id } = row;
  if (!id) return false;
  const { sysFuncOpen } = sysData;
  const isOpen = sysFuncOpen.IsOpenFunction(id, true);
  if (isOpen) sysFuncOpen.goHome(id);
  return isOpen;
}
