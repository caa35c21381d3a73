/*
 * Counts days of presence and hands out the reward of each day once `canTake` allows it. `renew`
 * raises the count, and `reward` marks the day as taken.
 */
import { canTake, hasDayLeft, type SigninRecord } from '#features/daily-sign-in/days';
import type { ActivityService } from '#server/activities';
import { type Feature, refuse } from '#server/feature';
import { giveAll } from '#server/items';
import { tables } from '#server/tables';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';

const rowsOf = (group: number) => (tables.activityGenericLoginRef ?? []).filter(row => row.group === group);

/** Counts the days on which the player has been there. */
const signIn: ActivityService<SigninRecord> = {
  begin: () => ({ days: 0, rewards: [], lastDay: 0 }),
  renew({ record, group, day }) {
    // Repeated calls on one day must not count twice.
    if (record.lastDay === day) return;
    record.lastDay = day;
    // Stops at the number of rows: with 7 of them, an eighth day leaves the count at 7.
    record.days = Math.min(record.days + 1, rowsOf(group).length);
  },
  isRed: ({ record }) => hasDayLeft(record),
  reward({ player, group, record }, day) {
    if (!canTake(record, day)) refuse('not a day to be rewarded');
    record.rewards.push(day);
    return giveAll(player, rowsOf(group).find(row => row.day === day)!.reward1);
  },
};

export default {
  activities: { [ACTIVITY_MODE_TYPE.DAILY_SIGNIN]: signIn, [ACTIVITY_MODE_TYPE.SIGNIN]: signIn },
} satisfies Feature;
