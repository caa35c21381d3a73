/*
 * Compares the server's artifacts of a player with the client's copy; stones and slots must even
 * stand in the same order.
 */
import { expect } from 'vitest';
import type { Player } from '#server/players';
import { playerData } from '#state/player-data';

export default ({ artifacts }: Player): void => {
  const { refs_list, refs_slot_list, ...others } = artifacts;
  const { sGodEquipData, soulMap, soulSlotMap } = playerData.godEquip;
  expect(sGodEquipData).toMatchObject(others);
  expect([...soulMap.values()]).toEqual(refs_list);
  expect([...soulSlotMap.values()]).toEqual(refs_slot_list);
};
