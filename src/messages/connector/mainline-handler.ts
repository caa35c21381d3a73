import { integer, list, map, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { EquipRecord } from '#messages/records/equipment';
import { ItemChange } from '#messages/records/item-change';

export const mainlineHandler = handler('connector.mainlineHandler', {
  // `baseCamp`: monsters of the stage, waves, monster level. `boss`: monster id, level. `add` in 1/100000.
  getInfo: route(
    {},
    {
      stageId: uint32(1),
      stageBoss: uint32(2),
      passTimes: uint32(3),
      baseCamp: list(4, uint32),
      boss: list(5, uint32),
      add: integer(6),
      dropCounts: map(7),
    },
  ),
  useBox: route({ amount: uint32(1) }, { newAmount: integer(1), dropCounts: map(2) }),
  // `qualitys` maps drop ids to kills since the last report.
  killMonster: route(
    { qualitys: map(1), autoSell: uint32(2) },
    { rewards: list(1, ItemChange), equips: list(2, EquipRecord), sellRewards: list(3, ItemChange) },
  ),
  passStage: route({}, { stageId: uint32(1), stageBoss: uint32(2), passTimes: uint32(3) }),
  passBoss: route(
    {},
    { rewards: list(1, ItemChange), equips: list(2, EquipRecord), sellRewards: list(3, ItemChange) },
  ),
  useBoxMulti: route(),
});
