import { GameRoute } from '#messages/game-route';
import { gameApi, type Result, requestOnce, requestTo } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    boxApi: BoxApi;
  }
}

type Unsent = (result: Result<object>) => void;

/** Requests around boxes, equipment and looks. */
export class BoxApi {
  openBox = requestTo(GameRoute.connector_equipHandler_openBox, 'amount');
  openAutoBox = requestTo(GameRoute.connector_equipHandler_openBoxAuto, 'amount');
  dress = requestTo(GameRoute.connector_equipHandler_equipDress, 'id');
  /** `idList` is the JSON text of a list of ids. */
  sell = requestTo(GameRoute.connector_equipHandler_equipSell, 'idList');
  getAllEquip = requestTo(GameRoute.connector_equipHandler_getAllEquip);
  upgrade = requestOnce(GameRoute.connector_equipHandler_boxUpgrade);
  /** `type` 1 pays with the speed-up item, 2 with a watched video. */
  reducetime = requestOnce(GameRoute.connector_equipHandler_boxUpdateReduceTime, 'type');
  getBoxInfo = requestTo(GameRoute.connector_equipHandler_getBoxInfo);
  /** Look kinds to look ids; 0 takes a look off. */
  skinSortSet = requestTo(GameRoute.connector_equipHandler_skinSortSet, 'typeToSort');
  skinActive = requestOnce(GameRoute.connector_equipHandler_skinActive, 'skinId');
  /** Timers are named by their cycle counters. */
  adSpeedUp = requestOnce(GameRoute.connector_playerHandler_adSpeedUp, 'cycleTimeType');
  useSpeedUpItem = requestOnce(GameRoute.connector_playerHandler_useSpeedUpItem, 'cycleTimeType', 'amount');

  // No messages are agreed for these yet: until there are some they throw.

  setBox(level: number, amount: number, callback?: Unsent) {
    return gameApi.request(GameRoute.connector_equipHandler_setBoxParam, { level, amount }, callback);
  }

  setcoin(coin: number, callback?: Unsent) {
    return gameApi.request(GameRoute.connector_testHandler_setCoin, { coin }, callback);
  }

  getdata(type: number, callback?: Unsent) {
    return gameApi.request(GameRoute.area_areaHandler_getData, { type }, callback);
  }

  setdata(type: number, dataStr: string, callback?: Unsent) {
    return gameApi.request(GameRoute.area_areaHandler_setData, { type, dataStr }, callback);
  }

  /** For game masters; `lParams` is the JSON text of a record. */
  setGm = requestTo(GameRoute.connector_testHandler_gmOption, 'sMethod', 'lParams');
  addItem = requestTo(GameRoute.connector_testHandler_addItem, 'itemId', 'amount');
}
