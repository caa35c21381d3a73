import { int32, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';

export const soulSpiritHandler = handler('connector.soulSpiritHandler', {
  soulSpiritInfo: route(),
  soulSpiritCallInfo: route(),
  unlockSlot: route(),
  callNewOne: route({ type: uint32(1) }),
  // `slot1` receives the merged spirit, `slot2` is left empty.
  mergeNewOne: route({ slot1: uint32(1), slot2: uint32(2) }),
  // Fight seats are -1 to -3, bag seats count from 1.
  swapSeat: route({ slot1: int32(1), slot2: int32(2) }),
  collectActive: route({ soulId: uint32(1) }),
  levelUp: route({ slot: int32(1) }),
  transferSoul: route({ costSlot: uint32(1), otherSlot: uint32(2), targetSoulId: uint32(3) }),
  resetLevel: route({ slot: int32(1) }),
});
