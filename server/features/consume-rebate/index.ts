/*
 * Rewards payments during an activity by two measures, the number of days with a payment and the
 * total sum. The renew hook reckons both from the payments, while the steps already taken stay in
 * the record. The red mark and the claim both ask stepState, so they agree on what can be taken.
 */
import { groupsOf } from '#features/activities/rows';
import { ConsumeType, stepState } from '#features/consume-rebate/steps';
import { type Feature, refuse } from '#server/feature';
import { paidOn } from '#server/features/payments/index';
import { giveAll } from '#server/items';
import { tables } from '#server/tables';
import { dayNumber } from '#startup/game-calendar';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { TaskState } from '#state/task-progress';

const { DAY, TOTAL } = ConsumeType;

/**
 * Whatever is not DAY is read as TOTAL, so the reward hook has to refuse other types before it
 * comes here.
 */
const rowsOf = (type: ConsumeType, groups: readonly number[]) =>
  ((type === DAY ? tables.everydayExpense : tables.sevenExpense) ?? []).filter(({ id }) =>
    groups.includes(id),
  );

/** Rewards for the days on which a player pays during an activity, and for the sum. */
export default {
  activities: {
    [ACTIVITY_MODE_TYPE.RECHARGE]: {
      begin: () => ({ gapday: 0, taskday: [], recharge: 0, taskrecharge: [] }),
      renew({ player, record, times, day, isOver }) {
        // Once the activity is over the numbers stay as they were last reckoned.
        if (isOver) return;
        const first = dayNumber(times.openTime);
        // Day 3 looks at the first day and the two after it. Everything is summed afresh each
        // time, so renewing twice counts no payment twice.
        const sums = Array.from({ length: day }, (_, i) => paidOn(player, first + i));
        record.gapday = sums.filter(sum => sum > 0).length;
        record.recharge = sums.reduce((total, sum) => total + sum, 0);
      },
      isRed: ({ record, row }) =>
        [DAY, TOTAL].some(type =>
          rowsOf(type, groupsOf(row)).some(step => stepState(record, type, step) === TaskState.claimable),
        ),
      reward({ player, record, row }, type, index) {
        if (type !== DAY && type !== TOTAL) refuse('no such rebate');
        const step = rowsOf(type, groupsOf(row)).find(each => each.index === index);
        if (!step || stepState(record, type, step) !== TaskState.claimable) refuse('nothing to be taken');
        if (type === DAY) record.taskday = [...record.taskday, index];
        else record.taskrecharge = [...record.taskrecharge, index];
        return giveAll(player, step.reward);
      },
    },
  },
} satisfies Feature;
