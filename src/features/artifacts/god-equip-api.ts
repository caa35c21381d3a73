import { GameRoute } from '#messages/game-route';
import { askFor, requestTo } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    godEquipApi: GodEquipApi;
  }
}

/** Requests about artifacts. All give the reply, or nothing when the server refuses or does not answer. */
export class GodEquipApi {
  requestUpgradeLv = askFor(GameRoute.connector_godEquipHandler_onGodEquipUpgrade, 'iType');
  requestUnlockAdvGodEquip = askFor(GameRoute.connector_godEquipHandler_onGodEquipUnlock, 'id');
  requestGodEquipUpStar = askFor(GameRoute.connector_godEquipHandler_onGodEquipUpStar, 'id');
  /** 0 takes the look off. */
  requestSwitchGodId = askFor(GameRoute.connector_godEquipHandler_onGodEquipSwitch, 'id');
  requestPutonBuff = askFor(GameRoute.connector_godEquipHandler_onGodEquipBuffer, 'id');
  requestReplaceSoulRef = askFor(GameRoute.connector_godEquipHandler_replaceSoulRef, 'type', 'lv');
  /** These two give the whole result. */
  requestUpgradeSoulRef = requestTo(GameRoute.connector_godEquipHandler_upgradeSoulRef, 'type');
  requestMergeSoulRef = requestTo(GameRoute.connector_godEquipHandler_mergeSoulRef, 'type');
}
