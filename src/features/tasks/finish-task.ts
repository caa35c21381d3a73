import type { ReplyOf } from '#messages/routes';
import { CCWarn } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { tellRed } from '#state/dots';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';

type Reply = ReplyOf<'connector.playerHandler.taskFinish'>;

/** Takes the rewards of a task that is done, and stores them; the caller shows them. Nothing when it is refused. */
export async function finishTask(taskId: number): Promise<Reply | undefined> {
  const { code, data, msg } = await gameApi.taskApi.taskFinish(taskId);
  if (code !== MsgCode.OK) {
    CCWarn('taskFinish:', msg);
    return undefined;
  }
  void playerData.bag.resultData(data.rewards);
  playerData.role.setTaskStatus(data.taskStatus ?? {});
  tellRed(RedPointType.homeEnter);
  return data;
}
