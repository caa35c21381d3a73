/*
 * Declares the study's requests and adds them to the type of `GameApi`, so that
 * `gameApi.homeStudyApi` is known wherever it is called.
 */
import { GameRoute } from '#messages/game-route';
import { requestOnce, requestTo } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    homeStudyApi: HomeStudyApi;
  }
}

/** Requests of the study. */
export class HomeStudyApi {
  getTalentInfo = requestTo(GameRoute.connector_homeHandler_onTalentInfo);
  SpeedUp = requestOnce(GameRoute.connector_homeHandler_onTalentSpeedUp);
  /**
   * The argument of `Upgrade(id)` is named here for the message.
   */
  Upgrade = requestOnce(GameRoute.connector_homeHandler_onTalentUpgrade, 'id');
  onTalentUpgradeFinish = requestOnce(GameRoute.connector_homeHandler_onTalentUpgradeFinish);
}
