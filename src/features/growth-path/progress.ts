import type { ReplyOf } from '#messages/routes';
import { tellRed } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { TaskState, taskProgress } from '#state/task-progress';
import type { GrowthGiftRow, GrowthStageRow } from './rows';

type Status = NonNullable<ReplyOf<'connector.playerHandler.taskFinish'>['taskStatus']>;

export const stateOf = (taskId: number): number => playerData.chongchiGiftPack[taskId] ?? TaskState.running;
export const countOf = ({ id }: GrowthGiftRow): number => playerData.kaifuGiftPack[id] ?? 0;
export const isSoldOut = (row: GrowthGiftRow): boolean => countOf(row) >= row.buyMax;

function changed(event: 'ActivityGrowthRefreshTasks' | 'ActivityGrowthRefreshGifts'): void {
  overallEventTarget.emit(event);
  overallEventTarget.emit('ActivityGrowthRefreshReddot');
  tellRed(RedPointType.kaifu);
}

/** Among other tasks there is news of those of the path. */
export function noteTasks(status: Status = {}): void {
  const { sysOpenActivity, sysCodex } = sysData;
  const news = Object.entries(status).filter(([id]) => sysOpenActivity.openActivityTaskRef.has(Number(id)));
  for (const [key, value] of news) {
    const [taskId, row] = [Number(key), sysCodex.findById(Number(key))];
    const state = row ? taskProgress(row, value).state : TaskState.running;
    playerData.taskProgress[taskId] = value;
    if (state === TaskState.running) delete playerData.chongchiGiftPack[taskId];
    else playerData.chongchiGiftPack[taskId] = state;
  }
  if (news.length > 0) changed('ActivityGrowthRefreshTasks');
}

/** The player has taken or bought a gift. */
export function noteGift(giftId: number): void {
  playerData.kaifuGiftPack[giftId] = (playerData.kaifuGiftPack[giftId] ?? 0) + 1;
  changed('ActivityGrowthRefreshGifts');
}

/** How much of the bar is full: each stage has an equal part of it, whatever it takes. */
export function stageProgress(finished: number, stages: readonly Pick<GrowthStageRow, 'condit'>[]): number {
  const next = stages.findIndex(({ condit }) => finished < condit);
  if (next < 0) return 1;
  const from = stages[next - 1]?.condit ?? 0;
  return (next + (finished - from) / (stages[next]!.condit - from)) / stages.length;
}
