/*
 * Checks through EquipData how wearing a piece rearranges the waiting list, for a player who
 * starts with one worn sword and three waiting pieces.
 */
import { expect, test } from 'vitest';
import type { EquipRecord } from '#messages/records/equipment';
import { playerData } from '#state/player-data';
import { startPlayer } from '#tests/player-stage';

test('a piece that comes back waits in the place of the one that replaces it', () => {
  const sword = (id: number, slot = 0): EquipRecord => ({ id, equip_id: 101, slot });
  const helmet = (id: number): EquipRecord => ({ id, equip_id: 201, slot: 0 });
  startPlayer({ equips: [sword(1, 1), helmet(2), sword(3), helmet(4)] });
  const { equip } = playerData;
  // Swords 1 and 3 swap places, which turns the order 1, 2, 3, 4 into 3, 2, 1, 4.
  equip.wearEquip(3);
  expect([equip.getBuyType(1)?.id, equip.getEquipSlot0Id()]).toEqual([3, [2, 1, 4]]);
  // On a part without a piece, nothing comes back.
  equip.wearEquip(4);
  expect(equip.getEquipSlot0Id()).toEqual([2, 1]);
});
