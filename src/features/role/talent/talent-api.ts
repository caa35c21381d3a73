import { GameRoute } from '#messages/game-route';
import type { ReplyOf, RouteName } from '#messages/routes';
import { gameApi, type Result } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    talantApi: TalentApi;
  }
}

type Callback<R extends RouteName> = (result: Result<ReplyOf<R>>) => void;

/** Requests about talents. */
export class TalentApi {
  getTalant(callback?: Callback<'connector.roleHandler.onTalentInfo'>): void {
    gameApi.request(GameRoute.connector_roleHandler_onTalentInfo, {}, callback);
  }

  addTanlant(
    iTalentType: number,
    iTalentPos: number,
    callback?: Callback<'connector.roleHandler.onTalantAllot'>,
  ): void {
    gameApi.request(GameRoute.connector_roleHandler_onTalantAllot, { iTalentType, iTalentPos }, callback);
  }

  resetTalant(callback?: Callback<'connector.roleHandler.onTalantReset'>): void {
    gameApi.request(GameRoute.connector_roleHandler_onTalantReset, {}, callback);
  }
}
