/*
 * Declares the two requests of the total recharge feature: one reads the player's record, the
 * other claims a step's reward by its id.
 */
import { GameRoute } from '#messages/game-route';
import { askFor, askOnce } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    totalRechargeApi: TotalRechargeApi;
  }
}

/** Nothing comes back when the server refuses. */
export class TotalRechargeApi {
  foreverExpenseInfo = askFor(GameRoute.connector_shopHandler_foreverExpenseInfo);
  foreverExpenseReward = askOnce(GameRoute.connector_shopHandler_foreverExpenseReward, 'id');
}
