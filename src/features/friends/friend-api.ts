import { GameRoute } from '#messages/game-route';
import { type Callback, gameApi, MsgCode } from '#startup/game-api';
import { playerData } from '#state/player-data';

declare module '#startup/game-api' {
  interface GameApi {
    friendApi: FriendApi;
  }
}

/** Every `idList` is the JSON text of a list of player ids. */
export class FriendApi {
  /** Positions count from 1. */
  getFriends(startPos: number, endPos: number, callback?: Callback<'area.friendHandler.getFriends'>) {
    return gameApi.request(GameRoute.area_friendHandler_getFriends, { startPos, endPos }, callback);
  }

  getApplys(startPos: number, endPos: number, callback?: Callback<'area.friendHandler.getApplys'>) {
    return gameApi.request(GameRoute.area_friendHandler_getApplys, { startPos, endPos }, callback);
  }

  /** Applies, or accepts who has applied himself. */
  addFriend(idList: string, callback?: Callback<'area.friendHandler.addFriend'>) {
    return gameApi.request(GameRoute.area_friendHandler_addFriend, { idList }, callback);
  }

  rejectAdd(idList: string, callback?: Callback<'area.friendHandler.rejectAdd'>) {
    return gameApi.request(GameRoute.area_friendHandler_rejectAdd, { idList }, callback);
  }

  search(condition: string, callback?: Callback<'area.friendHandler.search'>) {
    return gameApi.request(GameRoute.area_friendHandler_search, { condition }, callback);
  }

  getSuggest(callback?: Callback<'area.friendHandler.getSuggest'>) {
    return gameApi.request(GameRoute.area_friendHandler_getSuggest, {}, callback);
  }

  getBlackList(callback?: Callback<'area.friendHandler.getBlackList'>) {
    return gameApi.request(GameRoute.area_friendHandler_getBlackList, {}, callback);
  }

  delFriend(targetId: number, callback?: Callback<'area.friendHandler.delFriend'>) {
    return gameApi.request(GameRoute.area_friendHandler_delFriend, { targetId }, callback);
  }

  addBlack(targetId: number, callback?: Callback<'area.friendHandler.addBlack'>) {
    return gameApi.request(GameRoute.area_friendHandler_addBlack, { targetId }, callback);
  }

  delBlack(targetId: number, callback?: Callback<'area.friendHandler.delBlack'>) {
    return gameApi.request(GameRoute.area_friendHandler_delBlack, { targetId }, callback);
  }

  sendCoin(idList: string, callback?: Callback<'area.friendHandler.sendCoin'>) {
    return gameApi.request(GameRoute.area_friendHandler_sendCoin, { idList }, callback);
  }

  /** Collects the coins that these friends have sent. */
  getCoi(idList: string, callback?: Callback<'area.friendHandler.getCoin'>) {
    return gameApi.request(GameRoute.area_friendHandler_getCoin, { idList }, result => {
      if (result.code === MsgCode.OK) void playerData.bag.resultData(result.data.rewards);
      callback?.(result);
    });
  }

  getOnlineFriends(callback?: Callback<'area.friendHandler.getOnlineFriends'>) {
    return gameApi.request(GameRoute.area_friendHandler_getOnlineFriends, {}, callback);
  }
}
