import { GameRoute } from '#messages/game-route';
import { type Callback, gameApi } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    taskApi: TaskApi;
  }
}

export class TaskApi {
  taskFinish(taskId: number, callback?: Callback<'connector.playerHandler.taskFinish'>) {
    return gameApi.request(GameRoute.connector_playerHandler_taskFinish, { taskId }, callback);
  }

  shareGame(callback?: Callback<'connector.playerHandler.shareFinish'>) {
    return gameApi.request(GameRoute.connector_playerHandler_shareFinish, {}, callback);
  }
}
