import { string, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';

export const gActivityHandler = handler('connector.gActivityHandler', {
  onActivityList: route(),
  onActivityInfo: route({ actId: uint32(1) }),
  // `requestContent` is the JSON text of the operation `opt` and what it needs.
  onActivityOption: route({ actId: uint32(1), requestContent: string(2) }),
  onGetReward: route({ actId: uint32(1), operType: uint32(2), operValue: uint32(3) }),
});
