import { GameRoute } from '#messages/game-route';
import { askFor, requestTo } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    petApi: PetApi;
  }
}

/** Requests about pets. What returns a promise gives the reply, or nothing when there is none. */
export class PetApi {
  getPetData = requestTo(GameRoute.connector_companionNewHandler_onCompanionInfo);
  setPetId = requestTo(GameRoute.connector_companionHandler_onCompanionShangZhen, 'id', 'iPos', 'iScheme');
  reducePetId = requestTo(GameRoute.connector_companionHandler_onCompanionXiaZhen, 'iPos', 'iScheme');
  setPetUpAll = requestTo(GameRoute.connector_companionHandler_onCompanionUpgrade);
  setPetUpOne = requestTo(GameRoute.connector_companionHandler_onCompanionUpgradeOne, 'id');
  setPetUnlock = requestTo(GameRoute.connector_companionHandler_onCompanionUnlock, 'id');
  setPetCompound = requestTo(GameRoute.connector_companionHandler_onCompanionCompound, 'id');
  setPetCompoundAll = requestTo(GameRoute.connector_companionHandler_onCompanionCompoundAll);
  setPetCompoundOne = requestTo(GameRoute.connector_companionNewHandler_onCompanionCompoundOne, 'type');
  switchPetGroup = requestTo(GameRoute.connector_companionHandler_onCompanionTrans, 'iScheme');
  setPetGroupName = requestTo(GameRoute.connector_companionHandler_onCompanionSchemeName, 'iScheme', 'sName');
  /** The server chooses the positions. */
  usedPetUpAll = requestTo(
    GameRoute.connector_companionHandler_onCompanionRulerShangZhen,
    'iScheme',
    'infos',
  );
  /** The id is that of the pet with the next star. */
  onCompanionUpgradeOne = askFor(GameRoute.connector_companionHandler_onCompanionUpgradeOne, 'id');
  onCompanionReset = askFor(GameRoute.connector_companionNewHandler_onCompanionReset, 'id');
  onUnlockList = askFor(GameRoute.connector_companionNewHandler_onUnlockList);
  onCompanionRedPoint = askFor(GameRoute.connector_companionNewHandler_onCompanionRedPoint, 'id');
  onCompanionFuse = askFor(GameRoute.connector_companionNewHandler_onCompanionFuse, 'id');
}
