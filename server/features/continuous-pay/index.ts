import { dayState } from '#features/continuous-pay/days';
import { type Feature, refuse, serve } from '#server/feature';
import { giveAll } from '#server/items';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { Functions } from '#state/public-def/functions';
import { TaskState } from '#state/task-progress';

declare module '#server/players' {
  interface Player {
    /** Days in a row whose rewards he has taken. */
    continuousPay?: number[];
  }
}

/** The most days in a row on which he has paid: who misses a day loses nothing that he has reached. */
function longestRun({ payments = {} }: Player): number {
  const days = Object.keys(payments).map(Number);
  let longest = 0;
  for (const first of days) {
    if (payments[first - 1]) continue;
    let length = 0;
    while (payments[first + length]) length++;
    longest = Math.max(longest, length);
  }
  return longest;
}

const recordOf = (player: Player) => ({ day: longestRun(player), list: player.continuousPay ?? [] });

/** Rewards for payments on days in a row. */
export default {
  needs: Functions.CONTINUOUS_PAY,
  otherNeeds: {
    'connector.playerHandler.getRechargeInfo': null,
  },
  services: [
    serve('connector.playerHandler.getRechargeInfo', recordOf),
    serve('connector.playerHandler.getRechargeReward', (player, { day }) => {
      const row = tables.continuousExpense?.find(each => each.day === day);
      if (!row || dayState(recordOf(player), day) !== TaskState.claimable) refuse('nothing to be taken');
      player.continuousPay = [...(player.continuousPay ?? []), day];
      return { rewards: giveAll(player, row.reward.slice(0, 1)) };
    }),
  ],
} satisfies Feature;
