import { gameApi } from '#startup/game-api';
import type { ActivityState } from '#ui/start/login-request-api';
import { winByOption } from './records';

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

  /** Takes a milestone or a gift, keeps and shows it. Calls back once, without a record when that was refused. */
  getThousandGift(actId: number, index: number, callback: (data?: ActivityState) => void, group = 0): void {
    void winByOption(actId, { index, group: group || undefined }).then(callback);
  }
}
