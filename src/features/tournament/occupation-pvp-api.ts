import { GameRoute } from '#messages/game-route';
import type { RouteName } from '#messages/routes';
import { type Body, type Callback, gameApi, type ResultOf } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    occupationPVPApi: OccupationPVPApi;
  }
}

/** A request without any fields. */
const plain =
  <R extends RouteName>(route: R) =>
  (callback?: Callback<R>): Promise<ResultOf<R>> =>
    gameApi.request(route, {} as Body<R>, callback);

/** What the tournaments ask: that of the own server its area, the other one the server for all. */
export class OccupationPVPApi {
  readonly reqGetAreaOccPvPInfo = plain(GameRoute.area_occupationPvPHandler_getAreaOccPvPInfo);
  readonly reqJoinAreaOccPvP = plain(GameRoute.area_occupationPvPHandler_joinAreaOccPvP);
  readonly reqGetAreaOccPvPPreInfo = plain(GameRoute.area_occupationPvPHandler_getAreaOccPvPPreInfo);
  readonly reqGetAreaOccPvPFinalsInfo = plain(GameRoute.area_occupationPvPHandler_getAreaOccPvPFinalsInfo);
  readonly reqGetAreaOccPvPFinalsWatchInfo = plain(
    GameRoute.area_occupationPvPHandler_getAreaOccPvPFinalsWatchInfo,
  );
  readonly reqGetCrossOccPvPInfo = plain(GameRoute.cross_crossOccupationHandler_getCrossOccPvPInfo);
  readonly reqGetCrossOccPvPPlayerInfo = plain(
    GameRoute.cross_crossOccupationHandler_getCrossOccPvPPlayerInfo,
  );
  readonly reqGetCrossOccPvPFinalsInfo = plain(
    GameRoute.cross_crossOccupationHandler_getCrossOccPvPFinalsInfo,
  );
  readonly reqEnterWatch = plain(GameRoute.cross_crossOccupationHandler_enterWatch);

  /** An `OccPVPViewStatus`: what the player has been told. */
  reqAssistAreaOccPvPUpdateViewStatus(
    viewStatus: number,
    callback?: Callback<'area.occupationPvPHandler.assistAreaOccPvPUpdateViewStatus'>,
  ) {
    const route = GameRoute.area_occupationPvPHandler_assistAreaOccPvPUpdateViewStatus;
    return gameApi.request(route, { viewStatus }, callback);
  }

  /** Places count from 1. */
  reqGetAreaOccPvPPreRankList(
    startPos: number,
    endPos: number,
    callback?: Callback<'area.occupationPvPHandler.getAreaOccPvPPreRankList'>,
  ) {
    const route = GameRoute.area_occupationPvPHandler_getAreaOccPvPPreRankList;
    return gameApi.request(route, { startPos, endPos }, callback);
  }

  /** Of a career, or of all with 0. */
  reqGetAreaOccPvPFinalsGroupInfo(
    group: number,
    callback?: Callback<'area.occupationPvPHandler.getAreaOccPvPFinalsGroupInfo'>,
  ) {
    const route = GameRoute.area_occupationPvPHandler_getAreaOccPvPFinalsGroupInfo;
    return gameApi.request(route, { group }, callback);
  }

  /** `opponent` is one of the players of the match. */
  reqGetAreaOccPvPFinalsReplayInfo(
    round: number,
    opponent: number,
    callback?: Callback<'area.occupationPvPHandler.getAreaOccPvPFinalsReplayInfo'>,
  ) {
    const route = GameRoute.area_occupationPvPHandler_getAreaOccPvPFinalsReplayInfo;
    return gameApi.request(route, { round, opponent }, callback);
  }

  /** Side 0 or 1. */
  reqAssistAreaOccPvPFinalsWatchInfo(
    option: number,
    callback?: Callback<'area.occupationPvPHandler.assistAreaOccPvPFinalsWatchInfo'>,
  ) {
    const route = GameRoute.area_occupationPvPHandler_assistAreaOccPvPFinalsWatchInfo;
    return gameApi.request(route, { option }, callback);
  }

  reqGetCrossOccPvPFinalsGroupInfo(
    group: number,
    callback?: Callback<'cross.crossOccupationHandler.getCrossOccPvPFinalsGroupInfo'>,
  ) {
    const route = GameRoute.cross_crossOccupationHandler_getCrossOccPvPFinalsGroupInfo;
    return gameApi.request(route, { group }, callback);
  }

  /** A guess: `option` is a player or a server, by the `CrossOccPvPAssistType`. */
  reqAssistCrossOccPvPFinalsInfo(
    assistType: number,
    option: number,
    callback?: Callback<'cross.crossOccupationHandler.assistCrossOccPvPFinalsInfo'>,
  ) {
    const route = GameRoute.cross_crossOccupationHandler_assistCrossOccPvPFinalsInfo;
    return gameApi.request(route, { assistType, option }, callback);
  }

  /** Group 0 are the finals. */
  reqGetCrossOccPvPFinalsReplayInfo(
    group: number,
    round: number,
    opponent: number,
    callback?: Callback<'cross.crossOccupationHandler.getCrossOccPvPFinalsReplayInfo'>,
  ) {
    const route = GameRoute.cross_crossOccupationHandler_getCrossOccPvPFinalsReplayInfo;
    return gameApi.request(route, { group, round, opponent }, callback);
  }

  reqAssistCrossOccPvPFinalsWatchInfo(
    option: number,
    callback?: Callback<'cross.crossOccupationHandler.assistCrossOccPvPFinalsWatchInfo'>,
  ) {
    const route = GameRoute.cross_crossOccupationHandler_assistCrossOccPvPFinalsWatchInfo;
    return gameApi.request(route, { option }, callback);
  }
}
