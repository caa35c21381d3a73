/*
 * Checks that the client's current scheme and its pets in each scheme the server knows equal the
 * server's, in one comparison.
 */
import { expect } from 'vitest';
import type { Player } from '#server/players';
import { playerData } from '#state/player-data';

export default ({ pets }: Player): void => {
  const { scheme, schemes } = pets;
  const { pet } = playerData;
  const known = Object.keys(schemes).map(id => [id, pet.getSchemeById(Number(id)).map(({ id }) => id)]);
  expect([pet.petdata.iCurScheme, Object.fromEntries(known)]).toEqual([scheme, schemes]);
};
