/*
 * Turns the calls of the fairies' feature into requests to the tactical routes of the server.
 * Requests without special handling are built by `requestTo`; the others are methods that shape
 * their arguments into the message and pass on an optional callback. Nothing is kept here between
 * calls, so order and repetition are up to the caller.
 */
import { GameRoute } from '#messages/game-route';
import { type Callback, gameApi, requestTo } from '#startup/game-api';
import type { TFGameCostReason, TFGameSaveKey } from './save-keys';
import type { LineupEntry } from './state/tf-game-data';

/**
 * Adds the type of the property alone; the instance itself has to be put on `gameApi` at run time.
 */
declare module '#startup/game-api' {
  interface GameApi {
    tfGameApi: TFGameApi;
  }
}

/**
 * The short names serve twice: as the route of a request and, through `typeof`, as the type of its
 * callback.
 */
const {
  connector_tacticalHandler_saveMapper: SAVE_MAP,
  connector_tacticalHandler_saveKeyValue: SAVE_TEXTS,
  connector_tacticalHandler_clearKeyValue: CLEAR_TEXTS,
  connector_tacticalHandler_fightListChanged: CHANGE_LINEUP,
  connector_tacticalHandler_costItems: PAY,
  connector_tacticalHandler_finalResult: REPORT,
} = GameRoute;

/** Requests of the fairies. All give the whole result. */
export class TFGameApi {
  reqSaveMapper(mapper: readonly number[], done?: Callback<typeof SAVE_MAP>) {
    // The list is copied, so a caller who changes his array later does not alter a request that
    // still waits.
    return gameApi.request(SAVE_MAP, { mapper: [...mapper] }, done);
  }

  reqLoadMapper = requestTo(GameRoute.connector_tacticalHandler_loadMapper);

  /** The texts stand in the order of their keys. */
  reqSaveKeyValue(
    key: readonly TFGameSaveKey[],
    value: readonly string[],
    done?: Callback<typeof SAVE_TEXTS>,
  ) {
    // Text and key are matched by index, so both lists must be equally long.
    return gameApi.request(SAVE_TEXTS, { key: [...key], value: [...value] }, done);
  }

  reqLoadKeyValue(
    key: readonly TFGameSaveKey[],
    done?: Callback<typeof GameRoute.connector_tacticalHandler_loadKeyValue>,
  ) {
    return gameApi.request(GameRoute.connector_tacticalHandler_loadKeyValue, { key: [...key] }, done);
  }

  reqClearKeyValue(key: readonly TFGameSaveKey[], done?: Callback<typeof CLEAR_TEXTS>) {
    return gameApi.request(CLEAR_TEXTS, { key: [...key] }, done);
  }

  reqBasicCopyInfo = requestTo(GameRoute.connector_tacticalHandler_basicCopyInfo);
  reqFightList = requestTo(GameRoute.connector_tacticalHandler_fightList);

  reqFightListChanged(changePositions: readonly LineupEntry[], done?: Callback<typeof CHANGE_LINEUP>) {
    // The copy is shallow: the list is new, but its entries are still the caller's objects.
    return gameApi.request(CHANGE_LINEUP, { changePositions: [...changePositions] }, done);
  }

  reqCostItems(
    forWhat: TFGameCostReason,
    costItemList: { id: number; num: number }[],
    done?: Callback<typeof PAY>,
  ) {
    // Payment and final result are the two requests here that pass `true` as the last argument;
    // keep it when changing either.
    return gameApi.request(PAY, { forWhat, costItemList }, done, true);
  }

  reqWaveThrough = requestTo(GameRoute.connector_tacticalHandler_waveThrough, 'copyLevel', 'wave');

  reqFinalResult(copyLevel: number, done?: Callback<typeof REPORT>) {
    return gameApi.request(REPORT, { copyLevel }, done, true);
  }

  reqWaveReward = requestTo(GameRoute.connector_tacticalHandler_waveReward);
}
