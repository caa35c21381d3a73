/*
 * Runs activities whose state is one record per run: `exp` holds the points, `stage` the bought
 * tiers as bits, `rewardGets` the tiers taken by level and `boxGetNum` the boxes taken. Points
 * arrive through items, spending or a command, and claims compare them with the level tables.
 * Buying sets a bit in `stage`, which unlocks the buyers' tasks and opens the further rewards of
 * levels claimed before. Tasks are set up once per run by `renew`, and `taskDone` adds to the list
 * that it creates.
 */
import { ownedTiers, Tier, type WarOrderRecord } from '#features/recharge/records';
import type { WarOrderRow } from '#features/recharge/rows';
import { boxesEarned, levelsReached, MOST_BOXES } from '#features/recharge/war-order-rules';
import { type Run, runsOf } from '#server/activities';
import { type Feature, refuse, type Task, wholeAmount } from '#server/feature';
import { type Cost, change, giveAll } from '#server/items';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { beginTasks, forgetTasks } from '#server/tasks';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { ItemIdStatic, ItemType } from '#state/public-def/items';
import { rechargeType } from '#state/public-def/recharge';

const { ZHANLING } = ACTIVITY_MODE_TYPE;

/** What a box beyond the last level holds. */
const BOX: Cost[] = [
  [ItemIdStatic.ItemIdBox, 30],
  [ItemIdStatic.ItemIdGold, 30],
];

type WarOrderRun = Run<WarOrderRecord>;

/**
 * Asks for no more than the group, so that `deliver` can look up an order without a run.
 */
const orderOf = ({ group }: Pick<WarOrderRun, 'group'>): WarOrderRow | undefined =>
  tables.battleRef?.find(({ id }) => id === group);

const levelsOf = ({ group }: WarOrderRun) => (tables.battleRewardsRef ?? []).filter(({ id }) => id === group);

/** Those of the second list are for buyers. */
function tasksOf(run: WarOrderRun): Task[] {
  const [all = [], forBuyers = []] = orderOf(run)?.task ?? [];
  const isBuyer = ownedTiers(run.record.stage) !== Tier.free;
  const rows = (ids: readonly number[]) => tables.taskRef.filter(({ taskid }) => ids.includes(taskid));
  // Buyers' tasks are listed for everyone, but locked. The flag is worked out anew on each call,
  // so a purchase unlocks them without further steps.
  return [...rows(all), ...rows(forBuyers).map(row => ({ ...row, isLocked: !isBuyer }))];
}

/** All that the player has reached on the tiers that are his. */
function takeLevels(run: WarOrderRun) {
  const { player, record } = run;
  const owned = ownedTiers(record.stage);
  const levels = levelsOf(run);
  // Works on a copy, so that a refused claim leaves the record as it was.
  const taken = { ...record.rewardGets };
  const won: Cost[] = [];
  // `i` counts from 0 but `rewardGets` from 1: the first row is noted under 1.
  for (const [i, row] of levels.slice(0, levelsReached(levels, record.exp)).entries()) {
    // Whoever took a level for free and buys later has just the bought bit left here, and gets
    // that part alone.
    const left = owned & ~(taken[i + 1] ?? 0);
    if (left & Tier.free) won.push(...row.rewards);
    if (left & Tier.first) won.push(...row.buyRewards1);
    if (left & Tier.second) won.push(...(row.buyRewards2 ?? []));
    taken[i + 1] = owned;
  }
  if (won.length === 0) refuse('nothing to be taken');
  record.rewardGets = taken;
  return giveAll(player, won);
}

function takeBox(run: WarOrderRun) {
  const { player, record } = run;
  // Gives one box a request. With 5 earned and 4 taken, one more is given and the next request is
  // refused; `MOST_BOXES` caps what counts as earned.
  const earned = Math.min(MOST_BOXES, boxesEarned(orderOf(run), levelsOf(run), record.exp));
  if (record.boxGetNum >= earned) refuse('no box left');
  record.boxGetNum++;
  return giveAll(player, BOX);
}

const runOf = (player: Player, actId: number) => runsOf(player, ZHANLING).find(({ row }) => row.id === actId);

/**
 * One amount can count for several runs at once. Runs that are over gain nothing.
 */
function addPoints(player: Player, amount: number, counts: (order: WarOrderRow) => boolean): void {
  for (const run of runsOf(player, ZHANLING)) {
    const order = orderOf(run);
    if (order && !run.isOver && counts(order)) run.record.exp += amount;
  }
}

/** Levels of an activity that points unlock, with more rewards for buyers. */
export default {
  activities: {
    [ZHANLING]: {
      begin: () => ({ exp: 0, stage: 0, rewardGets: {}, boxGetNum: 0 }),
      renew(run) {
        const { player, record, context } = run;
        // `begin` leaves `taskGets` out, so its absence marks a run whose tasks have not been set
        // up. Without this check, each renewal would forget the progress made.
        if (record.taskGets) return;
        record.taskGets = [];
        // Whoever has done them in an earlier run does them again.
        forgetTasks(player, tasksOf(run));
        context.push('onTaskUpdate', { taskStatus: beginTasks(player) });
      },
      // Type 1 takes levels; any other type takes a box.
      reward: (run, type) => (type === 1 ? takeLevels(run) : takeBox(run)),
    },
  },
  tasks: player => runsOf(player, ZHANLING).flatMap(run => (run.isOver ? [] : tasksOf(run))),
  taskDone(player, { taskid }) {
    // A task that several runs share is noted in each. A run that `renew` has not set up has no
    // list yet and is skipped.
    for (const run of runsOf(player, ZHANLING))
      if (tasksOf(run).some(task => task.taskid === taskid)) run.record.taskGets?.push(taskid);
  },
  keeps: {
    [ItemType.ItemTypeZhanlingExp](player, itemId, amount) {
      // The item counts as points for orders that name it as their `experience`, and its own
      // amount is changed as well.
      addPoints(player, amount, ({ experience }) => experience === itemId);
      return [change(player, itemId, amount)];
    },
  },
  commands: {
    zhanlingAddExp: (player, { exp }) => addPoints(player, wholeAmount(exp), () => true),
  },
  spent: (player, itemId, amount) => addPoints(player, amount, ({ experience }) => experience === itemId),
  goods: {
    [rechargeType.zhanling]: {
      price(player, { typeId, typeIdEx }) {
        const run = runOf(player, typeId);
        if (!run || run.isOver) refuse('no such war order runs');
        if (typeIdEx !== Tier.first) refuse('not for sale');
        // Tests the bit of the wanted tier, not the whole of `stage`.
        if (run.record.stage & typeIdEx) refuse('bought already');
        const price = orderOf(run)?.price[0];
        return tables.recharge.find(({ id }) => id === price) ?? refuse('without a price');
      },
      deliver(player, { typeId, typeIdEx }) {
        const run = runOf(player, typeId);
        // The war order may have ended since the player has paid.
        if (run) run.record.stage |= typeIdEx;
        // Reads the activity's table row and not the run, so that the opening rewards come even
        // when the run is gone. The first entry of `clientData` serves as the group.
        const row = tables.ActivityCommon?.find(({ id }) => id === typeId);
        return giveAll(player, orderOf({ group: row?.clientData?.[0] ?? 0 })?.openRewards1 ?? []);
      },
    },
  },
} satisfies Feature;
