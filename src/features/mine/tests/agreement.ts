/*
 * Compares the client's mine with the server's, depth and time first, then type, reward and count
 * cell by cell; fields left out count as 0.
 */
import { expect } from 'vitest';
import type { Player } from '#server/players';
import { playerData } from '#state/player-data';

const whatIs = ({ type = 0, reward = 0, count = 0 }) => ({ type, reward, count });

/** As far as the client has asked for it. */
export default ({ mine }: Player): void => {
  const { homeData } = playerData;
  if (!homeData || mine.cells.length === 0) return;
  expect([homeData.getDepth(), homeData.sMineData.time]).toEqual([mine.depth, mine.time]);
  expect(homeData.getMineCells().map(whatIs)).toEqual(mine.cells.map(whatIs));
};
