/*
 * Rewards the total that a player pays while an activity runs. `paid` adds to a single sum in each
 * run that is not over, and each step of that sum has a reward, claimed by its amount of money.
 */
import { type RechargeStepRow, stepState } from '#features/recharge-steps/steps';
import { runsOf } from '#server/activities';
import { type Feature, refuse } from '#server/feature';
import { giveAll } from '#server/items';
import { tables } from '#server/tables';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { TaskState } from '#state/task-progress';

const { ACCUMULATION_RECHARGE } = ACTIVITY_MODE_TYPE;

/**
 * A missing table counts as empty, so claims are refused instead of failing.
 */
const rowsOf = (group: number): RechargeStepRow[] =>
  (tables.activityGenericRechargeActivityRef ?? []).filter(row => row.group === group);

/** Rewards for what the player pays during an activity. */
export default {
  activities: {
    [ACCUMULATION_RECHARGE]: {
      begin: () => ({ recharge: 0, rewards: [] }),
      isRed: ({ group, record }) => rowsOf(group).some(row => stepState(record, row) === TaskState.claimable),
      reward({ player, group, record }, money) {
        // Within a group the amount names the step, which is why `rewards` stores just `money`.
        const row = rowsOf(group).find(each => each.money === money);
        if (!row || stepState(record, row) !== TaskState.claimable) refuse('nothing to be taken');
        record.rewards.push(money);
        return giveAll(player, row.reward);
      },
    },
  },
  paid(player, yuan) {
    // The sum runs on across days: 30 and later 68 make 98. A run that is over stays as it was.
    for (const { record, isOver } of runsOf(player, ACCUMULATION_RECHARGE))
      if (!isOver) record.recharge += yuan;
  },
} satisfies Feature;
