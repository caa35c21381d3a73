import { list, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { ItemChange } from '#messages/records/item-change';
import { PrivilegeCard } from '#messages/records/privilege-card';

export const privilegeHandler = handler('connector.privilegeHandler', {
  // `dayReward` is 1 once today's free gift has been taken.
  onPrivilegeDetailList: route({}, { cards: list(1, PrivilegeCard), dayReward: uint32(2) }),
  onGetPrivilegeDayReward: route({ cardId: uint32(1) }, { reward: list(1, ItemChange) }),
  // The free gift, and the daily rewards of all cards that stand among the recharge gifts.
  onGetAllReward: route({}, { reward: list(1, ItemChange) }),
  // The free gift, and the daily rewards of the card for them.
  onGetDayReward: route({}, { reward: list(1, ItemChange) }),
});
