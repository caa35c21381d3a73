import { GameRoute } from '#messages/game-route';
import { type Callback, gameApi } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    petApi: PetApi;
  }
}

/** Requests about pets. What returns a promise gives the reply, or nothing when there is none. */
export class PetApi {
  getPetData(callback?: Callback<'connector.companionNewHandler.onCompanionInfo'>) {
    return gameApi.request(GameRoute.connector_companionNewHandler_onCompanionInfo, {}, callback);
  }

  setPetId(
    id: number,
    iPos: number,
    iScheme: number,
    callback?: Callback<'connector.companionHandler.onCompanionShangZhen'>,
  ) {
    const body = { id, iPos, iScheme };
    return gameApi.request(GameRoute.connector_companionHandler_onCompanionShangZhen, body, callback);
  }

  reducePetId(
    iPos: number,
    iScheme: number,
    callback?: Callback<'connector.companionHandler.onCompanionXiaZhen'>,
  ) {
    return gameApi.request(
      GameRoute.connector_companionHandler_onCompanionXiaZhen,
      { iPos, iScheme },
      callback,
    );
  }

  setPetUpAll(callback?: Callback<'connector.companionHandler.onCompanionUpgrade'>) {
    return gameApi.request(GameRoute.connector_companionHandler_onCompanionUpgrade, {}, callback);
  }

  setPetUpOne(id: number, callback?: Callback<'connector.companionHandler.onCompanionUpgradeOne'>) {
    return gameApi.request(GameRoute.connector_companionHandler_onCompanionUpgradeOne, { id }, callback);
  }

  setPetUnlock(id: number, callback?: Callback<'connector.companionHandler.onCompanionUnlock'>) {
    return gameApi.request(GameRoute.connector_companionHandler_onCompanionUnlock, { id }, callback);
  }

  setPetCompound(id: number, callback?: Callback<'connector.companionHandler.onCompanionCompound'>) {
    return gameApi.request(GameRoute.connector_companionHandler_onCompanionCompound, { id }, callback);
  }

  setPetCompoundAll(callback?: Callback<'connector.companionHandler.onCompanionCompoundAll'>) {
    return gameApi.request(GameRoute.connector_companionHandler_onCompanionCompoundAll, {}, callback);
  }

  setPetCompoundOne(
    type: number,
    callback?: Callback<'connector.companionNewHandler.onCompanionCompoundOne'>,
  ) {
    return gameApi.request(
      GameRoute.connector_companionNewHandler_onCompanionCompoundOne,
      { type },
      callback,
    );
  }

  switchPetGroup(iScheme: number, callback?: Callback<'connector.companionHandler.onCompanionTrans'>) {
    return gameApi.request(GameRoute.connector_companionHandler_onCompanionTrans, { iScheme }, callback);
  }

  setPetGroupName(
    iScheme: number,
    sName: string,
    callback?: Callback<'connector.companionHandler.onCompanionSchemeName'>,
  ) {
    const body = { iScheme, sName };
    return gameApi.request(GameRoute.connector_companionHandler_onCompanionSchemeName, body, callback);
  }

  /** The server chooses the positions. */
  usedPetUpAll(
    iScheme: number,
    infos: { id: number }[],
    callback?: Callback<'connector.companionHandler.onCompanionRulerShangZhen'>,
  ) {
    const body = { iScheme, infos };
    return gameApi.request(GameRoute.connector_companionHandler_onCompanionRulerShangZhen, body, callback);
  }

  /** The id is that of the pet with the next star. */
  onCompanionUpgradeOne(id: number) {
    return gameApi.ask(GameRoute.connector_companionHandler_onCompanionUpgradeOne, { id });
  }

  onCompanionReset(id: number) {
    return gameApi.ask(GameRoute.connector_companionNewHandler_onCompanionReset, { id });
  }

  onUnlockList() {
    return gameApi.ask(GameRoute.connector_companionNewHandler_onUnlockList, {});
  }

  onCompanionRedPoint(id: number) {
    return gameApi.ask(GameRoute.connector_companionNewHandler_onCompanionRedPoint, { id });
  }

  onCompanionFuse(id: number) {
    return gameApi.ask(GameRoute.connector_companionNewHandler_onCompanionFuse, { id });
  }
}
