import { eventOf } from '#features/activities/system-events';
import { SystemActiveType } from '#state/public-def/activities';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';

/** The activity in which strengthening succeeds more often, while it runs: its row in the tables. */
export function bonusActivity() {
  const activity = eventOf(SystemActiveType.strengthen);
  if (!activity || activity.endTime <= getSecond()) return undefined;
  return sysData.sysActivity?.activityConfigs.get(activity.actId);
}

/** What it adds to the chance at a level, in units of 100,000. */
export function strengtheningBonus(level: number): number {
  const [group = 0] = bonusActivity()?.clientData ?? [];
  const rows = sysData.sysActivity.activeActivitystrengthenMap.get(group) ?? [];
  return rows.find(row => (row.level ?? 0) === level)?.prob ?? 0;
}
