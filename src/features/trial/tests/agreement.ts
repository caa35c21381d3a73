/*
 * Compares the bonuses and the count of videos with the server's, once the client has any.
 */
import { expect } from 'vitest';
import type { Player } from '#server/players';
import { playerData } from '#state/player-data';

export default ({ trial }: Player): void => {
  const { addAttr, adCount } = playerData.dungenAttrData;
  if (addAttr) expect([{ ...addAttr }, adCount]).toEqual([trial.bonuses, trial.videos]);
};
