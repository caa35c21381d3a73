/*
 * Counts the friends who came by a player's invitation and pays rewards for reaching certain
 * numbers of them. `invited` raises the count, which is kept on the player with the ids of claimed
 * rewards. A claim reads both and adds to the ids, and the info service reports them. The fields
 * are created on demand, so everything here relies on `start` having run for that player.
 */
import { type Feature, refuse, serve } from '#server/feature';
import { giveAll } from '#server/items';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { Functions } from '#state/public-def/functions';

declare module '#server/players' {
  interface Player {
    invitations: {
      friends: number;
      /** Ids of the rewards that he has. */
      rewards: number[];
    };
  }
}

/** He may have been away since before there were any. */
function start(player: Player): void {
  player.invitations ??= { friends: 0, rewards: [] };
}

/** Rewards for friends who have come by an invitation. */
export default {
  begin: start,
  invited(player) {
    // Without this the count below would fail for an inviter whose record has no `invitations`
    // yet.
    start(player);
    player.invitations.friends++;
  },
  needs: Functions.INVITATIONS,
  otherNeeds: {
    'connector.playerHandler.getInviteInfo': null,
  },
  services: [
    serve('connector.playerHandler.getInviteInfo', ({ invitations: { friends, rewards } }) => ({
      amount: friends,
      hadGet: rewards.join(','),
    })),
    serve('connector.playerHandler.getInviteReward', (player, { rewardId }) => {
      const { friends, rewards } = player.invitations;
      const row = tables.shareRewardsRef?.find(({ ID }) => ID === rewardId) ?? refuse('no such reward');
      // A row without a second number in `EventConfig` asks for no friends at all.
      if (friends < (row.EventConfig[1] ?? 0)) refuse('more friends are needed');
      if (rewards.includes(rewardId)) refuse('claimed before');
      // Stands before the payment, so that the next claim for the same id is refused.
      rewards.push(rewardId);
      return { rewards: giveAll(player, [row.Rewards]) };
    }),
  ],
} satisfies Feature;
