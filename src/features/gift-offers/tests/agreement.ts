/*
 * Checks that, once the first charge is bought, the client's record agrees with the server's in
 * id, paid mark and number of claimed days.
 */
import { expect } from 'vitest';
import type { Player } from '#server/players';
import { playerData } from '#state/player-data';

export default ({ offers }: Player): void => {
  const [firstCharge = 0, , isBought, ...claimedDays] = offers.first;
  if (isBought)
    expect(playerData.role._roleData.shouchong).toMatchObject({
      0: firstCharge,
      2: 1,
      length: 3 + claimedDays.length,
    });
};
