import { expect } from 'vitest';
import type { Player } from '#server/players';
import { playerData } from '#state/player-data';

/** As far as the client has asked for it. */
export default ({ practice }: Player): void => {
  const { home, sPraticeData: self } = playerData.pratice;
  if (!home) return;
  expect(self.myMount?.map(({ mid }) => mid).sort()).toEqual(Object.keys(practice.places).map(Number).sort());
  expect([home.ndeco, home.mount ?? 0]).toEqual([practice.fixed, practice.mount]);
  const decorations = home.deco?.map(({ id, star = 0, pos = 0, x = 0, y = 0 }) => [id, { star, pos, x, y }]);
  expect(Object.fromEntries(decorations ?? [])).toEqual(practice.decorations);
};
