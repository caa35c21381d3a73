import { gameApi } from '#startup/game-api';
import type { ActivityState } from '#ui/start/login-request-api';

declare module '#state/player-data' {
  interface PlayerData {
    actThousand: ActivityThousandData;
  }
}

/** What activities with milestones and gifts have in common. Those of the thousand draws are still to come. */
export class ActivityThousandData {
  buyrecord: Record<number, number> = {};
  rewardrecord: number[] = [];

  /** Calls back once, without a record when there is none. */
  requestThousandData(actId: number, callback: (data?: ActivityState) => void): void {
    void gameApi.activityApi.requestActivityData(actId).then(callback);
  }

  /** Takes a milestone or a gift and calls back once, without a record when that was refused. */
  getThousandGift(actId: number, index: number, callback: (data?: ActivityState) => void, group = 0): void {
    const content = JSON.stringify({ index, group: group || undefined });
    void gameApi.activityApi.requestActivityOption(actId, content).then(callback);
  }
}
