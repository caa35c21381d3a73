import { uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';

export const homeHandler = handler('connector.homeHandler', {
  onTalentInfo: route(),
  onTalentUpgrade: route({ id: uint32(1) }),
  onTalentUpgradeFinish: route(),
  onTalentSpeedUp: route(),
});
