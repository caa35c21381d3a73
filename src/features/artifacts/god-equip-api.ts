import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import type { UpgradeKind } from './rows';

declare module '#startup/game-api' {
  interface GameApi {
    godEquipApi: GodEquipApi;
  }
}

/** Requests about artifacts. All give the reply, or nothing when the server refuses or does not answer. */
export class GodEquipApi {
  requestUpgradeLv(iType: UpgradeKind) {
    return gameApi.ask(GameRoute.connector_godEquipHandler_onGodEquipUpgrade, { iType });
  }

  requestUnlockAdvGodEquip(id: number) {
    return gameApi.ask(GameRoute.connector_godEquipHandler_onGodEquipUnlock, { id });
  }

  requestGodEquipUpStar(id: number) {
    return gameApi.ask(GameRoute.connector_godEquipHandler_onGodEquipUpStar, { id });
  }

  /** 0 takes the look off. */
  requestSwitchGodId(id: number) {
    return gameApi.ask(GameRoute.connector_godEquipHandler_onGodEquipSwitch, { id });
  }

  requestPutonBuff(id: number) {
    return gameApi.ask(GameRoute.connector_godEquipHandler_onGodEquipBuffer, { id });
  }

  requestReplaceSoulRef(type: number, lv: number) {
    return gameApi.ask(GameRoute.connector_godEquipHandler_replaceSoulRef, { type, lv });
  }

  requestUpgradeSoulRef(type: number) {
    return gameApi.ask(GameRoute.connector_godEquipHandler_upgradeSoulRef, { type });
  }

  requestMergeSoulRef(type: number) {
    return gameApi.ask(GameRoute.connector_godEquipHandler_mergeSoulRef, { type });
  }
}
