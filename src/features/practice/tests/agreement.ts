/*
 * Compares the client's copy of the practice rooms with the server's record of the same player,
 * and throws where the two differ.
 */
import { expect } from 'vitest';
import type { Player } from '#server/players';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';

/** As far as the client has asked for it. */
export default ({ practice }: Player): void => {
  const { sPraticeData: self } = playerData.pratice;
  if (!self) return;
  // Both sides sort without a comparator, as text, so the order of arrival does not matter.
  expect(self.myMount.map(({ mid }) => mid).sort()).toEqual(Object.keys(practice.places).map(Number).sort());
  const rows = practice.fixed.map(id => sysData.sysHome.getPratiseDecoraConf(id)!);
  const inUse = rows.map(({ type }) => playerData.pratice.getCurShowDeco(type).id);
  expect([self.mount, inUse]).toEqual([practice.mount, practice.fixed]);
  expect(self.ndeco).toEqual(rows.map(({ mapIcon }) => mapIcon));
  const decorations = self.deco.map(({ id = 0, star = 0, pos = 0, x = 0, y = 0 }) => {
    // For a decoration in practice.fixed the client's pos is replaced by 0 before the comparison.
    const place = practice.fixed.includes(id) ? 0 : pos;
    return [id, { star, pos: place, x, y }];
  });
  expect(Object.fromEntries(decorations)).toEqual(practice.decorations);
  expect([self.debuff, self.nextplunder, self.collect]).toEqual([
    expect.any(Number),
    practice.robAgain,
    practice.kept,
  ]);
};
