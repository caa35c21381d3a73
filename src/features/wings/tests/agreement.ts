/*
 * Holds the client's wing data against the server's player and fails where they differ. Pieces are
 * sorted by id first, so their order on either side does not matter.
 */
import { expect } from 'vitest';
import type { Player } from '#server/players';
import { playerData } from '#state/player-data';

const byKey = <T extends { id: number }>(list: readonly T[]) => list.toSorted((a, b) => a.id - b.id);

export default ({ wings }: Player): void => {
  const { wingData } = playerData;
  expect(byKey(wingData.getAllWingBagList())).toEqual(byKey(wings.pieces));
  // An id of 0 means an empty position and is left out.
  const wornIn = (scheme: number) => Object.values(wings.worn[scheme]!).filter(id => id > 0);
  for (const scheme of [1, 2, 3])
    expect(wingData.wornIn(scheme).map(({ id }) => id)).toEqual(expect.arrayContaining(wornIn(scheme)));
  const { useNormalId, fuseCount, collection } = wingData;
  expect([useNormalId, fuseCount, collection]).toEqual([wings.skin, wings.fuseCount, wings.collection]);
};
