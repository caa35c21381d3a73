/*
 * Finds the sprints that run and answers what the player can take in them. `runningSprints` joins
 * each group with its activity and with the times in `playerData.activityData`; the class looks up
 * the player's record by activity id and judges it with the rules from `rounds`. Groups and
 * activities have ids of their own, so methods that need both the tables and the record take or
 * look up both.
 */
import type { ActivityRow } from '#features/activities/rows';
import { activityRecord, renewActivity } from '#state/activities';
import { tellActivityRed } from '#state/dots';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { sysData } from '#state/sys-data';
import { TaskState } from '#state/task-progress';
import { changeNumToK, getSecond } from '#state/utils';
import { shownTasks, stateOf } from './rounds';
import type { SprintGroupRow, SprintRankRow, SprintRecord } from './rows';

/**
 * Adds the field to the type only; it creates no object.
 */
declare module '#state/player-data' {
  interface PlayerData {
    actRankPromote: ActivityRankPromoteData;
  }
}

export interface Sprint {
  group: SprintGroupRow;
  activity: ActivityRow;
  openTime: number;
  endTime: number;
}

/** Those that run and have not ended, in the order of their groups. */
export function runningSprints(): Sprint[] {
  const { activityOpenTimeMap, activityTimeMap } = playerData.activityData;
  return sysData.sysActRankPromote.groupRef.flatMap(group => {
    const activity = sysData.sysActivity.getActCommonVoByClientId(group.id, ActivityRankPromoteData.modelId);
    // Without an activity or a known end the time falls back to 0, which counts as over.
    const endTime = activityTimeMap.get(activity?.id ?? 0) ?? 0;
    // A sprint whose end equals the current second is left out too. The empty array makes
    // `flatMap` skip the group, while the plain object below becomes one entry.
    if (!activity || endTime <= getSecond()) return [];
    return { group, activity, openTime: activityOpenTimeMap.get(activity.id) ?? 0, endTime };
  });
}

/** What a place takes, in words. */
export const conditionOf = ({ text, condition }: SprintRankRow): string =>
  text.replace('#{1}', changeNumToK(condition, 0));

/** How far the player is in the sprints. */
export class ActivityRankPromoteData {
  static readonly modelId = ACTIVITY_MODE_TYPE.RANK;

  getActMsgVo(actId: number): SprintRecord | undefined {
    return activityRecord(ACTIVITY_MODE_TYPE.RANK, actId);
  }

  setActMsgVo(
    actId: number,
    round = 1,
    condition = 0,
    taskGets: number[] = [],
    giftTimes: Record<number, number> = {},
    tellsRed = false,
  ): void {
    // The whole record is replaced, not merged: what a caller leaves out goes back to its default,
    // such as round 1 or no gifts bought. The dot is told afterwards, since it is worked out from
    // the record.
    playerData.actAlchemyData[actId] = { round, condition, taskGets, giftTimes } satisfies SprintRecord;
    if (tellsRed) this.#tellRed(actId);
  }

  /** Something can be taken there. */
  redActivityById(groupId: number, actId: number): boolean {
    // Without a record nothing counts as claimable, so the dot stays off.
    const record = this.getActMsgVo(actId);
    const { sysActRankPromote } = sysData;
    return (
      !!record &&
      shownTasks(sysActRankPromote, groupId, record.round).some(
        row => stateOf(sysActRankPromote, row, record) === TaskState.claimable,
      )
    );
  }

  /** Whether the sprint is on. The player may have got on there, which the server alone knows. */
  checkRankPromoteOpenAndRedUp(groupId: number): boolean {
    const sprint = runningSprints().find(({ group }) => group.id === groupId);
    // Only starts the renewal. The return value tells whether the sprint runs, not whether
    // anything new has come.
    if (sprint) renewActivity(sprint.activity.id);
    return sprint !== undefined;
  }

  /** The first sprint whose gift for nothing has not been taken. */
  getFirstOpenWefareRed(): { red: boolean; cid: number } {
    const sprint = runningSprints().find(({ group, activity }) => {
      // A sprint without a record is passed over, as it is not known what has been taken there. An
      // empty list, in contrast, means that nothing has been taken.
      const taken = this.getActMsgVo(activity.id)?.taskGets;
      return (
        taken &&
        sysData.sysActRankPromote.getTaskListByAidForFuli(group.id).some(({ id }) => !taken.includes(id))
      );
    });
    // `cid` is the activity's id, not the group's, and 0 when there is nothing to take.
    return { red: sprint !== undefined, cid: sprint?.activity.id ?? 0 };
  }

  #tellRed(actId: number): void {
    // The group's id is the first value of the activity's `clientData`; 0 takes its place when the
    // activity or the data is absent.
    const [groupId = 0] = sysData.sysActivity.activityConfigs.get(actId)?.clientData ?? [];
    tellActivityRed(actId, this.redActivityById(groupId, actId));
  }
}
