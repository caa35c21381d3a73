/*
 * Runs a digging game for an activity: `option` passes an operation on to `choose`, `dig`,
 * `goDown` or the mall. On a floor the great rewards are chosen first, then cells are paid for and
 * dug one by one, and when the floor is complete the next can be opened. These steps share the
 * record of the run: choices and finds are kept by floor, while the grid of cells is that of the
 * present floor and starts anew below.
 */
import { BUY, FREE } from '#features/exchange-mall/rows';
import {
  BLOCKS,
  blockAt,
  COLUMNS,
  canChoose,
  dugIn,
  HIDDEN,
  HuntOption,
  type HuntRecord,
  isComplete,
  ROWS,
} from '#features/treasure-hunt/rows';
import { areaDayOf, type Run } from '#server/activities';
import { ActivityGifts } from '#server/activities/activity-gifts';
import { type Feature, refuse } from '#server/feature';
import { buyInMall, goodsOf } from '#server/features/exchange-mall/mall';
import { asOfNow, giveAll, held, pay } from '#server/items';
import { tables } from '#server/tables';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { ItemIdStatic } from '#state/public-def/items';
import { rechargeType } from '#state/public-def/recharge';

type HuntRun = Run<HuntRecord>;

/** What its mall sells for money, or gives away. */
const mallGifts = new ActivityGifts(ACTIVITY_MODE_TYPE.TREASURE_HUNT, goodsOf, ({ giftpack }) => giftpack);

const { activityGenericTreasureHuntRewardRef: floors = [], activityGenericTreasureHuntPoolRef: pools = [] } =
  tables;

/**
 * Rows are told apart by group, day of the area and floor. A missing row is refused here, which
 * also stops `goDown` below the last floor.
 */
const floorOf = ({ group, record }: HuntRun, floor = record.floor) =>
  floors.find(row => row.group === group && row.timeId === record.areaDay && row.floor === floor) ??
  refuse('no such floor');

const poolOf = (run: HuntRun, floor?: number) =>
  pools.find(({ id }) => id === floorOf(run, floor).greatReward)?.reward ?? [];

/** Of a block. */
const CELLS = 4;

/**
 * Each row is an array of its own, or one dug cell would show in all rows; 0 is untouched, 1 dug.
 */
const untouched = () => Array.from({ length: ROWS }, () => Array<number>(COLUMNS).fill(0));

/**
 * Whether a great reward lies below a block is drawn when its first cell is dug, so that no client can know it before.
 * All blocks are equally likely, and the last ones have what is left.
 */
function look({ record, context: { random } }: HuntRun, block: number): void {
  const { maxRewardPos } = record.rewardInfo[record.floor]!;
  const left = maxRewardPos.flatMap((at, slot) => (at === HIDDEN ? [slot] : []));
  // The cell is marked before this runs, so its block no longer counts as untouched and has to be
  // let in by `k === block`.
  const closed = Array.from({ length: BLOCKS }, (_, k) => k).filter(
    k => k === block || dugIn(record, k) === 0,
  );
  // Slots come first, then HIDDEN for the other blocks: 2 rewards left and 5 closed blocks give
  // two slots and three times HIDDEN, a chance of 2 in 5. With 2 closed blocks both entries are
  // slots, so no reward is left without a block.
  const slot = random.pick(closed.map((_, k) => left[k] ?? HIDDEN))!;
  if (slot !== HIDDEN) maxRewardPos[slot] = block;
}

/** The great reward below a block whose cells are all dug, by its position in the pool. */
function unearth({ record }: HuntRun, block: number): number | undefined {
  const { maxRewardPos, selectRewards } = record.rewardInfo[record.floor]!;
  // With no reward here `indexOf` gives -1 and the position is undefined. Position 0 is a real
  // find, hence the comparison with undefined.
  const position = selectRewards[maxRewardPos.indexOf(block)];
  if (position !== undefined)
    record.getReward[record.floor] = [...(record.getReward[record.floor] ?? []), position];
  return position;
}

function dig(run: HuntRun, i: number, j: number): object {
  const { player, record, context } = run;
  const row = floorOf(run);
  if (run.isOver) refuse('the activity is over');
  if (!record.rewardInfo[record.floor]) refuse('great rewards have to be chosen first');
  if (isComplete(record, row)) refuse('nothing is left on this floor');
  // Also refuses places outside the grid, which read as undefined; `option` sets a missing `i` or
  // `j` to such a place.
  if (record.clickInfo[i]?.[j] !== 0) refuse('no such cell, or dug already');
  const consumeItems = pay(player, row.cost);
  record.clickInfo[i]![j] = 1;
  const block = blockAt(i, j);
  // The new cell is counted: 1 means the first of its block, 4 the last. A cell in no block counts
  // as 0 and brings just the plain reward.
  const dug = block === undefined ? 0 : dugIn(record, block);
  if (dug === 1) look(run, block!);
  const found = dug === CELLS ? unearth(run, block!) : undefined;
  const reward = giveAll(player, [context.random.pick(row.reward)!]);
  const maxReward = found === undefined ? [] : giveAll(player, [poolOf(run)[found]!]);
  return { data: record, reward, maxReward, consumeItems: asOfNow(player, consumeItems) };
}

function choose(run: HuntRun, floor: number, rewards: readonly number[]): object {
  const { record } = run;
  const { greatRewardNum } = floorOf(run, floor);
  if (!canChoose(record, floor)) refuse('the choice is fixed');
  // The set catches doubles: [3, 3] has length 2 but size 1.
  if (rewards.length !== greatRewardNum || new Set(rewards).size !== greatRewardNum) refuse('not so many');
  if (!rewards.every(position => poolOf(run, floor)[position])) refuse('no such reward');
  record.rewardInfo[floor] = { selectRewards: { ...rewards }, maxRewardPos: rewards.map(() => HIDDEN) };
  return { data: record };
}

function goDown(run: HuntRun): object {
  const { record } = run;
  if (!isComplete(record, floorOf(run))) refuse('great rewards are left on this floor');
  const { floor } = floorOf(run, record.floor + 1);
  Object.assign(record, { floor, clickInfo: untouched() });
  return { data: record };
}

/** Floors of cells to dig in, with great rewards below some of them. */
export default {
  activities: {
    [ACTIVITY_MODE_TYPE.TREASURE_HUNT]: {
      begin: run => ({
        areaDay: areaDayOf(
          run,
          floors.map(({ group, timeId }) => ({ group, areaDay: timeId })),
        ),
        floor: 1,
        rewardInfo: {},
        getReward: {},
        clickInfo: untouched(),
        giftpack: {},
      }),
      isRed: run => held(run.player, ItemIdStatic.ItemTreasureHuntCoin) > 0 || mallGifts.hasFree(run),
      reward: (run, type, id) => (type === FREE ? mallGifts.takeFree(run, id) : refuse('no such reward')),
      option(run, { opt, i = ROWS, j = COLUMNS, floor = 0, shopId = 0, shopNum = 1 }, { rewards = [] }) {
        if (opt === HuntOption.dig) return dig(run, i, j);
        if (opt === HuntOption.choose) return choose(run, floor, rewards);
        if (opt === HuntOption.nextFloor) return goDown(run);
        if (opt === BUY) return buyInMall(run, shopId, shopNum);
        return refuse('no such operation');
      },
    },
  },
  goods: { [rechargeType.shopGift]: mallGifts.goods },
} satisfies Feature;
