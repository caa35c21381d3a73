import { GameRoute } from '#messages/game-route';
import { type Callback, gameApi } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    boxApi: BoxApi;
  }
}

/** Requests around boxes, equipment and looks. */
export class BoxApi {
  openBox(amount: number, callback?: Callback<'connector.equipHandler.openBox'>) {
    return gameApi.request(GameRoute.connector_equipHandler_openBox, { amount }, callback);
  }

  openAutoBox(amount: number, callback?: Callback<'connector.equipHandler.openBoxAuto'>) {
    return gameApi.request(GameRoute.connector_equipHandler_openBoxAuto, { amount }, callback);
  }

  dress(id: number, callback?: Callback<'connector.equipHandler.equipDress'>) {
    return gameApi.request(GameRoute.connector_equipHandler_equipDress, { id }, callback);
  }

  /** `idText` is the JSON text of a list of ids. */
  sell(idText: string, callback?: Callback<'connector.equipHandler.equipSell'>) {
    return gameApi.request(GameRoute.connector_equipHandler_equipSell, { idList: idText }, callback);
  }

  getAllEquip(callback?: Callback<'connector.equipHandler.getAllEquip'>) {
    return gameApi.request(GameRoute.connector_equipHandler_getAllEquip, {}, callback);
  }

  upgrade(callback?: Callback<'connector.equipHandler.boxUpgrade'>) {
    return gameApi.request(GameRoute.connector_equipHandler_boxUpgrade, {}, callback);
  }

  /** `type` 1 pays with the speed-up item, 2 with a watched video. */
  reducetime(type: number, callback?: Callback<'connector.equipHandler.boxUpdateReduceTime'>) {
    return gameApi.request(GameRoute.connector_equipHandler_boxUpdateReduceTime, { type }, callback);
  }

  getBoxInfo(callback?: Callback<'connector.equipHandler.getBoxInfo'>) {
    return gameApi.request(GameRoute.connector_equipHandler_getBoxInfo, {}, callback);
  }

  /** Look kinds to look ids; 0 takes a look off. */
  skinSortSet(typeToSort: Record<number, number>, callback?: Callback<'connector.equipHandler.skinSortSet'>) {
    return gameApi.request(GameRoute.connector_equipHandler_skinSortSet, { typeToSort }, callback);
  }

  skinActive(skinId: number, callback?: Callback<'connector.equipHandler.skinActive'>) {
    return gameApi.request(GameRoute.connector_equipHandler_skinActive, { skinId }, callback);
  }

  /** Timers are named by their cycle counters. */
  adSpeedUp(cycleTimeType: number, callback?: Callback<'connector.playerHandler.adSpeedUp'>) {
    return gameApi.request(GameRoute.connector_playerHandler_adSpeedUp, { cycleTimeType }, callback);
  }

  useSpeedUpItem(
    cycleTimeType: number,
    amount: number,
    callback?: Callback<'connector.playerHandler.useSpeedUpItem'>,
  ) {
    return gameApi.request(
      GameRoute.connector_playerHandler_useSpeedUpItem,
      { cycleTimeType, amount },
      callback,
    );
  }

  /** No message is agreed for it yet: until there is one it throws. */
  setBox(level: number, amount: number) {
    return gameApi.request(GameRoute.connector_equipHandler_setBoxParam, { level, amount });
  }

  /** For game masters; `paramsText` is the JSON text of a record. */
  setGm(method: string, paramsText: string, callback?: Callback<'connector.testHandler.gmOption'>) {
    const body = { sMethod: method, lParams: paramsText };
    return gameApi.request(GameRoute.connector_testHandler_gmOption, body, callback);
  }

  addItem(itemId: number, amount: number, callback?: Callback<'connector.testHandler.addItem'>) {
    return gameApi.request(GameRoute.connector_testHandler_addItem, { itemId, amount }, callback);
  }
}
