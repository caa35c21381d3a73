import { type Context, type Feature, refuse, serve } from '#server/feature';
import { giveAll, pay } from '#server/items';
import type { Player } from '#server/players';
import { weekNumber } from '#startup/game-calendar';
import { Functions } from '#state/public-def/functions';
import { rows } from './ladder';

interface Lottery {
  week: number;
  /** The great prize that the player has chosen, from 1; 0 for none. */
  select: number;
  /** Prizes that he has won: 0 is the great one, the others count from 1. */
  gets: number[];
}

declare module '#server/players' {
  interface Player {
    arenaLottery: Lottery;
  }
}

const boxes = [...rows.arenaBoxRef.values()];

const boxOf = ({ now }: Context) => boxes[weekNumber(now) % boxes.length]!;

/** Of this week. Where there is but one great prize, it needs no choice. */
function lotteryOf(player: Player, context: Context): Lottery {
  const week = weekNumber(context.now);
  if (player.arenaLottery?.week !== week) {
    player.arenaLottery = { week, select: boxOf(context).greatReward.length === 1 ? 1 : 0, gets: [] };
  }
  return player.arenaLottery;
}

/** Eight prizes a week, of which each is won once. */
export default {
  needs: Functions.ARENA,
  services: [
    serve('connector.playerHandler.arenaLotteryInfo', (player, _, context) => {
      const { select, gets } = lotteryOf(player, context);
      return { timeId: boxOf(context).timeId, select, gets: gets.join() };
    }),
    serve('connector.playerHandler.arenaLotterySelect', (player, { select }, context) => {
      const lottery = lotteryOf(player, context);
      if (!boxOf(context).greatReward[select - 1]) refuse('no such prize');
      if (lottery.gets.includes(0)) refuse('the great prize has been won');
      lottery.select = select;
      return {};
    }),
    serve('connector.playerHandler.arenaLotteryGet', (player, _, context) => {
      const lottery = lotteryOf(player, context);
      const { cost, reward, greatReward } = boxOf(context);
      if (lottery.select === 0) refuse('no great prize is chosen');
      const left = [0, ...reward.map((_, i) => i + 1)].filter(id => !lottery.gets.includes(id));
      const getIndex = context.random.pick(left) ?? refuse('all has been won');
      const consumes = pay(player, cost);
      lottery.gets.push(getIndex);
      const prize = getIndex === 0 ? greatReward[lottery.select - 1]! : reward[getIndex - 1]!;
      return { getIndex, rewards: giveAll(player, [prize]), consumes };
    }),
  ],
} satisfies Feature;
