/*
 * Compares the client's holy equipment with the server's for one player: the pieces, then what is
 * worn, the levels and the experience.
 */
import { expect } from 'vitest';
import type { Player } from '#server/players';
import { playerData } from '#state/player-data';

/**
 * Both sides may list the same pieces in different order.
 */
const byKey = <T extends { id: number }>(list: readonly T[]) => list.toSorted((a, b) => a.id - b.id);

export default ({ holy }: Player): void => {
  const { holyEquipData } = playerData;
  const { pieces, worn, levels, exps } = holy;
  expect(byKey(holyEquipData.getAllHolyBagList())).toEqual(byKey(pieces));
  const { equipDetail, lvDetail, expDetail } = holyEquipData.holyEquipData;
  expect([{ ...equipDetail }, { ...lvDetail }, { ...expDetail }]).toEqual([worn, levels, exps]);
};
