/*
 * Runs a table of pools in which a player pays to open hidden places until a pool is empty, then
 * goes on to the next. The run's record holds the whole state: the pool, the places opened in it,
 * the chosen grand prizes and those of them already won. A request comes in by `option`, which
 * hands over to `choose` or `draw`; `draw` checks, takes the payment, lets `open` change the
 * record once per place, and gives out the prizes last. Rows are looked up by the record, so
 * moving its `round` changes what later lookups find.
 */
import {
  AlchemyOption,
  type AlchemyRecord,
  canChoose,
  GRAND_PRIZES,
  MANY,
  needsChoice,
  POOLS,
} from '#features/alchemy-table/rows';
import { areaDayOf, type Run } from '#server/activities';
import { type Feature, refuse } from '#server/feature';
import { asOfNow, type Cost, giveAll, held, pay } from '#server/items';
import { tables } from '#server/tables';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';

const { ALCHEMY_TABLE } = ACTIVITY_MODE_TYPE;

type AlchemyRun = Run<AlchemyRecord>;

const {
  activityGenericRotateRef: pools = [],
  activityGenericRotateRewardRef: grandPrizes = [],
  activityGenericRotateConfigRef: tablesOfAlchemy = [],
} = tables;

/**
 * `record.round` counts from 0 and the rows count their pools from 1, hence the + 1. A row without
 * a `pool` matches in whichever pool the run is.
 */
const ofRun =
  ({ group, record }: AlchemyRun, pool = record.round + 1) =>
  (row: { group: number; areaDay: number; pool?: number }) =>
    row.group === group && row.areaDay === record.areaDay && (row.pool ?? pool) === pool;

const poolOf = (run: AlchemyRun) => pools.find(ofRun(run)) ?? refuse('no such pool');

/**
 * Pools in a chosen pair count from 0 as well: [0, 2] is the third reward of the row with pool 1.
 * Undefined means that there is no such prize, which is how `choose` checks a pair.
 */
const grandPrizeOf = (run: AlchemyRun, [pool, position]: readonly [number, number]): Cost | undefined =>
  grandPrizes.find(ofRun(run, pool + 1))?.reward[position];

/** Opens a place of the pool, and the next pool with its last one. What it brings is answered. */
function open(run: AlchemyRun): { reward: Cost; grand: Cost[] } {
  const { record, context } = run;
  const places = poolOf(run).reward;
  // Places are known by their index. At least one is still closed here, because the record moves
  // on as soon as the last one opens.
  const closed = places.flatMap((_, place) => (record.round_ids.includes(place) ? [] : [place]));
  const place = context.random.pick(closed)!;
  record.round_ids.push(place);
  const left = record.select_rewards.flatMap((_, i) => (record.select_reward_ids.includes(i) ? [] : [i]));
  // `closed` was made before the push, so a length of 1 means that the place just opened was the
  // last.
  const isPoolEmpty = closed.length === 1;
  const isLast = isPoolEmpty && record.round === POOLS - 1;
  const isLucky = context.random.hits(tablesOfAlchemy.find(ofRun(run))?.chance ?? 0);
  // The last place of the last pool brings all grand prizes that are left. With 0 and 3 left it
  // wins [0, 3], while a lucky place before it wins just one of the two.
  const won = isLast ? left : left.length > 0 && isLucky ? [context.random.pick(left)!] : [];
  const grand = won.map(i => grandPrizeOf(run, record.select_rewards[i]!)!);
  record.select_reward_ids.push(...won);
  // This has to follow the lookups above, which go by `round`. After the last pool it wraps to 0
  // and the table starts again.
  if (isPoolEmpty) Object.assign(record, { round: (record.round + 1) % POOLS, round_ids: [] });
  // Only the marks of what was won are cleared; the chosen prizes stay for the next time through.
  if (isLast) record.select_reward_ids = [];
  return { reward: places[place]!, grand };
}

function draw(run: AlchemyRun, times: number): object {
  const { player, record } = run;
  if (run.isOver) refuse('the activity is over');
  const { cost, reward: places } = poolOf(run);
  const left = places.length - record.round_ids.length;
  // With 3 places left and a `MANY` of 3 or more, 1 and 3 are allowed and 2 is not. No draw can
  // reach into the next pool, so one cost holds for all its places.
  if (times !== 1 && times !== Math.min(MANY, left)) refuse('not so many at once');
  if (needsChoice(record)) refuse('grand prizes have to be chosen first');
  const [item, amount] = cost;
  // The refusals above come first, so that none of them can follow a payment.
  const consumeItems = pay(player, [item, times * amount]);
  const won = Array.from({ length: times }, () => open(run));
  const reward = giveAll(
    player,
    won.map(each => each.reward),
  );
  const maxReward = giveAll(
    player,
    won.flatMap(({ grand }) => grand),
  );
  return { data: record, reward, maxReward, consumeItems: asOfNow(player, consumeItems) };
}

/** Pairs of pool and position, one behind the other; none to take the choice back. */
function choose(run: AlchemyRun, numbers: readonly number[]): object {
  const { record } = run;
  if (!canChoose(record)) refuse('some have been won already');
  // The flat list is cut into pairs: [0, 2, 1, 0] becomes [0, 2] and [1, 0].
  const chosen = Array.from({ length: numbers.length / 2 }, (_, i): [number, number] => [
    numbers[2 * i]!,
    numbers[2 * i + 1]!,
  ]);
  // A set compares arrays by identity, so the pairs are compared as text, such as "0,2".
  const areDifferent = new Set(chosen.map(String)).size === chosen.length;
  const isWhole = numbers.length === 2 * GRAND_PRIZES && areDifferent;
  // An empty list passes here and in the next check, and so clears the choice.
  if (numbers.length > 0 && !isWhole) refuse('not so many');
  if (!chosen.every(each => grandPrizeOf(run, each))) refuse('no such prize');
  Object.assign(record, { select_rewards: chosen, select_reward_ids: [] });
  return { data: record };
}

/** Four pools whose places are opened one after the other, and grand prizes on the way. */
export default {
  activities: {
    [ALCHEMY_TABLE]: {
      begin: run => ({
        areaDay: areaDayOf(run, tablesOfAlchemy),
        round: 0,
        round_ids: [],
        select_rewards: [],
        select_reward_ids: [],
      }),
      // Lit when the player can pay for one place of the current pool.
      isRed(run) {
        const [item, amount] = poolOf(run).cost;
        return held(run.player, item) >= amount;
      },
      // Without a number `num` is 0, which `draw` refuses. A choice without `maxRewards` falls
      // through to the refusal below.
      option(run, { opt, num = 0 }, { maxRewards }) {
        if (opt === AlchemyOption.choose && maxRewards) return choose(run, maxRewards);
        if (opt !== AlchemyOption.draw) refuse('no such operation');
        return draw(run, num);
      },
    },
  },
} satisfies Feature;
