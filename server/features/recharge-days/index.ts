/*
 * Rewards payments made on the separate days of an activity. `paid` sums up the money per day in
 * the record of each run that is not over, and a tier, which is a pair of money and day, can be
 * claimed once `tierState` allows it.
 */
import { type RechargeDaysRow, tierKey, tierState } from '#features/recharge-days/tiers';
import { runsOf } from '#server/activities';
import { type Feature, refuse } from '#server/feature';
import { giveAll } from '#server/items';
import { tables } from '#server/tables';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { TaskState } from '#state/task-progress';

const { DAILY_ACCUMULATION } = ACTIVITY_MODE_TYPE;

/**
 * Without the table there are no tiers: nothing turns red and each claim is refused.
 */
const rowsOf = (group: number): RechargeDaysRow[] =>
  (tables.activityGenericRechargeRef ?? []).filter(row => row.group === group);

/** Rewards for paying on several days of an activity. */
export default {
  activities: {
    [DAILY_ACCUMULATION]: {
      begin: () => ({ recharge: {}, rewards: [] }),
      isRed: ({ group, record }) => rowsOf(group).some(row => tierState(record, row) === TaskState.claimable),
      reward({ player, group, record }, money, day) {
        const row = rowsOf(group).find(each => each.money === money && each.day === day);
        if (!row || tierState(record, row) !== TaskState.claimable) refuse('nothing to be taken');
        // Noted by a key made from the row, as money alone does not name a tier; the search above
        // needs the day too.
        record.rewards.push(tierKey(row));
        return giveAll(player, row.reward);
      },
    },
  },
  paid(player, yuan) {
    // Payments of one day add up: 6 and then 30 on day 2 leave 36 under 2, and other days are
    // untouched.
    for (const { record, day, isOver } of runsOf(player, DAILY_ACCUMULATION))
      if (!isOver) record.recharge[day] = (record.recharge[day] ?? 0) + yuan;
  },
} satisfies Feature;
