/*
 * Tells whether any online task is finished but not yet claimed, which is what lights the dot.
 */
import { TaskState } from '#state/task-progress';
import { onlineTasks, stateOf } from './online-tasks';

declare module '#state/player-data' {
  interface PlayerData {
    onlineRewardData: OnlineRewardData;
  }
}

export class OnlineRewardData {
  checkOnlineRewardRed(): boolean {
    return onlineTasks().some(task => stateOf(task) === TaskState.claimable);
  }
}
