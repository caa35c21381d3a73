import { GameRoute } from '#messages/game-route';
import { requestTo } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    taskApi: TaskApi;
  }
}

export class TaskApi {
  taskFinish = requestTo(GameRoute.connector_playerHandler_taskFinish, 'taskId');
  shareGame = requestTo(GameRoute.connector_playerHandler_shareFinish);
}
