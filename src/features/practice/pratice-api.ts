/*
 * Declares the server requests of the practice feature, each as a field built from a route and the
 * names of its parameters. Callers pass the values in the order of those names:
 * requestRobLocal(floor, point, health) fills room, pos and curHp. The feature's index registers
 * the class as praticeApi, and callers reach it through gameApi and mostly unwrap the answers with
 * replyOf.
 */
import { GameRoute } from '#messages/game-route';
import { requestOnce, requestTo } from '#startup/game-api';

/**
 * The name has to match the key under requests in the feature's index; this declaration only gives
 * it a type.
 */
declare module '#startup/game-api' {
  interface GameApi {
    praticeApi: PraticeApi;
  }
}

/** Requests of the practice rooms. `mid` is a halo, `pos` a point from 1. */
export class PraticeApi {
  requestPractiseInfo = requestTo(GameRoute.area_homePractiseHandler_onPractiseInfo);
  requestBeginPratise = requestTo(GameRoute.area_homePractiseHandler_onStartMyPractise, 'mid', 'pos');
  requestBeginPratiseInOther = requestTo(
    GameRoute.area_homePractiseHandler_onStartOtherPractise,
    'uid',
    'mid',
    'pos',
    'mcost',
    'mflag',
  );
  requestBeginPratiseLocal = requestTo(
    GameRoute.area_homePractiseHandler_onStartCommonPractise,
    'room',
    'mid',
    'pos',
  );
  requestEndPratise = requestTo(GameRoute.area_homePractiseHandler_onEndPractise, 'mid');
  requestCommonEndPratise = requestTo(GameRoute.area_homePractiseHandler_onEndCommonPractise, 'mid');
  /**
   * Opens a robbery, and requestRobOther reports its end; the common floors have the same pair
   * below. Robberies notes the time before it sends the start, to find the outcome in the fight
   * log later.
   */
  requestRobOtherStart = requestTo(GameRoute.area_homePractiseHandler_onPlunderOtherStart, 'uid', 'pos');
  /**
   * curHp is what the robbed halo has left. Here the status in the answer decides whether it is
   * out, while on a common floor Robberies goes by health <= 0.
   */
  requestRobOther = requestTo(GameRoute.area_homePractiseHandler_onPlunderOther, 'uid', 'pos', 'curHp');
  requestRobLocalStart = requestTo(GameRoute.area_homePractiseHandler_onPlunderCommStart, 'room', 'pos');
  requestRobLocal = requestTo(GameRoute.area_homePractiseHandler_onPlunderComm, 'room', 'pos', 'curHp');
  requestFriendList = requestTo(GameRoute.area_homePractiseHandler_onFriendPractiseList);
  requestFindAndKeepList = requestTo(GameRoute.area_homePractiseHandler_onOtherPractiseList);
  /**
   * An opt of 1 keeps the room of uid and 2 takes it out of the list.
   */
  requestKeepPratice = requestTo(GameRoute.area_homePractiseHandler_onCollectPractise, 'uid', 'opt');
  /**
   * Answers with list, colist and time like requestFindAndKeepList, so RoomLists stores both the
   * same way.
   */
  requestFlushPratice = requestTo(GameRoute.area_homePractiseHandler_onFlushPractiseList);
  requestShowMount = requestTo(GameRoute.area_homePractiseHandler_onSetShowMount, 'mount');
  requestPratiseLooking = requestTo(GameRoute.area_homePractiseHandler_onPlayerPractise, 'uid');
  requestPratiseLocal = requestTo(GameRoute.area_homePractiseHandler_onCommonPractise);
  requestIntoLocalRoom = requestTo(GameRoute.area_homePractiseHandler_onCommonPractiseToRoom, 'roomId');
  requestPratiseManager = requestTo(GameRoute.area_homePractiseHandler_onManagerInfo);
  requestPratiseManagerSet = requestTo(
    GameRoute.area_homePractiseHandler_onManagerSet,
    'open',
    'limit',
    'rate',
  );
  requestPratiseDefaultDeco = requestTo(GameRoute.area_homePractiseHandler_onDefaultDecoChange, 'id');
  requestPratiseDecoChange = requestTo(
    GameRoute.area_homePractiseHandler_onDecoChange,
    'pos',
    'id',
    'x',
    'y',
  );
  requestPratiseDecoUpgrade = requestOnce(GameRoute.area_homePractiseHandler_onDecoUpgrade, 'id');
  onReqPractiseReward = requestOnce(GameRoute.area_homePractiseHandler_onReqPractiseReward, 'uid', 'mid');
  requestReqHelp = requestTo(GameRoute.area_homePractiseHandler_onReqHelp);
  onEventLog = requestTo(GameRoute.area_homePractiseHandler_onEventLog);
  /**
   * Read by the log view and also by Robberies, which searches it for a won or lost fight when no
   * news of a robbery has come.
   */
  onFightLog = requestTo(GameRoute.area_homePractiseHandler_onFightLog);
  onReqPratiseMountTime = requestTo(GameRoute.area_homePractiseHandler_onGetMountTime);
  onReqPratiseDebuffInfo = requestTo(GameRoute.area_homePractiseHandler_getDebuffInfo);
  /** Whoever is called for help asks about the halo by its owner. */
  onReqPratisePosInfo = requestTo(GameRoute.area_homePractiseHandler_onReqPractiseMountInfo, 'uid', 'mid');
}
