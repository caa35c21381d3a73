import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    totalRechargeApi: TotalRechargeApi;
  }
}

/** Nothing comes back when the server refuses. */
export class TotalRechargeApi {
  foreverExpenseInfo() {
    return gameApi.ask(GameRoute.connector_shopHandler_foreverExpenseInfo, {});
  }

  foreverExpenseReward(id: number) {
    return gameApi.ask(GameRoute.connector_shopHandler_foreverExpenseReward, { id });
  }
}
