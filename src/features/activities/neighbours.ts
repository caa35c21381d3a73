import { type PlayerData, playerData } from '#state/player-data';
import type { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { type SysData, sysData } from '#state/sys-data';

interface RunningActivity {
  actType: number;
  redPoint?: number;
}

interface Holders {
  /** By the activity's id, in the order of the list. */
  activityData: { activityMap: ReadonlyMap<number, RunningActivity> };
}

interface Tables {
  sysActivity: { activityConfigs: ReadonlyMap<number, { modelId: ACTIVITY_MODE_TYPE }> };
}

/** What this folder reads of the list of activities and of their tables; absent until their feature is plugged in. */
export const holders = (): PlayerData & Partial<Holders> => playerData;

export const tables = (): SysData & Partial<Tables> => sysData;
