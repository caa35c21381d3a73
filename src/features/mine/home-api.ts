import { GameRoute } from '#messages/game-route';
import { requestOnce, requestTo } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    homeApi: HomeApi;
  }
}

/** Requests of the mine. */
export class HomeApi {
  getMineInfo = requestTo(GameRoute.connector_homeResHandler_onResInfo);
  requestClickMine = requestTo(GameRoute.connector_homeResHandler_onClick, 'x', 'y');
  /** See `Tool`. */
  onUseToolDigMine = requestTo(GameRoute.connector_homeResHandler_onUseTool, 'x', 'y', 'item');
  requestOnAuto = requestTo(GameRoute.connector_homeResHandler_onAuto, 'type');
  /** Keeps which cells are lit: those of the top row, and all as JSON text. */
  onCellRecord = requestTo(GameRoute.connector_homeResHandler_onCellRecord, 'infos', 'allstate');
  /** 1 for pickaxes, 2 for drills, 3 for bombs. */
  onWatchAdsReward = requestOnce(GameRoute.connector_homeResHandler_onAdReward, 'type');
}
