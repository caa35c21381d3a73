import { list, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { HomeTalentInfo } from '#messages/records/home';
import { ItemChange } from '#messages/records/item-change';

/** Talents of the study, by their ids. */
export const homeHandler = handler('connector.homeHandler', {
  onTalentInfo: route({}, HomeTalentInfo.fields),
  onTalentUpgrade: route(
    { id: uint32(1) },
    { cur_tid: uint32(1), finish_time: uint32(2), costList: list(3, ItemChange) },
  ),
  // `tid` has one level more now.
  onTalentUpgradeFinish: route({}, { tid: uint32(1) }),
  onTalentSpeedUp: route(),
});
