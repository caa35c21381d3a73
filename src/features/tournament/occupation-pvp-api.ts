import { GameRoute } from '#messages/game-route';
import { gameApi, type Result, requestTo } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    occupationPVPApi: OccupationPVPApi;
  }
}

/** What the tournaments ask: that of the own server its area, the other one the server for all. */
export class OccupationPVPApi {
  reqGetAreaOccPvPInfo = requestTo(GameRoute.area_occupationPvPHandler_getAreaOccPvPInfo);
  reqJoinAreaOccPvP = requestTo(GameRoute.area_occupationPvPHandler_joinAreaOccPvP);
  reqGetAreaOccPvPPreInfo = requestTo(GameRoute.area_occupationPvPHandler_getAreaOccPvPPreInfo);
  reqGetAreaOccPvPFinalsInfo = requestTo(GameRoute.area_occupationPvPHandler_getAreaOccPvPFinalsInfo);
  reqGetAreaOccPvPFinalsWatchInfo = requestTo(
    GameRoute.area_occupationPvPHandler_getAreaOccPvPFinalsWatchInfo,
  );
  reqGetCrossOccPvPInfo = requestTo(GameRoute.cross_crossOccupationHandler_getCrossOccPvPInfo);
  reqGetCrossOccPvPPlayerInfo = requestTo(GameRoute.cross_crossOccupationHandler_getCrossOccPvPPlayerInfo);
  reqGetCrossOccPvPFinalsInfo = requestTo(GameRoute.cross_crossOccupationHandler_getCrossOccPvPFinalsInfo);
  reqEnterWatch = requestTo(GameRoute.cross_crossOccupationHandler_enterWatch);
  /** An `OccPVPViewStatus`: what the player has been told. */
  reqAssistAreaOccPvPUpdateViewStatus = requestTo(
    GameRoute.area_occupationPvPHandler_assistAreaOccPvPUpdateViewStatus,
    'viewStatus',
  );
  /** Places count from 1. */
  reqGetAreaOccPvPPreRankList = requestTo(
    GameRoute.area_occupationPvPHandler_getAreaOccPvPPreRankList,
    'startPos',
    'endPos',
  );
  /** Of a career, or of all with 0. */
  reqGetAreaOccPvPFinalsGroupInfo = requestTo(
    GameRoute.area_occupationPvPHandler_getAreaOccPvPFinalsGroupInfo,
    'group',
  );
  /** `opponent` is one of the players of the match. */
  reqGetAreaOccPvPFinalsReplayInfo = requestTo(
    GameRoute.area_occupationPvPHandler_getAreaOccPvPFinalsReplayInfo,
    'round',
    'opponent',
  );
  /** Side 0 or 1. */
  reqAssistAreaOccPvPFinalsWatchInfo = requestTo(
    GameRoute.area_occupationPvPHandler_assistAreaOccPvPFinalsWatchInfo,
    'option',
  );
  reqGetCrossOccPvPFinalsGroupInfo = requestTo(
    GameRoute.cross_crossOccupationHandler_getCrossOccPvPFinalsGroupInfo,
    'group',
  );
  /** A guess: `option` is a player or a server, by the `CrossOccPvPAssistType`. */
  reqAssistCrossOccPvPFinalsInfo = requestTo(
    GameRoute.cross_crossOccupationHandler_assistCrossOccPvPFinalsInfo,
    'assistType',
    'option',
  );
  /** Group 0 are the finals. */
  reqGetCrossOccPvPFinalsReplayInfo = requestTo(
    GameRoute.cross_crossOccupationHandler_getCrossOccPvPFinalsReplayInfo,
    'group',
    'round',
    'opponent',
  );
  reqAssistCrossOccPvPFinalsWatchInfo = requestTo(
    GameRoute.cross_crossOccupationHandler_assistCrossOccPvPFinalsWatchInfo,
    'option',
  );

  /** No message is agreed for it yet: until there is one it throws. */
  reqInterfaceTest(command: string, callback?: (result: Result<object>) => void) {
    return gameApi.request(GameRoute.area_occupationPvPHandler_interfaceTest, { command }, callback);
  }
}
