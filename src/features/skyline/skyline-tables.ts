/*
 * Turns the raw skyline tables into the lookups that the shared activity tables gain through the
 * declaration below. Squares, rewards and tasks are grouped once, when the configuration is read,
 * and the getters then only look a group up.
 */
import type { MinigameTaskRow } from '#features/minigames/tasks';
import type { Configuration } from '#state/tables/configuration';
import { groupBy } from '#state/utils/lists';
import type { ProgressRow, SkylineCost, SquareRow } from './rows';

interface SkylineTables {
  /** The board's activity. */
  skylineId: number;
  skylineCost: SkylineCost | undefined;
  getSkylineRewardByGroup(group: number): readonly ProgressRow[];
  getSkylineTaskByGroup(group: number): readonly MinigameTaskRow[];
  getCurrSkyLineMapRef(group: number): readonly SquareRow[];
}

declare module '#features/activities/sys-activity-generic' {
  interface SysActivityGeneric extends SkylineTables {}
}

export function readSkylineTables({
  activityGenericSkylineMapRef: squares = [],
  activityGenericSkylineRewardRef: rewards = [],
  activityGenericSkylineTaskRef: tasks = [],
  activityGenericSkylineCostRef: skylineCost,
}: Configuration): SkylineTables {
  const groupOf = ({ group }: { group: number }) => group;
  const [ofSquares, ofRewards, ofTasks] = [
    groupBy(squares, groupOf),
    groupBy(rewards, groupOf),
    groupBy(tasks, groupOf),
  ];
  return {
    skylineId: 0,
    skylineCost,
    // A group without rows gives an empty list, so callers can filter or index without a check; a
    // square taken from it is undefined, as `emitLvChange` allows for.
    getSkylineRewardByGroup: group => ofRewards.get(group) ?? [],
    getSkylineTaskByGroup: group => ofTasks.get(group) ?? [],
    getCurrSkyLineMapRef: group => ofSquares.get(group) ?? [],
  };
}
