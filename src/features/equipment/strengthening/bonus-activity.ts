import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';

/** While it runs, strengthening succeeds more often. */
const BONUS = 4;

/** The activity's row in the tables, while it runs. */
export function bonusActivity() {
  const { activityActiveData } = playerData;
  const activity = activityActiveData?.getActiveActivity?.(BONUS);
  if (!activity || activity.endTime <= getSecond()) return undefined;
  return sysData.sysActivity?.activityConfigs.get(activity.actId);
}

/** What it adds to the chance at a level, in units of 100,000. */
export function strengtheningBonus(level: number): number {
  const [group = 0] = bonusActivity()?.clientData ?? [];
  const rows = sysData.sysActivity?.activeActivitystrengthenMap.get(group) ?? [];
  return rows.find(row => (row.level ?? 0) === level)?.prob ?? 0;
}
