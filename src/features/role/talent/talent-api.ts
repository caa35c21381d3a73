/*
 * Binds the talent routes to callable requests, of which only the allotting one names a type and a
 * position, and declares them on `GameApi`.
 */
import { GameRoute } from '#messages/game-route';
import { requestOnce, requestTo } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    talantApi: TalentApi;
  }
}

/** Requests about talents. */
export class TalentApi {
  getTalant = requestTo(GameRoute.connector_roleHandler_onTalentInfo);
  addTanlant = requestOnce(GameRoute.connector_roleHandler_onTalantAllot, 'iTalentType', 'iTalentPos');
  resetTalant = requestOnce(GameRoute.connector_roleHandler_onTalantReset);
}
