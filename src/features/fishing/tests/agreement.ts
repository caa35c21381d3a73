/*
 * Holds the fishing data of the client against the server's player: tickets waiting, end time and
 * the time of the cast, with a missing value counting as 0.
 */
import { expect } from 'vitest';
import type { Player } from '#server/players';
import { playerData } from '#state/player-data';

/** As far as the client has asked for it. */
export default ({ fishing }: Player): void => {
  const { serverData, getFishingProcess } = playerData.fishingData;
  if (serverData.dayFreeFishing === undefined) return;
  expect([serverData.preUseFishCount ?? 0, serverData.fisingEndTime ?? 0]).toEqual([
    fishing.waiting,
    fishing.endTime,
  ]);
  // The method was taken off its object above, so `call` gives it back its `this`.
  expect(getFishingProcess.call(playerData.fishingData)?.fishTime ?? 0).toBe(fishing.cast?.fishTime ?? 0);
};
