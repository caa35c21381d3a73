import { activityKind } from '#state/activities';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import type { EntranceRow } from '#state/tables/sys-func-open';
import { checkMutilTask } from '#state/tables/task-conditions';
import { getWeightByOpenServerDay } from '#state/utils';

/** Entrances of these ids stay hidden while the host reviews the game. */
const HIDDEN_IN_REVIEW: ReadonlySet<number> = new Set([1, 4]);

export const isGroup = ({ type }: EntranceRow): boolean => type === 0;

/** The first activity of the entrance that runs; 0 for none. */
export function runningActivity({ activity = [] }: EntranceRow): number {
  return activity.find(id => playerData.activityData?.activityMap.has(id)) ?? 0;
}

export function isOpenAndLive(row: EntranceRow): boolean {
  if (row.function && !sysData.sysFuncOpen.isFuncOpenHomeEnter(row.function)) return false;
  return !row.activity?.length || runningActivity(row) > 0;
}

function isClosed({ close = [] }: EntranceRow): boolean {
  return close.length > 0 && checkMutilTask(close);
}

/** Whether the feature behind a single entrance is there. */
function leadsSomewhere(row: EntranceRow): boolean {
  if (isGroup(row)) return true;
  if (!row.activity?.length) return sysData.sysFuncOpen.hasScreen(row.function ?? 0);
  return (
    activityKind(playerData.activityData?.activityMap.get(runningActivity(row))?.actType ?? 0) !== undefined
  );
}

/** The rule for entrances of all levels. A group counts by its own row alone. */
export function isShown(row: EntranceRow): boolean {
  return isOpenAndLive(row) && !isClosed(row) && leadsSomewhere(row);
}

/** What a group leads to, one level further down. */
export function childrenOf(row: EntranceRow, level: number): EntranceRow[] {
  const { sysFuncOpen } = sysData;
  if (!isGroup(row)) return [];
  return level === 1
    ? sysFuncOpen.getHomeEnterLevel2ByType(row.id)
    : sysFuncOpen.getHomeEnterLevel3ByType(row.id);
}

/** Those that the player finds on a level, in their order. A group needs something to lead to. */
export function shownEntrances(rows: readonly EntranceRow[], level: number): EntranceRow[] {
  return rows
    .filter(row => !(playerData.isReview && level === 2 && HIDDEN_IN_REVIEW.has(row.id)))
    .filter(
      row => isShown(row) && (!isGroup(row) || shownEntrances(childrenOf(row, level), level + 1).length > 0),
    )
    .sort((a, b) => getWeightByOpenServerDay(a.weight) - getWeightByOpenServerDay(b.weight));
}
