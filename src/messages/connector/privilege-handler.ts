import { uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';

export const privilegeHandler = handler('connector.privilegeHandler', {
  onPrivilegeDetailList: route(),
  onGetPrivilegeDayReward: route({ cardId: uint32(1) }),
  onGetAllReward: route(),
  onGetDayReward: route(),
});
