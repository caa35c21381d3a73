import type { Activity } from '#state/activities';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { checkTask } from '#state/tables/task-conditions';
import { TaskState } from '#state/task-progress';
import type { SailTaskRow } from './rows';

declare module '#state/player-data' {
  interface PlayerData {
    actSailData: ActivitySailData;
  }
}

/** What the player has of the gifts for new heroes, and how many are left of those that not all can have. */
export class ActivitySailData {
  activityId = 1_100_001;
  /** On the button of the home screen. */
  actName = '';
  /** In server seconds; 0 while it does not run. */
  endTime = 0;
  readonly typeId = 1001;
  /** Gifts that the player has. As long as the server has not told, nothing waits. */
  rewardRecord: readonly number[] | null = null;
  /** How many players have each gift. */
  readonly areadyGetDic: Record<number, number> = {};

  begin({ actId }: Activity): void {
    this.activityId = actId;
    this.actName = sysData.sysActivity.activityConfigs.get(actId)?.name ?? '';
    this.setEndTime();
  }

  setEndTime(): void {
    this.endTime = playerData.activityData.activityTimeMap.get(this.activityId) ?? 0;
  }

  /** The server tells how many players have some of the gifts. */
  updateData(activityId: number, counts: object): void {
    if (activityId === this.activityId) Object.assign(this.areadyGetDic, counts);
  }

  /** Places that are left of a gift that not all can have. */
  leftOf({ id, max }: SailTaskRow): number {
    return Math.max(0, max - (this.areadyGetDic[id] ?? 0));
  }

  stateOf(row: SailTaskRow): TaskState {
    if (this.rewardRecord?.includes(row.id)) return TaskState.claimed;
    const canHave = checkTask(row.condition[0]).finish && (row.max <= 0 || this.leftOf(row) > 0);
    return this.rewardRecord && canHave ? TaskState.claimable : TaskState.running;
  }

  /** Whether a gift waits, and on which page the first one does. */
  resHas(): { red: 0 | 1; type: number } {
    const waiting = sysData.sysSail.taskConf.find(row => this.stateOf(row) === TaskState.claimable);
    return waiting ? { red: 1, type: waiting.type } : { red: 0, type: this.typeId };
  }
}
