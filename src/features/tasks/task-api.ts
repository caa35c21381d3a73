/*
 * Adds two requests to the game API: finishing a task by its id and reporting a finished share.
 */
import { GameRoute } from '#messages/game-route';
import { requestOnce, requestTo } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    taskApi: TaskApi;
  }
}

export class TaskApi {
  taskFinish = requestOnce(GameRoute.connector_playerHandler_taskFinish, 'taskId');
  shareGame = requestTo(GameRoute.connector_playerHandler_shareFinish);
}
