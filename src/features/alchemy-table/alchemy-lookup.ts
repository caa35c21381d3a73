/*
 * Indexes the three alchemy tables and finds the rows that fit a player's record.
 * `readAlchemyTables` builds the maps from the configuration, and the lookups reach them through
 * `sysData.sysActGeneric`. Both sides build their keys as JSON text, so the order of the parts
 * must stay the same in both. Pools count from 0 in the record and from 1 in the tables; the
 * lookups do the conversion.
 */
import { groupOf } from '#state/activities';
import { sysData } from '#state/sys-data';
import type { Configuration } from '#state/tables/configuration';
import { groupBy } from '#state/utils/lists';
import type { AlchemyRecord, AlchemyRow, GrandPrizeRow, PoolRow } from './rows';

/** Keys are the JSON text of [group, areaDay], with the number of the pool between them for its own tables. */
interface AlchemyTables {
  getActivityGenericRotateRefByKey(key: string): PoolRow | undefined;
  getActivityGenericRotateRewardRefByKey(key: string): GrandPrizeRow | undefined;
  getActivityGenericRotateConfigRefByKey(key: string): AlchemyRow | undefined;
}

/**
 * Merges the getters into the shared type, which lets the lookups below call them on
 * `sysActGeneric`.
 */
declare module '#features/activities/sys-activity-generic' {
  interface SysActivityGeneric extends AlchemyTables {}
}

export function readAlchemyTables({
  activityGenericRotateRef = [],
  activityGenericRotateRewardRef = [],
  activityGenericRotateConfigRef = [],
}: Configuration): AlchemyTables {
  // For group 7, pool 2 and day 1 the key is "[7,2,1]". The day has to match exactly, as a map
  // knows no nearest key.
  const ofPool = ({ group, pool, areaDay }: PoolRow | GrandPrizeRow) =>
    JSON.stringify([group, pool, areaDay]);
  const pools = groupBy(activityGenericRotateRef, ofPool);
  const prizes = groupBy(activityGenericRotateRewardRef, ofPool);
  const rows = groupBy(activityGenericRotateConfigRef, ({ group, areaDay }) =>
    JSON.stringify([group, areaDay]),
  );
  // Of several rows with the same key the first one counts; an unknown key gives undefined.
  return {
    getActivityGenericRotateRefByKey: key => pools.get(key)?.[0],
    getActivityGenericRotateRewardRefByKey: key => prizes.get(key)?.[0],
    getActivityGenericRotateConfigRefByKey: key => rows.get(key)?.[0],
  };
}

/** Pools count from 0 here, as in the record. */
export const poolOf = (actId: number, { areaDay }: AlchemyRecord, pool: number): PoolRow | undefined =>
  sysData.sysActGeneric.getActivityGenericRotateRefByKey(JSON.stringify([groupOf(actId), pool + 1, areaDay]));

/**
 * Pool 0 of the record reads the row of pool 1. A missing row gives an empty list, so callers can
 * index or list the result without a check.
 */
export const grandPrizesOf = (
  actId: number,
  { areaDay }: AlchemyRecord,
  pool: number,
): GrandPrizeRow['reward'] =>
  sysData.sysActGeneric.getActivityGenericRotateRewardRefByKey(
    JSON.stringify([groupOf(actId), pool + 1, areaDay]),
  )?.reward ?? [];

/**
 * These rows hold for the whole table, so their key has no pool in it.
 */
export const helpOf = (actId: number, { areaDay }: AlchemyRecord): number | undefined =>
  sysData.sysActGeneric.getActivityGenericRotateConfigRefByKey(JSON.stringify([groupOf(actId), areaDay]))
    ?.desc;
