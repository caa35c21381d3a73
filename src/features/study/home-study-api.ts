import { GameRoute } from '#messages/game-route';
import { requestTo } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    homeStudyApi: HomeStudyApi;
  }
}

/** Requests of the study. */
export class HomeStudyApi {
  getTalentInfo = requestTo(GameRoute.connector_homeHandler_onTalentInfo);
  SpeedUp = requestTo(GameRoute.connector_homeHandler_onTalentSpeedUp);
  Upgrade = requestTo(GameRoute.connector_homeHandler_onTalentUpgrade, 'id');
  onTalentUpgradeFinish = requestTo(GameRoute.connector_homeHandler_onTalentUpgradeFinish);
}
