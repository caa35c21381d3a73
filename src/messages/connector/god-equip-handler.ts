import { uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';

export const godEquipHandler = handler('connector.godEquipHandler', {
  onGodEquipUpgrade: route({ iType: uint32(1) }),
  onGodEquipUnlock: route({ id: uint32(1) }),
  onGodEquipUpStar: route({ id: uint32(1) }),
  // 0 takes the look off.
  onGodEquipSwitch: route({ id: uint32(1) }),
  onGodEquipBuffer: route({ id: uint32(1) }),
  // `type` is the slot, 1 to 6.
  replaceSoulRef: route({ type: uint32(1), lv: uint32(2) }),
  upgradeSoulRef: route({ type: uint32(1) }),
  mergeSoulRef: route({ type: uint32(1) }),
  onSkillLevelUp: route(),
});
