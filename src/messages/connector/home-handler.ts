import { uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { HomeTalentInfo } from '#messages/records/home';

/** Talents of the study, by their ids. */
export const homeHandler = handler('connector.homeHandler', {
  onTalentInfo: route({}, HomeTalentInfo.fields),
  // The client takes the price itself.
  onTalentUpgrade: route({ id: uint32(1) }, { cur_tid: uint32(1), finish_time: uint32(2) }),
  // `tid` has one level more now.
  onTalentUpgradeFinish: route({}, { tid: uint32(1) }),
  onTalentSpeedUp: route(),
});
