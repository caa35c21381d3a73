import { integer, list, map, string, uint32, uint64 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { ItemChange } from '#messages/records/item-change';
import { WornWings } from '#messages/records/wing';

const opened = { costList: list(1, ItemChange), rewards: list(2, ItemChange) };

export const wingHandler = handler('connector.wingHandler', {
  // All pieces of the player, worn or not, as if they came just now.
  onWingData: route({}, { list: list(1, ItemChange), schemes: list(2, WornWings) }),
  onWingWear: route({ primaryKey: uint64(1), scheme: uint32(2) }),
  // The levels of the piece that was worn there go over to the new one; what it cannot take comes back as material.
  onWingWearAndUpgrade: route(
    { primaryKey: uint64(1), scheme: uint32(2) },
    {
      primaryKey: uint64(1),
      scheme: uint32(2),
      oldPrimaryKey: uint64(3),
      rewardList: list(4, ItemChange),
      newLv: uint32(5),
      newVal: integer(6),
    },
  ),
  onWingUnWear: route({ pos: uint32(1), scheme: uint32(2) }, { pos: uint32(1), scheme: uint32(2) }),
  onSetWingStatus: route({ primaryKey: uint64(1), status: uint32(2) }),
  onWingRedPoint: route({ primaryKey: uint64(1) }),
  // 0 takes the look off.
  onUseWingSkin: route({ skin: uint32(1) }, { skin: uint32(1) }),
  onWingUpgrade: route(
    { primaryKey: uint64(1), itemNum: uint32(2) },
    { primaryKey: uint64(1), level: uint32(2), mainVal: integer(3), costList: list(4, ItemChange) },
  ),
  // `list` is the JSON text of a list of keys.
  onWingRecover: route({ list: string(1) }, { costList: list(1, ItemChange), reward: list(2, ItemChange) }),
  onWingReset: route({ primaryKey: uint64(1) }, { reward: list(1, ItemChange) }),
  // Unlocks an advanced look, or raises it.
  onWingLevel: route(
    { id: uint32(1) },
    { id: uint32(1), lv: uint32(2), costList: list(3, ItemChange), reward: list(4, ItemChange) },
  ),
  onAdvWingWear: route({ id: uint32(1) }),
  onSetWingSkill: route({ id: uint32(1) }, { id: uint32(1) }),
  onSelectWingEquip: route({ itemId: uint32(1), num: uint32(2), equipId: uint32(3) }, opened),
  // `attr` has the libraries of the chosen sub-attributes.
  onCustomWingEquipType: route({ itemId: uint32(1), equipId: uint32(2), attr: list(3, uint32) }, opened),
  // `keep` names the sub-attributes to keep, once the piece has its full number of them.
  onWingFuse: route(
    { primaryKey: uint64(1), costKey: uint64(2), keep: list(3, uint32) },
    {
      primaryKey: uint64(1),
      sub_attr: map(2, integer),
      costList: list(3, ItemChange),
      fuseCount: map(4),
    },
  ),
  onSkillLevelUp: route({}, { skill_lv: uint32(1), costList: list(2, ItemChange) }),
  // Takes what all new pieces in the book have brought.
  onCollection: route({}, { collection: map(1), rewards: list(2, ItemChange) }),
});
