import { list, string, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { ActivityEntry } from '#messages/records/activity';
import { ItemChange } from '#messages/records/item-change';

/** All activities share these routes; what each kind keeps and does goes as JSON text. */
export const gActivityHandler = handler('connector.gActivityHandler', {
  onActivityList: route({}, { list: list(1, ActivityEntry) }),
  // Answers with the player's record there.
  onActivityInfo: route({ actId: uint32(1) }, { responseContent: string(1) }),
  // `requestContent` is the JSON text of the operation `opt` and what it needs.
  onActivityOption: route({ actId: uint32(1), requestContent: string(2) }, { responseContent: string(1) }),
  onGetReward: route(
    { actId: uint32(1), operType: uint32(2), operValue: uint32(3) },
    { rewards: list(1, ItemChange) },
  ),
});
