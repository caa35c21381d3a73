import { GameRoute } from '#messages/game-route';
import type { RouteName } from '#messages/routes';
import { gameApi, MsgCode, type ResultOf } from '#startup/game-api';
import { playerData } from '#state/player-data';

declare module '#startup/game-api' {
  interface GameApi {
    friendApi: FriendApi;
  }
}

type Done<R extends RouteName> = (result: ResultOf<R>) => void;

/** Every `idList` is the JSON text of a list of player ids. */
export class FriendApi {
  /** Positions count from 1. */
  getFriends(startPos: number, endPos: number, callback: Done<'area.friendHandler.getFriends'>): void {
    gameApi.request(GameRoute.area_friendHandler_getFriends, { startPos, endPos }, callback);
  }

  getApplys(startPos: number, endPos: number, callback: Done<'area.friendHandler.getApplys'>): void {
    gameApi.request(GameRoute.area_friendHandler_getApplys, { startPos, endPos }, callback);
  }

  /** Applies, or accepts who has applied himself. */
  addFriend(idList: string, callback: Done<'area.friendHandler.addFriend'>): void {
    gameApi.request(GameRoute.area_friendHandler_addFriend, { idList }, callback);
  }

  rejectAdd(idList: string, callback: Done<'area.friendHandler.rejectAdd'>): void {
    gameApi.request(GameRoute.area_friendHandler_rejectAdd, { idList }, callback);
  }

  search(condition: string, callback: Done<'area.friendHandler.search'>): void {
    gameApi.request(GameRoute.area_friendHandler_search, { condition }, callback);
  }

  getSuggest(callback: Done<'area.friendHandler.getSuggest'>): void {
    gameApi.request(GameRoute.area_friendHandler_getSuggest, {}, callback);
  }

  getBlackList(callback: Done<'area.friendHandler.getBlackList'>): void {
    gameApi.request(GameRoute.area_friendHandler_getBlackList, {}, callback);
  }

  delFriend(targetId: number, callback: Done<'area.friendHandler.delFriend'>): void {
    gameApi.request(GameRoute.area_friendHandler_delFriend, { targetId }, callback);
  }

  addBlack(targetId: number, callback: Done<'area.friendHandler.addBlack'>): void {
    gameApi.request(GameRoute.area_friendHandler_addBlack, { targetId }, callback);
  }

  delBlack(targetId: number, callback: Done<'area.friendHandler.delBlack'>): void {
    gameApi.request(GameRoute.area_friendHandler_delBlack, { targetId }, callback);
  }

  sendCoin(idList: string, callback: Done<'area.friendHandler.sendCoin'>): void {
    gameApi.request(GameRoute.area_friendHandler_sendCoin, { idList }, callback);
  }

  /** Collects the coins that these friends have sent. */
  getCoi(idList: string, callback: Done<'area.friendHandler.getCoin'>): void {
    gameApi.request(GameRoute.area_friendHandler_getCoin, { idList }, result => {
      if (result.code === MsgCode.OK) void playerData.bag.resultData(result.data.rewards);
      callback(result);
    });
  }

  getOnlineFriends(callback: Done<'area.friendHandler.getOnlineFriends'>): void {
    gameApi.request(GameRoute.area_friendHandler_getOnlineFriends, {}, callback);
  }
}
