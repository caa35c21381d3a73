import { expect } from 'vitest';
import type { Player } from '#server/players';
import { playerData } from '#state/player-data';

/**
 * Expects the same `copyLevel` and `copyChapter` on client and server; the spreads make undefined
 * equal to an empty record.
 */
export default ({ info }: Player): void => {
  const { copyLevel, copyChapter } = playerData.role._roleData;
  expect({ ...copyLevel }).toEqual({ ...info.copyLevel });
  expect({ ...copyChapter }).toEqual({ ...info.copyChapter });
};
