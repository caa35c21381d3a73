/*
 * Pays a configured reward once for each level row that the player has reached. Claimed ids are
 * kept in `levelRewards`, which `begin` creates, the claim extends and the info service returns
 * joined by commas.
 */
import { type Feature, refuse, serve } from '#server/feature';
import { giveAll } from '#server/items';
import { tables } from '#server/tables';
import { Functions } from '#state/public-def/functions';

declare module '#server/players' {
  interface Player {
    /** Ids of the rewards that he has for his levels. */
    levelRewards: number[];
  }
}

/** A reward for every few levels. */
export default {
  begin(player) {
    player.levelRewards ??= [];
  },
  needs: Functions.LEVEL_WELFARE,
  otherNeeds: {
    'connector.playerHandler.lvRewardInfo': null,
  },
  services: [
    serve('connector.playerHandler.lvRewardInfo', ({ levelRewards }) => ({ gets: levelRewards.join(',') })),
    serve('connector.playerHandler.lvRewardGet', (player, { id }) => {
      const row = tables.LvWelfareAwardRef?.find(each => each.id === id) ?? refuse('no such reward');
      // A player without a level counts as level 1; reaching exactly `LV` is enough.
      if ((player.info.level ?? 1) < row.LV) refuse('not reached yet');
      if (player.levelRewards.includes(id)) refuse('claimed before');
      // Only reached after all refusals, so a failed claim leaves no trace.
      player.levelRewards.push(id);
      return { rewards: giveAll(player, [row.award]) };
    }),
  ],
} satisfies Feature;
