import { GameRoute } from '#messages/game-route';
import { gameApi, requestTo } from '#startup/game-api';
import type { ItemPair } from '#state/public-def/items';
import type { TFGameCostReason, TFGameSaveKey } from './save-keys';
import type { LineupEntry } from './state/tf-game-data';

declare module '#startup/game-api' {
  interface GameApi {
    tfGameApi: TFGameApi;
  }
}

/** Requests of the fairies. All give the whole result. */
export class TFGameApi {
  reqSaveMapper(mapper: readonly number[]) {
    return gameApi.request(GameRoute.connector_tacticalHandler_saveMapper, { mapper: [...mapper] });
  }

  reqLoadMapper = requestTo(GameRoute.connector_tacticalHandler_loadMapper);

  /** The texts stand in the order of their keys. */
  reqSaveKeyValue(key: readonly TFGameSaveKey[], value: readonly string[]) {
    return gameApi.request(GameRoute.connector_tacticalHandler_saveKeyValue, {
      key: [...key],
      value: [...value],
    });
  }

  reqLoadKeyValue(key: readonly TFGameSaveKey[]) {
    return gameApi.request(GameRoute.connector_tacticalHandler_loadKeyValue, { key: [...key] });
  }

  reqClearKeyValue(key: readonly TFGameSaveKey[]) {
    return gameApi.request(GameRoute.connector_tacticalHandler_clearKeyValue, { key: [...key] });
  }

  reqBasicCopyInfo = requestTo(GameRoute.connector_tacticalHandler_basicCopyInfo);
  reqFightList = requestTo(GameRoute.connector_tacticalHandler_fightList);

  reqFightListChanged(changePositions: readonly LineupEntry[]) {
    return gameApi.request(GameRoute.connector_tacticalHandler_fightListChanged, {
      changePositions: [...changePositions],
    });
  }

  reqCostItems(forWhat: TFGameCostReason, [id, num]: ItemPair) {
    return gameApi.request(
      GameRoute.connector_tacticalHandler_costItems,
      { forWhat, costItemList: [{ id, num }] },
      undefined,
      true,
    );
  }

  reqWaveThrough = requestTo(GameRoute.connector_tacticalHandler_waveThrough, 'copyLevel', 'wave');

  reqFinalResult(copyLevel: number) {
    return gameApi.request(GameRoute.connector_tacticalHandler_finalResult, { copyLevel }, undefined, true);
  }

  reqWaveReward = requestTo(GameRoute.connector_tacticalHandler_waveReward);
}
