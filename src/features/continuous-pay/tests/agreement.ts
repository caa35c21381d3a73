/*
 * Compares the taken days of client and server, order included; a missing list counts as empty.
 */
import { expect } from 'vitest';
import type { Player } from '#server/players';
import { playerData } from '#state/player-data';

export default ({ continuousPay }: Player): void => {
  expect(playerData.activityRechargeData.continuousPay?.list ?? []).toEqual(continuousPay ?? []);
};
