/*
 * Turns the use of a game system into points for a running event, and pays for points reached and
 * for ranks. Each use goes through `used`, which finds the event for that system, adds the points
 * to the day and to the total, rolls for extra prizes and pushes the result to the client. Claims
 * compare the day's points with the table, while the ranking goes by the total.
 */
import type { SystemEventRecord } from '#features/system-active/rows';
import { type Run, runsOf } from '#server/activities';
import { awaitPrizes } from '#server/activities/rank-prizes';
import { type Feature, refuse } from '#server/feature';
import { giveAll } from '#server/items';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { ACTIVITY_MODE_TYPE, type SystemActiveType } from '#state/public-def/activities';

const { SYSTEM_ACTIVE } = ACTIVITY_MODE_TYPE;

/**
 * The first row of the group; a missing table counts as an empty one.
 */
const rowOf = <Row extends { group: number }>(rows: readonly Row[] = [], group: number) =>
  rows.find(row => row.group === group);

const runFor = (player: Player, system: SystemActiveType): Run<SystemEventRecord> | undefined =>
  runsOf(player, SYSTEM_ACTIVE).find(
    ({ group, isOver }) => !isOver && rowOf(tables.activeActivityCfg, group)?.activityType === system,
  );

/**
 * Both ends belong to the band: one from 4 to 10 holds rank 4 and rank 10.
 */
const bandOf = (group: number, rank: number) =>
  tables.activeActivityRankCfg?.find(
    row => row.group === group && row.rankMin <= rank && rank <= row.rankMax,
  );

/**
 * Days count from 1 and the array from 0. A day without an entry has 0 points.
 */
const isReached = ({ dayScore }: SystemEventRecord, { day, score = 0 }: { day: number; score?: number }) =>
  (dayScore[day - 1] ?? 0) >= score;

/** What is reached on the day itself. */
function earn(
  { group, day, record }: Run<SystemEventRecord>,
  times: number,
): {
  itemId: number;
  amount: number;
  /**
   * The points of this day after the gain, not those of the whole event.
   */
  newAmount: number;
} {
  const amount = times * (rowOf(tables.activeActivityEventCfg, group)?.score ?? 0);
  // Days without any use are filled with 0, so that the index still tells the day: on day 4, [5]
  // becomes [5, 0, 0, 0].
  while (record.dayScore.length < day) record.dayScore.push(0);
  record.dayScore[day - 1]! += amount;
  record.score += amount;
  // In this table `score` is the id of the item shown for the points; in the event table it is the
  // points for one use.
  const itemId = rowOf(tables.activeActivityCfg, group)?.score ?? 0;
  return { itemId, amount, newAmount: record.dayScore[day - 1]! };
}

/** Events that pay for the use of one system. */
export default {
  activities: {
    [SYSTEM_ACTIVE]: {
      begin: () => ({ dayScore: [], dayGets: [], score: 0 }),
      // Looks at the tasks of the current day, whereas a claim may also be for an earlier one.
      isRed: ({ group, day, record }) =>
        (tables.activeActivityScoreCfg ?? []).some(
          row =>
            row.group === group &&
            row.day === day &&
            isReached(record, row) &&
            !record.dayGets.includes(row.id),
        ),
      rankedBy: ({ score }) => score,
      ofResidents: (uses, group) => uses * (rowOf(tables.activeActivityEventCfg, group)?.score ?? 0),
      leastFor: (group, rank) => bandOf(group, rank)?.minScore ?? 0,
      prizeFor: (group, rank) => bandOf(group, rank)?.reward,
      reward({ player, group, day, record }, type, id) {
        const task = tables.activeActivityScoreCfg?.find(row => row.group === group && row.id === id);
        // Tasks of past days can still be claimed, measured by the points of their own day.
        if (type !== 1 || !task || task.day > day) refuse('no such task');
        if (!isReached(record, task) || record.dayGets.includes(id)) refuse('nothing to be taken');
        record.dayGets.push(id);
        return giveAll(player, task.reward);
      },
    },
  },
  used(player, system, times, context) {
    const run = runFor(player, system);
    if (!run) return;
    awaitPrizes(run);
    const score = earn(run, times);
    const { chance = 0, probRewards = [] } = rowOf(tables.activeActivityEventCfg, run.group) ?? {};
    // One roll for each use. The prizes are then multiplied by the hits: 3 hits on an amount of 2
    // give 6.
    const hits = Array.from({ length: times }, () => context.random.hits(chance)).filter(Boolean).length;
    const won = probRewards.map(([itemId, amount]) => [itemId, hits * amount] as const);
    context.push('onSystemActiveEvent', {
      type: system,
      count: times,
      rewards: [score, ...(hits > 0 ? giveAll(player, won) : [])],
    });
  },
} satisfies Feature;
