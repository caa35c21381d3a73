import { list, string, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { FriendEntry } from '../records/friend';

const players = { list: list(1, FriendEntry) };

export const friendHandler = handler('area.friendHandler', {
  // Positions count from 1. `sendCoins` are the friends who have had their coins today, `getCoins` those whose coins wait.
  getFriends: route(
    { startPos: uint32(1), endPos: uint32(2) },
    { ...players, total: uint32(2), sendCoins: list(3, uint32), getCoins: list(4, uint32) },
  ),
  getOnlineFriends: route({}, players),
  getApplys: route({ startPos: uint32(1), endPos: uint32(2) }, { ...players, total: uint32(2) }),
  // Every `idList` is the JSON text of a list of player ids. Who has applied himself becomes a friend at once.
  addFriend: route({ idList: string(1) }),
  // The condition is a part of the name, or the id.
  search: route({ condition: string(1) }, players),
  getSuggest: route({}, players),
  delFriend: route({ targetId: uint32(1) }),
  getBlackList: route({}, players),
  addBlack: route({ targetId: uint32(1) }),
  delBlack: route({ targetId: uint32(1) }),
  sendCoin: route({ idList: string(1) }),
  // The coins are in the bag at the next login.
  getCoin: route({ idList: string(1) }),
  rejectAdd: route({ idList: string(1) }),
});
