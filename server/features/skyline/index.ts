/*
 * Runs a board game in which a paid die moves the player around a ring, and the building he lands
 * on grows and pays out. `option` takes the request, pays for the die and leads to `move`, or to
 * one of the two claims. They all work on the same record, which `renew` brings to the current
 * day. Refusals come before the record is changed, so a refused request leaves the board as it
 * was.
 */
import { progressOf } from '#features/minigames/tasks';
import {
  FACES,
  newCity,
  type SkylineCost,
  SkylineOption,
  type SkylineRecord,
  SQUARES,
  skylineProgress,
} from '#features/skyline/rows';
import type { Run } from '#server/activities';
import { type Feature, refuse } from '#server/feature';
import { type Cost, giveAll, pay } from '#server/items';
import { tables } from '#server/tables';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { ItemIdStatic } from '#state/public-def/items';

type SkylineRun = Run<SkylineRecord>;

const {
  activityGenericSkylineMapRef: squares = [],
  activityGenericSkylineRewardRef: rewards = [],
  activityGenericSkylineTaskRef: tasks = [],
} = tables;
const cost: SkylineCost = tables.activityGenericSkylineCostRef!;

const { ItemIdDie: DIE, ItemIdAutoDie: CHOSEN_DIE } = ItemIdStatic;

/** Kinds of the tasks that count only today. */
const OF_TODAY: readonly number[] = [1, 4];
/** How many buildings the log names. */
const LOG = 10;
/** So far the lucky piece goes at most. */
const LUCKY_STEPS = 3;

/** What the building on a square gives; it grows before. */
function build({ group, record }: SkylineRun, square: number): Cost[] {
  // The square is an index into the group's rows, so their order in the table is the order of the
  // ring.
  const row = squares.filter(each => each.group === group)[square];
  if (!row) return [];
  // Growth stops at the number of rewards: with 4 of them, level 3 becomes 4 and level 4 stays 4.
  // A full-grown building still pays its last reward.
  const level = Math.min(row.reward.length, record.map[square]! + 1);
  if (level > record.map[square]!) {
    record.map[square] = level;
    record.buildLv++;
    // Newest first, with the oldest entry dropped beyond the limit.
    record.log = [[square, level] as [number, number], ...record.log].slice(0, LOG);
  }
  return [row.reward[level - 1]!];
}

/** It comes by luck, walks on with each roll, and leaves a higher building where it was last. */
function moveLucky(run: SkylineRun): void {
  const { record, context } = run;
  const { random } = context;
  // `luckyLive` is 0 while the piece is away, 1 when it arrives, and one more with each roll. At
  // the limit it has had its last stop, so the next roll clears it here and may draw a new one at
  // once.
  if (record.luckyLive >= cost.cityAdvantrueGiftNum) record.luckyLive = 0;
  if (record.luckyLive > 0) {
    record.luckyLive++;
    record.luckyPos = (record.luckyPos + 1 + random.below(LUCKY_STEPS)) % SQUARES;
    // Here the building just grows; what `build` returns is not paid out.
    if (record.luckyLive === cost.cityAdvantrueGiftNum) build(run, record.luckyPos);
  } else if (random.hits(cost.luckyChance)) {
    record.luckyLive = 1;
    // From 1 to SQUARES - 1 squares ahead, so it does not appear on the player's own square.
    record.luckyPos = (record.pos + 1 + random.below(SQUARES - 1)) % SQUARES;
  }
}

function move(run: SkylineRun, dot: number): object {
  const { player, record } = run;
  record.pos = (record.pos + dot) % SQUARES;
  record.todayForwardTime++;
  // Both counters go up by one per roll, whatever the dot, and progress rewards are measured in
  // these rolls.
  record.allForwardTime++;
  const won = build(run, record.pos);
  // Compared before `moveLucky`, so the player meets the piece where it stood before this roll.
  if (record.luckyLive > 0 && record.luckyPos === record.pos) won.push(cost.luckyReward);
  moveLucky(run);
  return { dot, reward: giveAll(player, won) };
}

function claimProgress({ player, group, record }: SkylineRun, id: number): object {
  const row = rewards.find(each => each.group === group && each.id === id) ?? refuse('no such reward');
  if (record.numReward[id]) refuse('claimed already');
  if (row.condit > record.allForwardTime) refuse('not so far yet');
  record.numReward[id] = 1;
  return { reward: giveAll(player, row.reward) };
}

function claimTask({ player, group, record }: SkylineRun, id: number): object {
  const task = tasks.find(each => each.group === group && each.id === id) ?? refuse('no such task');
  if (record.taskReward[id]) refuse('claimed already');
  // `condit` holds the kind of task first and the amount to reach second.
  if (progressOf(task, skylineProgress(record)) < task.condit[1]) refuse('the task is not done');
  record.taskReward[id] = 1;
  return { reward: giveAll(player, task.reward) };
}

/** A ring of buildings that grow when somebody comes by. All dice are rolled here. */
export default {
  activities: {
    [ACTIVITY_MODE_TYPE.SKYLINE]: {
      begin: newCity,
      renew({ record, day }) {
        // Makes repeated calls on one day harmless; without it, today's rolls and claims would be
        // cleared each time.
        if (record.day === day) return;
        record.day = day;
        record.todayForwardTime = 0;
        for (const { id, condit } of tasks) if (OF_TODAY.includes(condit[0])) delete record.taskReward[id];
      },
      option(run, { opt, dot = 0, id = 0 }) {
        const { player, context } = run;
        if (run.isOver) refuse('the activity is over');
        switch (opt) {
          case SkylineOption.roll:
            pay(player, [DIE, 1]);
            return move(run, 1 + context.random.below(FACES));
          case SkylineOption.rollChosen:
            // Checked before payment, so a wrong face costs no die. A request without `dot` counts
            // as 0 and is refused too.
            if (dot < 1 || dot > FACES) refuse('no such face');
            pay(player, [CHOSEN_DIE, 1]);
            return move(run, dot);
          case SkylineOption.claimProgress:
            return claimProgress(run, id);
          case SkylineOption.claimTask:
            return claimTask(run, id);
          default:
            return refuse('no such operation');
        }
      },
    },
  },
} satisfies Feature;
