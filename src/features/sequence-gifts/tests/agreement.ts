/*
 * Checks, group by group, that the gifts the client counts as taken are the ones the server keeps
 * for the player.
 */
import { expect } from 'vitest';
import type { Player } from '#server/players';
import { playerData } from '#state/player-data';

export default ({ sequenceGifts }: Player): void => {
  for (const { groupId = 0, gets = [] } of playerData.sequenceGiftData.giftGroupInfos.groups ?? [])
    expect(gets).toEqual(sequenceGifts?.[groupId]?.taken);
};
