/*
 * Indexes the floor and pool rows of the configuration, so that floors can be looked up by a
 * composite key or by group, and pools by id. floorOf and floorsOf turn an activity id and a
 * player's record into such a look-up: groupOf gives the group, and the record's areaDay has to
 * equal a row's timeId. The floor row found then leads to its pool through greatReward.
 */
import { groupOf } from '#state/activities';
import { sysData } from '#state/sys-data';
import type { Configuration } from '#state/tables/configuration';
import { groupBy } from '#state/utils/lists';
import type { HuntFloorRow, HuntPoolRow, HuntRecord } from './rows';

interface HuntTables {
  /** The key is the JSON text of [group, floor, areaDay]. */
  getActivityGenericTreasureHuntRewardRefByKey(key: string): HuntFloorRow | undefined;
  getActivityGenericTreasureHuntRewardRefByGroup(group: number): readonly HuntFloorRow[];
  getActivityGenericTreasureHuntPoolRefById(id: number): HuntPoolRow | undefined;
}

declare module '#features/activities/sys-activity-generic' {
  interface SysActivityGeneric extends HuntTables {}
}

export function readHuntTables({
  activityGenericTreasureHuntRewardRef = [],
  activityGenericTreasureHuntPoolRef = [],
}: Configuration): HuntTables {
  // A Map compares arrays by identity, so the three numbers are joined to text. floorOf has to
  // build the same text in the same order: group 3, floor 8, day 1 is "[3,8,1]".
  const floors = groupBy(activityGenericTreasureHuntRewardRef, ({ group, floor, timeId }) =>
    JSON.stringify([group, floor, timeId]),
  );
  const groups = groupBy(activityGenericTreasureHuntRewardRef, ({ group }) => group);
  const pools = new Map(activityGenericTreasureHuntPoolRef.map(row => [row.id, row]));
  return {
    getActivityGenericTreasureHuntRewardRefByKey: key => floors.get(key)?.[0],
    getActivityGenericTreasureHuntRewardRefByGroup: group => groups.get(group) ?? [],
    getActivityGenericTreasureHuntPoolRefById: id => pools.get(id),
  };
}

export const floorOf = (actId: number, { areaDay }: HuntRecord, floor: number): HuntFloorRow | undefined =>
  sysData.sysActGeneric.getActivityGenericTreasureHuntRewardRefByKey(
    JSON.stringify([groupOf(actId), floor, areaDay]),
  );

/**
 * The day has to match exactly: with areaDay 1, a row whose timeId is 8 is left out.
 */
export const floorsOf = (actId: number, { areaDay }: HuntRecord): HuntFloorRow[] =>
  sysData.sysActGeneric
    .getActivityGenericTreasureHuntRewardRefByGroup(groupOf(actId))
    .filter(({ timeId }) => timeId === areaDay);

/**
 * An id without a pool gives an empty list, so callers need no check of their own.
 */
export const poolOf = ({ greatReward }: HuntFloorRow): HuntPoolRow['reward'] =>
  sysData.sysActGeneric.getActivityGenericTreasureHuntPoolRefById(greatReward)?.reward ?? [];
