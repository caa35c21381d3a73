import type { ActiveScoreRow } from '#features/activities/rows';
import { eventOf } from '#features/activities/system-events';
import { type Activity, activityRecord, groupOf } from '#state/activities';
import { tellActivityRed } from '#state/dots';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE, type SystemActiveType } from '#state/public-def/activities';
import { sysData } from '#state/sys-data';
import {
  calculateExactDaysBetweenTimestamps,
  decoded,
  getLocalStorage,
  getSecond,
  setLocalStorage,
} from '#state/utils';
import type { SystemEventRecord } from './rows';

declare module '#state/player-data' {
  interface PlayerData {
    activityActiveData: ActivityActiveData;
  }
}

/** In the order in which they are listed. */
export const ActiveTaskStatus = { FINISH: 0, NO_FINISH: 1, GET_REWARD: 2 } as const;
export type ActiveTaskStatus = (typeof ActiveTaskStatus)[keyof typeof ActiveTaskStatus];

/** The events whose details the player has looked at on this device. */
const SEEN = 'active_detail';

/** Events that pay for the use of one system. */
export class ActivityActiveData {
  /** Records lie with those of all activities. */
  getActiveData(actId: number): SystemEventRecord | undefined {
    return activityRecord(ACTIVITY_MODE_TYPE.SYSTEM_ACTIVE, actId);
  }

  setActiveData(actId: number, record: object | null | undefined): void {
    if (record) playerData.actAlchemyData[actId] = record;
  }

  /** 1 on the day on which it opened. */
  getActiveDay(actId: number): number {
    const openTime = playerData.activityData.activityOpenTimeMap.get(actId) ?? 0;
    return calculateExactDaysBetweenTimestamps(openTime * 1000, getSecond() * 1000) + 1;
  }

  // Rewards for the score of a day

  /** What the player has reached on the day of the task. */
  scoreFor(actId: number, { day }: ActiveScoreRow): number {
    return this.getActiveData(actId)?.dayScore?.[day - 1] ?? 0;
  }

  getActiveTaskStatus(actId: number, row: ActiveScoreRow): ActiveTaskStatus {
    if (this.scoreFor(actId, row) < (row.score ?? 0)) return ActiveTaskStatus.NO_FINISH;
    const isTaken = this.getActiveData(actId)?.dayGets?.includes(row.id);
    return isTaken ? ActiveTaskStatus.GET_REWARD : ActiveTaskStatus.FINISH;
  }

  checkDayActiveTaskRed(actId: number, day: number): boolean {
    if (!this.getActiveData(actId) || day > this.getActiveDay(actId)) return false;
    return tasksOf(actId)
      .filter(row => row.day === day)
      .some(row => this.getActiveTaskStatus(actId, row) === ActiveTaskStatus.FINISH);
  }

  /** Today's rewards alone: those of earlier days are only pointed out on the page itself. */
  checkActiveRed(actId: number): boolean {
    return this.checkDayActiveTaskRed(actId, this.getActiveDay(actId));
  }

  updateActiveRedPoint(actId: number): void {
    const isRed = this.checkActiveRed(actId);
    const activity = playerData.activityData.activityMap.get(actId);
    if (activity) activity.redPoint = Number(isRed);
    tellActivityRed(actId, isRed);
  }

  checkActiveDetailRed(actId: number): boolean {
    return !seen().includes(actId);
  }

  setActiveDetailRed(actId: number): void {
    if (this.checkActiveDetailRed(actId)) setLocalStorage(SEEN, JSON.stringify([...seen(), actId]));
  }

  // For the systems themselves

  /** The event that pays for a system; of several the last one. */
  getActiveActivity(system: SystemActiveType): Activity | undefined {
    return eventOf(system);
  }

  isActiveActivityOpen(system: SystemActiveType): boolean {
    const activity = this.getActiveActivity(system);
    return !!activity && getSecond() < (playerData.activityData.activityTimeMap.get(activity.actId) ?? 0);
  }
}

export const tasksOf = (actId: number): ActiveScoreRow[] =>
  sysData.sysActivity.activeActivityScoreMap.get(groupOf(actId)) ?? [];

const seen = (): number[] => decoded(getLocalStorage(SEEN), []);
