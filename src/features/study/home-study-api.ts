import { GameRoute } from '#messages/game-route';
import { type Callback, gameApi } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    homeStudyApi: HomeStudyApi;
  }
}

const {
  connector_homeHandler_onTalentInfo: INFO,
  connector_homeHandler_onTalentUpgrade: BEGIN,
  connector_homeHandler_onTalentUpgradeFinish: FINISH,
} = GameRoute;

/** Requests of the study. */
export class HomeStudyApi {
  getTalentInfo(done?: Callback<typeof INFO>) {
    return gameApi.request(INFO, {}, done);
  }

  Upgrade(id: number, done?: Callback<typeof BEGIN>) {
    return gameApi.request(BEGIN, { id }, done);
  }

  onTalentUpgradeFinish(done?: Callback<typeof FINISH>) {
    return gameApi.request(FINISH, {}, done);
  }
}
