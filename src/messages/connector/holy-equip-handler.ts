import { list, map, string, uint32, uint64 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { ItemChange } from '#messages/records/item-change';

/** The new level of a position, and the experience beyond it. */
const strengthened = { pos: uint32(1), lv: uint32(2), exp: uint32(3), costList: list(4, ItemChange) };
const opened = { costList: list(1, ItemChange), rewards: list(2, ItemChange) };

export const holyEquipHandler = handler('connector.holyEquipHandler', {
  onHolyEquipData: route(),
  // All pieces for the position, worn or not, as if they came just now.
  onGetHolyEquipBag: route({ pos: uint32(1) }, { list: list(1, ItemChange) }),
  onHolyEquipWear: route(
    { primaryKey: uint64(1), pos: uint32(2) },
    { primaryKey: uint64(1), pos: uint32(2) },
  ),
  onHolyEquipUnWear: route({ pos: uint32(1) }, { pos: uint32(1) }),
  // `costList` maps materials to amounts, `holyEquip` has the keys of the pieces fed in.
  onHolyEquipUpgrade: route({ pos: uint32(1), costList: map(2), holyEquip: list(3, uint64) }, strengthened),
  onNewHolyEquipUpgrade: route({ pos: uint32(1), costList: map(2) }, strengthened),
  // `list` is the JSON text of a list of keys.
  onHolyEquipRecover: route(
    { list: string(1) },
    { costList: list(1, ItemChange), reward: list(2, ItemChange) },
  ),
  // Quality to 2 (decomposed by itself) or 1.
  onHolyEquipRecoverSet: route({ list: map(1) }, { list: map(1) }),
  onHolyEquipRefine: route(
    { primaryKey: uint64(1), num: uint32(2), holyEquip: list(3, uint64) },
    { primaryKey: uint64(1), old_lv: uint32(2), new_lv: uint32(3), costList: list(4, ItemChange) },
  ),
  onSetHolyEquipStatus: route(
    { primaryKey: uint64(1), status: uint32(2) },
    { primaryKey: uint64(1), status: uint32(2) },
  ),
  onSelectHolyEquip: route({ itemId: uint32(1), num: uint32(2), equipId: uint32(3) }, opened),
  onCustomHolyEquip: route(
    { itemId: uint32(1), equipId: uint32(2), attrId1: uint32(3), attrId2: uint32(4) },
    opened,
  ),
});
