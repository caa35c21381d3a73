/*
 * Gives a player a spin of the wheel when the day's number and the wait since the last one allow
 * it. Both the request and playerInfo read the record through recordOf, which starts the count
 * anew on another day, and drawsLeft judges by that record.
 */
import { drawsLeft } from '#features/online-lottery/draws-left';
import { type Feature, refuse, serve } from '#server/feature';
import { giveAll } from '#server/items';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { dayNumber } from '#startup/game-calendar';
import { Functions } from '#state/public-def/functions';

declare module '#server/players' {
  interface Player {
    /** Spins of the day of the last one. */
    lottery?: { rewardNum: number; rewardTime: number };
  }
}

function recordOf({ lottery = { rewardNum: 0, rewardTime: 0 } }: Player, now: number) {
  const isToday = dayNumber(lottery.rewardTime) === dayNumber(now);
  // Five spins of yesterday read as 0 today, while the time of the last one is kept. The player's
  // own record is not touched here.
  return isToday ? lottery : { ...lottery, rewardNum: 0 };
}

/** The wheel for players who are online. Each place wins as often as the others. */
export default {
  playerInfo: (player, { now }) => ({ onlineReward: JSON.stringify(recordOf(player, now)) }),
  needs: Functions.ONLINE_LOTTERY,
  services: [
    serve('connector.onlineRewardsHandler.requestOnlineReward', (player, _, { now, random }) => {
      const { drawRef, onlineRewardsRef = [] } = tables;
      const record = recordOf(player, now);
      const { all, rest } = drawsLeft(drawRef ?? refuse('no wheel'), record, now);
      if (all === 0) refuse('no more today');
      if (rest > 0) refuse('too early');
      // Counts on from the record as read today, and is written only after both refusals.
      player.lottery = { rewardNum: record.rewardNum + 1, rewardTime: now };
      const place = random.below(onlineRewardsRef.length);
      return {
        ...player.lottery,
        id: place + 1,
        rewards: giveAll(player, [onlineRewardsRef[place]!.rewards]),
      };
    }),
  ],
} satisfies Feature;
