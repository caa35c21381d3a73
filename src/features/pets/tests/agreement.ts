import { expect } from 'vitest';
import type { Player } from '#server/players';
import { playerData } from '#state/player-data';

export default ({ pets }: Player): void => {
  const { scheme, schemes } = pets;
  const { pet } = playerData;
  expect([pet.petdata.iCurScheme, pet.getIScheme().map(({ id }) => id)]).toEqual([scheme, schemes[scheme]]);
};
