import { int32, integer, list, map, record, string, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { EquipRecord, EquipUpgrade } from '#messages/records/equipment';
import { ItemChange } from '#messages/records/item-change';

export const equipHandler = handler('connector.equipHandler', {
  openBox: route(
    { amount: uint32(1) },
    { equips: list(1, EquipRecord), newAmount: integer(2), rewards: list(3, ItemChange) },
  ),
  openBoxAuto: route(
    { amount: uint32(1) },
    { equips: list(1, EquipRecord), newAmount: integer(2), rewards: list(3, ItemChange) },
  ),
  autoSetting: route({
    qualityMin: uint32(1),
    fightUp: uint32(2),
    attrCondi: uint32(3),
    attr_1: list(4, uint32),
    attr_2: list(5, uint32),
    extend: string(6),
  }),
  autoSettingInfo: route(),
  boxMultiInfo: route({}, { offlineSec: uint32(1) }),
  boxLuckReset: route({}, { luckDtSt: uint32(1), luckOnline: uint32(2), luckCount: uint32(3) }),
  // `type` 2 opens a lucky bag; without it the boxes gathered while away are opened.
  openBoxMulti: route(
    { type: uint32(1) },
    { equips: list(1, EquipRecord), newAmount: integer(2), rewards: list(3, ItemChange), amount: uint32(4) },
  ),
  equipDress: route({ id: uint32(1) }),
  // `idList` is the JSON text of a list of ids.
  equipSell: route({ idList: string(1) }, { rewards: list(1, ItemChange) }),
  // One paid step while steps remain, then the start of the timed upgrade.
  boxUpgrade: route(
    {},
    {
      boxUpStage: int32(1),
      boxUpEnd: uint32(2),
      consumeItems: list(3, ItemChange),
      rewards: list(4, ItemChange),
    },
  ),
  // `type` 1 pays with the speed-up item, 2 with a watched video.
  boxUpdateReduceTime: route(
    { type: uint32(1) },
    { boxUpEnd: uint32(1), cold: uint32(2), consumeItems: list(3, ItemChange) },
  ),
  // Look kind to look id; 0 takes the look off.
  skinSortSet: route({ typeToSort: map(1) }),
  skinActive: route({ skinId: uint32(1) }, { consumeItems: list(1, ItemChange) }),
  // The look is the player's until then, in server seconds.
  skinTry: route({ skinId: uint32(1) }, { endDtSec: uint32(1) }),
  getEquipByItem: route({ itemId: uint32(1) }, { equip: record(1, EquipRecord) }),
  getAllEquip: route({}, { equips: list(1, EquipRecord) }),
  getBoxInfo: route({}, { boxLevel: uint32(1), boxUpStage: int32(2), boxUpEnd: uint32(3) }),
  // `useProtect` is the item id of the protection, 0 for none.
  equipUpgrade: route(
    { equipType: uint32(1), useLuck: uint32(2), useProtect: uint32(3) },
    { info: record(1, EquipUpgrade), consumeItems: list(2, ItemChange) },
  ),
  // `lockPos` counts the kept entries from 1.
  equipRefresh: route(
    { equipType: uint32(1), lockPos: list(2, uint32) },
    { info: record(1, EquipUpgrade), consumeItems: list(2, ItemChange) },
  ),
  // `isReplace` 0 keeps the entries worn, 1 takes the new ones.
  equipRefreshReplace: route(
    { equipType: uint32(1), isReplace: uint32(2) },
    { info: record(1, EquipUpgrade) },
  ),
  protectItemCompose: route(
    { count: uint32(1), composeId: uint32(2) },
    { consumeItems: list(1, ItemChange), rewards: list(2, ItemChange) },
  ),
  gemSlot: route(
    { equipType: uint32(1), pos: uint32(2), itemId: uint32(3) },
    { info: record(1, EquipUpgrade), consumeItems: list(2, ItemChange), rewards: list(3, ItemChange) },
  ),
  gemCompose: route(
    { idList: list(1, uint32) },
    { consumeItems: list(1, ItemChange), rewards: list(2, ItemChange) },
  ),
});
