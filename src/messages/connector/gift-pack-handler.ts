import { list, string, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { ItemChange } from '#messages/records/item-change';

const won = { rewards: list(1, ItemChange) };

export const giftPackHandler = handler('connector.giftPackHandler', {
  // The growth path, as in the record of the player.
  getKaifuGiftPackInfo: route({}, { kaifu: string(1), chongchi: string(2) }),
  // `uid` holds the ids of tasks of the growth path.
  getTaskReward: route({ uid: list(1, uint32) }, won),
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
