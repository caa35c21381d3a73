import { list, string, uint32, uint64 } from '#messages/fields';
import { handler, route } from '#messages/handler';

export const wingHandler = handler('connector.wingHandler', {
  onWingData: route(),
  onWingWear: route({ primaryKey: uint64(1), scheme: uint32(2) }),
  onWingWearAndUpgrade: route({ primaryKey: uint64(1), scheme: uint32(2) }),
  onWingUnWear: route({ pos: uint32(1), scheme: uint32(2) }),
  onSetWingStatus: route({ primaryKey: uint64(1), status: uint32(2) }),
  onWingRedPoint: route({ primaryKey: uint64(1) }),
  // 0 takes the look off.
  onUseWingSkin: route({ skin: uint32(1) }),
  onWingUpgrade: route({ primaryKey: uint64(1), itemNum: uint32(2) }),
  // `list` is the JSON text of a list of keys.
  onWingRecover: route({ list: string(1) }),
  onWingReset: route({ primaryKey: uint64(1) }),
  onWingLevel: route({ id: uint32(1) }),
  onAdvWingWear: route({ id: uint32(1) }),
  onSetWingSkill: route({ id: uint32(1) }),
  onSelectWingEquip: route({ itemId: uint32(1), num: uint32(2), equipId: uint32(3) }),
  onCustomWingEquipType: route({ itemId: uint32(1), equipId: uint32(2), attr: list(3, uint32) }),
  // `keep` names the sub-attributes to keep, once the piece has its full number of them.
  onWingFuse: route({ primaryKey: uint64(1), costKey: uint64(2), keep: list(3, uint32) }),
  onSkillLevelUp: route(),
  onCollection: route(),
});
