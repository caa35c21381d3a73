/*
 * Compares the pieces and upgrades that the client holds with those of the server's player, and
 * fails where they differ.
 */
import { expect } from 'vitest';
import type { Player } from '#server/players';
import { playerData } from '#state/player-data';

/**
 * Sorted, so that order does not count.
 */
const places = (equips: readonly { id?: number; slot?: number }[]) =>
  equips.map(({ id, slot }) => `${id}: ${slot}`).sort();

export default ({ equips, upgrades }: Player): void => {
  const { equip, equipUpgrades } = playerData;
  expect(places([...equip.getEquipSlot0(), ...equip.getEquipSlot1()])).toEqual(places(equips));
  // The empty rareRefresh stands in only where the client's record has none.
  for (const upgrade of upgrades)
    expect({ rareRefresh: [], ...equipUpgrades.getUpgradeInfoByType(upgrade.type) }).toEqual(upgrade);
};
