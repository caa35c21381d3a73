/*
 * Indexes the star tables and finds the rows that hold for one player's activity. readStarTables
 * builds the maps once from the configuration and returns getters over them, which are reached
 * through sysActGeneric. starTablesOf then joins the group from the activity's configuration with
 * the areaDay of the record into a key and asks those getters.
 */
import type { MilestoneRow, PrizeDrawRecord, PrizeRow } from '#features/prize-draws/rows';
import { sysData } from '#state/sys-data';
import type { Configuration } from '#state/tables/configuration';
import { groupBy } from '#state/utils/lists';
import type { StarRankRow, StarRow } from './rows';

/** Keys are the JSON text of [group, areaDay]. */
interface StarTables {
  getActivityGenericStarRefByGroup(key: string): StarRow | undefined;
  getActivityGenericStarRewardRefByGroup(key: string): readonly PrizeRow[] | undefined;
  getActivityGenericStarRechargeRefByGroup(key: string): readonly MilestoneRow[] | undefined;
  getActivityGenericStarRankRefByGroup(group: number): readonly StarRankRow[] | undefined;
}

/**
 * Declares the getters on the shared tables object, so that starTablesOf can call them there with
 * their types.
 */
declare module '#features/activities/sys-activity-generic' {
  interface SysActivityGeneric extends StarTables {}
}

/**
 * Group 5 on areaDay 1 gives "[5,1]". A Map compares arrays by identity, so the array itself would
 * never be found again.
 */
const keyOf = ({ group, areaDay }: { group: number; areaDay: number }) => JSON.stringify([group, areaDay]);

/**
 * A table that is absent counts as empty, and its getter then finds nothing.
 */
export function readStarTables({
  activityGenericStarRef = [],
  activityGenericStarRewardRef = [],
  activityGenericStarRechargeRef = [],
  activityGenericStarRankRef = [],
}: Configuration): StarTables {
  // One row for a key: if two rows share it, the later one wins. The prizes and milestones below
  // keep all rows of a key.
  const stars = new Map(activityGenericStarRef.map(row => [keyOf(row), row]));
  const prizes = groupBy(activityGenericStarRewardRef, keyOf);
  const milestones = groupBy(activityGenericStarRechargeRef, keyOf);
  const ranks = groupBy(activityGenericStarRankRef, ({ group }) => group);
  return {
    getActivityGenericStarRefByGroup: key => stars.get(key),
    getActivityGenericStarRewardRefByGroup: key => prizes.get(key),
    getActivityGenericStarRechargeRefByGroup: key => milestones.get(key),
    getActivityGenericStarRankRefByGroup: group => ranks.get(group),
  };
}

/** What holds for a player's run of the activity. */
export function starTablesOf(actId: number, { areaDay }: PrizeDrawRecord) {
  const { sysActGeneric: tables, sysActivity } = sysData;
  // The group is the first entry of clientData; an unknown activity or an empty list falls back to
  // 0.
  const [group = 0] = sysActivity.activityConfigs.get(actId)?.clientData ?? [];
  const key = keyOf({ group, areaDay });
  // The lists fall back to empty ones, but star may be undefined, so callers have to check it.
  return {
    star: tables.getActivityGenericStarRefByGroup(key),
    prizes: tables.getActivityGenericStarRewardRefByGroup(key) ?? [],
    milestones: tables.getActivityGenericStarRechargeRefByGroup(key) ?? [],
  };
}
