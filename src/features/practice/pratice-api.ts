import { GameRoute } from '#messages/game-route';
import type { RouteName } from '#messages/routes';
import { type Body, type Callback, gameApi } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    praticeApi: PraticeApi;
  }
}

type PracticeRoute = Extract<RouteName, `area.homePractiseHandler.${string}`>;

/** A request whose body is all that it takes. */
const request =
  <Route extends PracticeRoute>(route: Route) =>
  (body: Body<Route>, done?: Callback<Route>) =>
    gameApi.request(route, body, done);

/** Requests of the practice rooms. `mid` is a halo, `pos` a point from 1. */
export class PraticeApi {
  requestPractiseInfo = request(GameRoute.area_homePractiseHandler_onPractiseInfo);
  requestBeginPratise = request(GameRoute.area_homePractiseHandler_onStartMyPractise);
  requestBeginPratiseInOther = request(GameRoute.area_homePractiseHandler_onStartOtherPractise);
  requestBeginPratiseLocal = request(GameRoute.area_homePractiseHandler_onStartCommonPractise);
  requestEndPratise = request(GameRoute.area_homePractiseHandler_onEndPractise);
  requestCommonEndPratise = request(GameRoute.area_homePractiseHandler_onEndCommonPractise);
  requestRobOtherStart = request(GameRoute.area_homePractiseHandler_onPlunderOtherStart);
  requestRobOther = request(GameRoute.area_homePractiseHandler_onPlunderOther);
  requestRobLocalStart = request(GameRoute.area_homePractiseHandler_onPlunderCommStart);
  requestRobLocal = request(GameRoute.area_homePractiseHandler_onPlunderComm);
  requestFriendList = request(GameRoute.area_homePractiseHandler_onFriendPractiseList);
  requestFindAndKeepList = request(GameRoute.area_homePractiseHandler_onOtherPractiseList);
  requestKeepPratice = request(GameRoute.area_homePractiseHandler_onCollectPractise);
  requestFlushPratice = request(GameRoute.area_homePractiseHandler_onFlushPractiseList);
  requestShowMount = request(GameRoute.area_homePractiseHandler_onSetShowMount);
  requestPratiseLooking = request(GameRoute.area_homePractiseHandler_onPlayerPractise);
  requestPratiseLocal = request(GameRoute.area_homePractiseHandler_onCommonPractise);
  requestIntoLocalRoom = request(GameRoute.area_homePractiseHandler_onCommonPractiseToRoom);
  requestPratiseManager = request(GameRoute.area_homePractiseHandler_onManagerInfo);
  requestPratiseManagerSet = request(GameRoute.area_homePractiseHandler_onManagerSet);
  requestPratiseDefaultDeco = request(GameRoute.area_homePractiseHandler_onDefaultDecoChange);
  requestPratiseDecoChange = request(GameRoute.area_homePractiseHandler_onDecoChange);
  requestPratiseDecoUpgrade = request(GameRoute.area_homePractiseHandler_onDecoUpgrade);
  onReqPractiseReward = request(GameRoute.area_homePractiseHandler_onReqPractiseReward);
  onEventLog = request(GameRoute.area_homePractiseHandler_onEventLog);
  onFightLog = request(GameRoute.area_homePractiseHandler_onFightLog);
  onReqPratiseMountTime = request(GameRoute.area_homePractiseHandler_onGetMountTime);
  onReqPratiseDebuffInfo = request(GameRoute.area_homePractiseHandler_getDebuffInfo);
  /** Whoever is called for help asks about the halo by its owner. */
  onReqPratisePosInfo = request(GameRoute.area_homePractiseHandler_onReqPractiseMountInfo);
}
