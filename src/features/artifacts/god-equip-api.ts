import { GameRoute } from '#messages/game-route';
import { askFor, askOnce, requestOnce } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    godEquipApi: GodEquipApi;
  }
}

/** Requests about artifacts. All give the reply, or nothing when the server refuses or does not answer. */
export class GodEquipApi {
  requestUpgradeLv = askOnce(GameRoute.connector_godEquipHandler_onGodEquipUpgrade, 'iType');
  requestUnlockAdvGodEquip = askOnce(GameRoute.connector_godEquipHandler_onGodEquipUnlock, 'id');
  requestGodEquipUpStar = askOnce(GameRoute.connector_godEquipHandler_onGodEquipUpStar, 'id');
  /** 0 takes the look off. */
  requestSwitchGodId = askFor(GameRoute.connector_godEquipHandler_onGodEquipSwitch, 'id');
  requestPutonBuff = askFor(GameRoute.connector_godEquipHandler_onGodEquipBuffer, 'id');
  requestReplaceSoulRef = askFor(GameRoute.connector_godEquipHandler_replaceSoulRef, 'type', 'lv');
  /** These two give the whole result. */
  requestUpgradeSoulRef = requestOnce(GameRoute.connector_godEquipHandler_upgradeSoulRef, 'type');
  requestMergeSoulRef = requestOnce(GameRoute.connector_godEquipHandler_mergeSoulRef, 'type');
}
