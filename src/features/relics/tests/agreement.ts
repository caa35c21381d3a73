/*
 * Checks that the client's knowledge of a player's relics equals the server's record: levels,
 * stars, plans, the active plan, unlucky draws and score.
 */
import { expect } from 'vitest';
import type { Player } from '#server/players';
import { playerData } from '#state/player-data';

export default ({ relics }: Player): void => {
  const { reliqueData: known } = playerData;
  const { levels, stars, plans, plan, unlucky, score } = relics;
  expect([Object.fromEntries(known.reliqueData.idLvs), known.idStars]).toEqual([levels, stars]);
  expect([known.allGroup, known.reliqueData.setGroupId]).toEqual([plans, plan]);
  expect([known.minCount, known.score]).toEqual([unlucky, score]);
};
