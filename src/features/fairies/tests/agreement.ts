import { expect } from 'vitest';
import type { Player } from '#server/players';
import { playerData } from '#state/player-data';

export default ({ fairies }: Player): void => {
  const { copyLevel, copyWave, waveIndex, dayPass, haloList } = playerData.tfGameData;
  const mine = { copyLevel, copyWave, waveIndex, dayPass };
  // Whoever has not been there yet has heard nothing of it.
  if (haloList.length > 0) expect(fairies).toMatchObject({ ...mine, lineup: haloList });
};
