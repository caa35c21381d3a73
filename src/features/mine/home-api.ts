import { GameRoute } from '#messages/game-route';
import { type Callback, gameApi } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    homeApi: HomeApi;
  }
}

const {
  connector_homeResHandler_onResInfo: INFO,
  connector_homeResHandler_onClick: DIG,
  connector_homeResHandler_onUseTool: TOOL,
  connector_homeResHandler_onAuto: AUTO,
  connector_homeResHandler_onAdReward: VIDEO,
} = GameRoute;

/** Requests of the mine. */
export class HomeApi {
  getMineInfo(done?: Callback<typeof INFO>) {
    return gameApi.request(INFO, {}, done);
  }

  requestClickMine(x: number, y: number, done?: Callback<typeof DIG>) {
    return gameApi.request(DIG, { x, y }, done);
  }

  /** See `Tool`. */
  onUseToolDigMine(x: number, y: number, item: number, done?: Callback<typeof TOOL>) {
    return gameApi.request(TOOL, { x, y, item }, done);
  }

  requestOnAuto(type: number, done?: Callback<typeof AUTO>) {
    return gameApi.request(AUTO, { type }, done);
  }

  /** 1 for pickaxes, 2 for drills, 3 for bombs. */
  onWatchAdsReward(type: number, done?: Callback<typeof VIDEO>) {
    return gameApi.request(VIDEO, { type }, done);
  }
}
