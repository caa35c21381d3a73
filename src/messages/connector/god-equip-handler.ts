import { list, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { MergedSoulStone } from '#messages/records/god-equip';
import { ItemChange } from '#messages/records/item-change';

const raised = {
  id: uint32(1),
  lv: uint32(2),
  costList: list(3, ItemChange),
  reward: list(4, ItemChange),
};

export const godEquipHandler = handler('connector.godEquipHandler', {
  // `iType` 1 raises by one level, 2 as far as the material lasts. `id` is the look shown afterwards.
  onGodEquipUpgrade: route(
    { iType: uint32(1) },
    { iType: uint32(1), lv: uint32(2), id: uint32(3), costList: list(4, ItemChange) },
  ),
  onGodEquipUnlock: route({ id: uint32(1) }, raised),
  onGodEquipUpStar: route({ id: uint32(1) }, raised),
  // 0 takes the look off.
  onGodEquipSwitch: route({ id: uint32(1) }, { id: uint32(1) }),
  onGodEquipBuffer: route({ id: uint32(1) }, { id: uint32(1) }),
  // `type` is the slot, 1 to 6.
  replaceSoulRef: route({ type: uint32(1), lv: uint32(2) }, { type: uint32(1), lv: uint32(2) }),
  upgradeSoulRef: route({ type: uint32(1) }, { type: uint32(1), lv: uint32(2) }),
  mergeSoulRef: route({ type: uint32(1) }, { type: uint32(1), mergeList: list(2, MergedSoulStone) }),
  onSkillLevelUp: route({}, { skill_lv: uint32(1), costList: list(2, ItemChange) }),
});
