import { list, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { ItemChange } from '#messages/records/item-change';

const won = { rewards: list(1, ItemChange) };

export const giftPackHandler = handler('connector.giftPackHandler', {
  getKaifuGiftPackInfo: route(),
  getTaskReward: route({ uid: list(1, uint32) }),
  buyGiftPack: route({ uid: uint32(1) }, won),
  // After a lost fight: 1 against a stage boss, 2 in a copy.
  requestShouChong: route({ type: uint32(1) }),
  getMaxReward: route({ uid: uint32(1) }, won),
  // Whether each cargo of today's deal was taken.
  requestDailyDealInfo: route({}, { info: list(1, uint32) }),
  requestDailyDealFreeRward: route({ uid: uint32(1) }, won),
  // `uid` is the reward day, from 1.
  requestShouchongReward: route({ uid: uint32(1) }, won),
});
