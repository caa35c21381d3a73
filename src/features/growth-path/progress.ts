import { GameRoute } from '#messages/game-route';
import type { ReplyOf } from '#messages/routes';
import { gameApi } from '#startup/game-api';
import { tellRed } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { TaskState, taskProgress } from '#state/task-progress';
import type { GrowthGiftRow, GrowthTaskRow } from './rows';

type Status = NonNullable<ReplyOf<'connector.playerHandler.taskFinish'>['taskStatus']>;

const CLAIMED = -1;

export const stateOf = (taskId: number): number => playerData.chongchiGiftPack[taskId] ?? TaskState.running;
export const countOf = ({ id }: GrowthGiftRow): number => playerData.kaifuGiftPack[id] ?? 0;
export const isSoldOut = (row: GrowthGiftRow): boolean => countOf(row) >= row.buyMax;

function changed(event: 'ActivityGrowthRefreshTasks' | 'ActivityGrowthRefreshGifts'): void {
  overallEventTarget.emit(event);
  overallEventTarget.emit('ActivityGrowthRefreshReddot');
  tellRed(RedPointType.kaifu);
}

/** All of the path, as the server has it now. An answer that doesn't tell leaves what the login has told. */
export async function fetchGrowth(): Promise<void> {
  const reply = await gameApi.ask(GameRoute.connector_giftPackHandler_getKaifuGiftPackInfo, {});
  if (!reply?.kaifu && !reply?.chongchi) return;
  playerData.takeGrowth(reply);
  changed('ActivityGrowthRefreshTasks');
  changed('ActivityGrowthRefreshGifts');
}

/** What a task asks for and brings. */
export const detailsOf = (row: GrowthTaskRow) => ({
  name: '',
  rewards: [],
  eventConfig: [],
  ...sysData.sysCodex.findById(row.taskId),
  ...row,
});

/** The player has taken the rewards of a task. */
export function noteClaimed(taskId: number): void {
  playerData.chongchiGiftPack[taskId] = TaskState.claimed;
  playerData.role.setTaskStatus({ [taskId]: CLAIMED });
  changed('ActivityGrowthRefreshTasks');
  tellRed(RedPointType.homeEnter);
}

/** Among other tasks there is news of those of the path. */
export function noteTasks(status: Status = {}): void {
  const rows = sysData.sysOpenActivity.openActivityTaskRef;
  const news = Object.entries(status).flatMap(([id, value]) => {
    const row = rows.get(Number(id));
    return row ? [{ row, value }] : [];
  });
  for (const { row, value } of news) {
    const { state } = taskProgress(detailsOf(row), value);
    playerData.taskProgress[row.taskId] = value;
    if (state === TaskState.running) delete playerData.chongchiGiftPack[row.taskId];
    else playerData.chongchiGiftPack[row.taskId] = state;
  }
  if (news.length > 0) changed('ActivityGrowthRefreshTasks');
}

/** The player has taken or bought a gift. */
export function noteGift(giftId: number): void {
  playerData.kaifuGiftPack[giftId] = (playerData.kaifuGiftPack[giftId] ?? 0) + 1;
  changed('ActivityGrowthRefreshGifts');
}
