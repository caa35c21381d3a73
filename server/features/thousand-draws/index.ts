/*
 * Turns progress through the stages into tickets, spins of a wheel and milestone rewards. `option`
 * sends a request to one of three functions, which check it against the run's record, change that
 * record and give the items. A wheel gives each of its places once, and the last of them leads on
 * to the next round, while the count of tickets taken runs on across rounds.
 */
import { THOUSAND_GIFTS, ThousandOption, type ThousandRecord, TICKET } from '#features/thousand-draws/rows';
import { earnedAt } from '#features/thousand-draws/rules';
import type { Run } from '#server/activities';
import { type Feature, refuse } from '#server/feature';
import { boughtOf } from '#server/features/shop/index';
import { giveAll, pay } from '#server/items';
import { tables } from '#server/tables';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';

type ThousandRun = Run<ThousandRecord>;

const {
  thousandLottery: milestones = [],
  thousandLotteryRewardRef: prizes = [],
  thousandLotteryTableRef: wheels = [],
} = tables;

/** Of the shop, which sells them. */
const gifts = tables.shopRef.filter(({ type }) => type === THOUSAND_GIFTS);

const CYCLE = 1;

const stageOf = ({ player }: ThousandRun) => player.info.stageId ?? 0;

/** Stage rewards that can be taken now. */
function earned(run: ThousandRun): number {
  const { cycle, round } = run.record.lotteryData;
  const rounds = wheels.filter(({ group }) => group === cycle);
  // Once the last wheel is empty, `round` is one more than there are wheels. The cap keeps the
  // last row in use then, so tickets earned on it can still be taken.
  const row = rounds.find(each => each.round === Math.min(round, rounds.length));
  return row ? earnedAt(rounds, row, stageOf(run)) : 0;
}

function takeStageReward(run: ThousandRun): object {
  const { player, record } = run;
  // `earned` includes the rounds before, so `count` is not reset with a new wheel. With 3 earned
  // and 2 taken, this request makes it 3 and the next one is refused.
  if (record.lotteryData.count >= earned(run)) refuse('not earned yet');
  const count = record.lotteryData.count + 1;
  record.lotteryData = { ...record.lotteryData, count };
  return { count, rewards: giveAll(player, [[...TICKET]]) };
}

/** Wins one of the prizes that are left on the wheel. */
function play({ player, record, context }: ThousandRun): object {
  const { cycle, round, rewards: won } = record.lotteryData;
  // Looked up before the payment, so that no ticket is spent when the wheels have run out.
  const wheel = wheels.find(row => row.group === cycle && row.round === round) ?? refuse('no wheel is left');
  const consumeItems = pay(player, [...TICKET]);
  const left = wheel.reward.flatMap((_, place) => (won.includes(place) ? [] : [place]));
  const index = context.random.pick(left)!;
  // With seven of eight places won, the one left is picked and the next round begins with an empty
  // list. Before that, the place just joins those won.
  const next = left.length > 1 ? { round, rewards: [...won, index] } : { round: round + 1, rewards: [] };
  record.lotteryData = { ...record.lotteryData, ...next };
  const prize = prizes.find(({ id }) => id === wheel.reward[index])!;
  const lotteryRewards = giveAll(
    player,
    prize.reward.map(([itemId, amount]) => [itemId, amount]),
  );
  return { round: next.round, consumeItems, lotteryRewards };
}

function claim(run: ThousandRun, index: number): object {
  const { player, record, group } = run;
  const row = milestones.find(each => each.group === group && each.index === index) ?? refuse('no milestone');
  if (record.rewardrecord.includes(index)) refuse('he has it');
  // The stage must lie beyond the condition: one of 10016 needs a player at 10017.
  if (row.condition[1] >= stageOf(run)) refuse('not passed yet');
  record.rewardrecord.push(index);
  const reward = giveAll(
    player,
    row.reward.map(([itemId, amount]) => [itemId, amount]),
  );
  return { rewardrecord: record.rewardrecord, reward };
}

/** Rewards for the way through the stages: milestones, tickets for a wheel, and gifts of the shop. */
export default {
  activities: {
    [ACTIVITY_MODE_TYPE.THOUSANDLOTTERY]: {
      begin: () => ({ rewardrecord: [], lotteryData: { round: 1, cycle: CYCLE, count: 0, rewards: [] } }),
      info: ({ player, record }) => ({
        ...record,
        buyrecord: Object.fromEntries(gifts.map(({ id }) => [id, boughtOf(player, id)])),
      }),
      // Only tickets count here; a milestone that could be claimed does not light it.
      isRed: run => run.record.lotteryData.count < earned(run),
      option(run, { opt, index = 0 }) {
        if (run.isOver) refuse('the activity is over');
        if (opt === ThousandOption.takeStageReward) return takeStageReward(run);
        return opt === ThousandOption.play ? play(run) : claim(run, index);
      },
    },
  },
} satisfies Feature;
