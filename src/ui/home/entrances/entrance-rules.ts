import type { Component } from '#engine/component';
import type { RedPointNotice } from '#state/event-payloads';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import type { EntranceRow } from '#state/tables/sys-func-open';
import { getWeightByOpenServerDay } from '#state/utils';
import { holders } from '../neighbours';

/** Entrances of these ids stay hidden while the host reviews the game. */
const HIDDEN_IN_REVIEW: ReadonlySet<number> = new Set([1, 4]);

export const isGroup = ({ type }: EntranceRow): boolean => type === 0;

/** The first activity of the entrance that runs; 0 for none. */
export function runningActivity({ activity = [] }: EntranceRow): number {
  return activity.find(id => holders().activityData?.activityMap.has(id)) ?? 0;
}

export function isOpenAndLive(row: EntranceRow): boolean {
  if (row.function && !sysData.sysFuncOpen.isFuncOpenHomeEnter(row.function)) return false;
  return !row.activity?.length || runningActivity(row) > 0;
}

function isClosed({ close = [] }: EntranceRow): boolean {
  return close.length > 0 && (sysData.classOf('sysActivity')?.checkMutilTask(close) ?? false);
}

/** Whether the feature behind a single entrance is there. What runs as an activity brings its own. */
function leadsSomewhere(row: EntranceRow): boolean {
  return isGroup(row) || !!row.activity?.length || sysData.sysFuncOpen.hasScreen(row.function ?? 0);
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

/** Calls in the next frame after something that entrances can have a dot for has changed. */
export function watchDots(owner: Component, update: () => void): void {
  const hear = ({ type }: RedPointNotice) => {
    if (playerData.homeEnterData.redPointCheckTypeList.includes(type)) owner.scheduleOnce(update);
  };
  overallEventTarget.on('UpdateRedPoint', hear, owner);
}
