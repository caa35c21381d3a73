import { int32, list, record, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { ItemChange } from '#messages/records/item-change';
import { SoulCallInfo, SoulCollected, SoulSpirit } from '#messages/records/soul-spirit';

const costItemList = list(9, ItemChange);

export const soulSpiritHandler = handler('connector.soulSpiritHandler', {
  soulSpiritInfo: route(
    {},
    {
      fightList: list(1, SoulSpirit),
      // One for each open seat.
      bagSlotList: list(2, SoulSpirit),
      callList: list(3, SoulCallInfo),
      collectList: list(4, SoulCollected),
      maxSlot: uint32(5),
      // Won while the bag was full.
      waiting: uint32(6),
    },
  ),
  soulSpiritCallInfo: route({}, { callList: list(1, SoulCallInfo) }),
  unlockSlot: route(),
  callNewOne: route(
    { type: uint32(1) },
    {
      callInfo: record(1, SoulCallInfo),
      newSoulSpirit: record(2, SoulSpirit),
      newActiveSoul: record(3, SoulCollected),
      costItemList,
    },
  ),
  // `slot1` receives the merged spirit, `slot2` is left empty.
  mergeNewOne: route(
    { slot1: uint32(1), slot2: uint32(2) },
    { newSoulSpirit: record(1, SoulSpirit), newActiveSoul: record(2, SoulCollected) },
  ),
  // Fight seats are -1 to -3, bag seats count from 1.
  swapSeat: route({ slot1: int32(1), slot2: int32(2) }, { slotList: list(1, SoulSpirit) }),
  // 0 claims all rewards that wait.
  collectActive: route(
    { soulId: uint32(1) },
    { collectList: list(1, SoulCollected), collectRewards: list(2, ItemChange) },
  ),
  levelUp: route({ slot: int32(1) }, { slot: record(1, SoulSpirit), costItemList }),
  // `otherSlot` becomes the target for the spirit in `costSlot`, of which comes back what was spent on its level.
  transferSoul: route(
    { costSlot: uint32(1), otherSlot: uint32(2), targetSoulId: uint32(3) },
    { newActiveSoul: record(1, SoulCollected), costItemList },
  ),
  resetLevel: route({ slot: int32(1) }, { slot: record(1, SoulSpirit), expItems: list(2, ItemChange) }),
});
