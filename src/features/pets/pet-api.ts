/*
 * Binds the server's pet routes to callable fields, which the rest of the game reaches through
 * `petApi` of `GameApi`. Each field pairs a route with the names of the values it sends, and the
 * helper chosen for it decides how the request is made.
 */
import { GameRoute } from '#messages/game-route';
import { askFor, askOnce, requestOnce, requestTo } from '#startup/game-api';

/**
 * Merges the entry into the interface for the type checker only; it creates no instance.
 */
declare module '#startup/game-api' {
  interface GameApi {
    petApi: PetApi;
  }
}

/** Requests about pets. What returns a promise gives the reply, or nothing when there is none. */
export class PetApi {
  getPetData = requestTo(GameRoute.connector_companionNewHandler_onCompanionInfo);
  /**
   * Filling a position names pet, position and line-up. Emptying one, below, names no pet, since
   * position and line-up already determine the entry.
   */
  setPetId = requestTo(GameRoute.connector_companionHandler_onCompanionShangZhen, 'id', 'iPos', 'iScheme');
  reducePetId = requestOnce(GameRoute.connector_companionHandler_onCompanionXiaZhen, 'iPos', 'iScheme');
  setPetUpAll = requestOnce(GameRoute.connector_companionHandler_onCompanionUpgrade);
  /**
   * Shares its route with `onCompanionUpgradeOne` below, which is built with `askOnce`; a change
   * to what the route takes concerns both.
   */
  setPetUpOne = requestOnce(GameRoute.connector_companionHandler_onCompanionUpgradeOne, 'id');
  setPetUnlock = requestOnce(GameRoute.connector_companionHandler_onCompanionUnlock, 'id');
  setPetCompound = requestOnce(GameRoute.connector_companionHandler_onCompanionCompound, 'id');
  setPetCompoundAll = requestOnce(GameRoute.connector_companionHandler_onCompanionCompoundAll);
  /**
   * Takes a `type` where `setPetCompound` takes an `id`, and goes to the other handler.
   */
  setPetCompoundOne = requestOnce(GameRoute.connector_companionNewHandler_onCompanionCompoundOne, 'type');
  switchPetGroup = requestTo(GameRoute.connector_companionHandler_onCompanionTrans, 'iScheme');
  setPetGroupName = requestTo(GameRoute.connector_companionHandler_onCompanionSchemeName, 'iScheme', 'sName');
  /** The server chooses the positions. */
  usedPetUpAll = requestTo(
    GameRoute.connector_companionHandler_onCompanionRulerShangZhen,
    'iScheme',
    'infos',
  );
  /** The id is that of the pet with the next star. */
  onCompanionUpgradeOne = askOnce(GameRoute.connector_companionHandler_onCompanionUpgradeOne, 'id');
  onCompanionReset = askOnce(GameRoute.connector_companionNewHandler_onCompanionReset, 'id');
  onUnlockList = askFor(GameRoute.connector_companionNewHandler_onUnlockList);
  onCompanionRedPoint = askFor(GameRoute.connector_companionNewHandler_onCompanionRedPoint, 'id');
  onCompanionFuse = askOnce(GameRoute.connector_companionNewHandler_onCompanionFuse, 'id');
}
