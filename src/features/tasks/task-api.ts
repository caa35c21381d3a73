import { GameRoute } from '#messages/game-route';
import type { ReplyOf } from '#messages/routes';
import { gameApi, type Result } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    taskApi: TaskApi;
  }
}

export class TaskApi {
  taskFinish(
    taskId: number,
    callback: (result: Result<ReplyOf<'connector.playerHandler.taskFinish'>>) => void,
  ): void {
    gameApi.request(GameRoute.connector_playerHandler_taskFinish, { taskId }, callback);
  }

  shareGame(callback: (result: Result<ReplyOf<'connector.playerHandler.shareFinish'>>) => void): void {
    gameApi.request(GameRoute.connector_playerHandler_shareFinish, {}, callback);
  }
}
