import { string, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';

export const friendHandler = handler('area.friendHandler', {
  getFriends: route({ startPos: uint32(1), endPos: uint32(2) }),
  getOnlineFriends: route(),
  getApplys: route({ startPos: uint32(1), endPos: uint32(2) }),
  // Every `idList` is the JSON text of a list of player ids.
  addFriend: route({ idList: string(1) }),
  search: route({ condition: string(1) }),
  getSuggest: route(),
  delFriend: route({ targetId: uint32(1) }),
  getBlackList: route(),
  addBlack: route({ targetId: uint32(1) }),
  delBlack: route({ targetId: uint32(1) }),
  sendCoin: route({ idList: string(1) }),
  getCoin: route({ idList: string(1) }),
  rejectAdd: route({ idList: string(1) }),
});
