import { GameRoute } from '#messages/game-route';
import { type Callback, gameApi, MsgCode, requestTo } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    friendApi: FriendApi;
  }
}

/** Every `idList` is the JSON text of a list of player ids. */
export class FriendApi {
  /** Positions count from 1. */
  getFriends = requestTo(GameRoute.area_friendHandler_getFriends, 'startPos', 'endPos');
  getApplys = requestTo(GameRoute.area_friendHandler_getApplys, 'startPos', 'endPos');
  /** Applies, or accepts who has applied himself. */
  addFriend = requestTo(GameRoute.area_friendHandler_addFriend, 'idList');
  rejectAdd = requestTo(GameRoute.area_friendHandler_rejectAdd, 'idList');
  search = requestTo(GameRoute.area_friendHandler_search, 'condition');
  getSuggest = requestTo(GameRoute.area_friendHandler_getSuggest);
  getBlackList = requestTo(GameRoute.area_friendHandler_getBlackList);
  delFriend = requestTo(GameRoute.area_friendHandler_delFriend, 'targetId');
  addBlack = requestTo(GameRoute.area_friendHandler_addBlack, 'targetId');
  delBlack = requestTo(GameRoute.area_friendHandler_delBlack, 'targetId');
  sendCoin = requestTo(GameRoute.area_friendHandler_sendCoin, 'idList');

  /** Collects the coins that these friends have sent. The answer doesn't say how many there are now. */
  getCoi(idList: string, callback?: Callback<'area.friendHandler.getCoin'>) {
    return gameApi.request(GameRoute.area_friendHandler_getCoin, { idList }, result => {
      if (result.code === MsgCode.OK) gameApi.catchUp();
      callback?.(result);
    });
  }

  getOnlineFriends = requestTo(GameRoute.area_friendHandler_getOnlineFriends);
}
