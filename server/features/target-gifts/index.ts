/*
 * Runs an event with a free gift each day, rewards for conditions the player meets, and gifts for
 * sale. The record of the run holds what was taken, and claims for the day and for tasks write to
 * it before `giveAll` hands out the rewards. Purchases go through the shared `gifts` object, which
 * serves both the activity's option and the goods of the shop.
 */
import { BUY, isDayGiftLeft, type TargetGiftRecord, TargetReward } from '#features/target-gifts/rows';
import type { Run } from '#server/activities';
import { ActivityGifts } from '#server/activities/activity-gifts';
import { type Feature, refuse } from '#server/feature';
import { type Cost, giveAll } from '#server/items';
import { tables } from '#server/tables';
import { meets } from '#server/tasks';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { rechargeType } from '#state/public-def/recharge';

const { TARGET_GIFT } = ACTIVITY_MODE_TYPE;

/** The one of the day, which costs nothing, and those for sale. */
const GIFTS = [6001, 6002, 6003, 6004, 6005];

const gifts = new ActivityGifts(
  TARGET_GIFT,
  ({ record }) => record.giftList,
  ({ buyGifts }) => buyGifts,
);

/**
 * Tasks that are met and not yet claimed. The red dot and the claim both use this, so they agree.
 */
const reachedTasks = ({ player, group, record }: Run<TargetGiftRecord>) =>
  tables.targetGift.filter(
    row => row.group === group && !record.taskList.includes(row.id) && meets(player, row.condition),
  );

function takeDayGift({ record, context }: Run<TargetGiftRecord>): readonly Cost[] {
  if (!isDayGiftLeft(record.dayreward, context.now)) refuse('taken today');
  // Keeps the moment of the claim, from which `isDayGiftLeft` tells whether a gift is left.
  record.dayreward = context.now;
  return tables.shopRef.find(({ id }) => id === GIFTS[0])?.rewards ?? [];
}

function takeTask(run: Run<TargetGiftRecord>, taskId: number): readonly Cost[] {
  // Unknown, claimed and unmet tasks are all missing from the list and get the same refusal.
  const task = reachedTasks(run).find(({ id }) => id === taskId) ?? refuse('taken, or not reached yet');
  run.record.taskList.push(taskId);
  return task.rewards;
}

/** A gift each day, rewards for what the player reaches, and gifts for sale. The shop sells the goods of the dream shop. */
export default {
  activities: {
    [TARGET_GIFT]: {
      // Each record gets its own copy of the list, so that a change to one cannot reach the
      // constant.
      begin: () => ({ dayreward: 0, taskList: [], buyGifts: {}, giftList: [...GIFTS] }),
      isRed: run => isDayGiftLeft(run.record.dayreward, run.context.now) || reachedTasks(run).length > 0,
      reward(run, type, value) {
        if (run.isOver) refuse('the activity is over');
        if (type === TargetReward.day) return giveAll(run.player, takeDayGift(run));
        if (type === TargetReward.task) return giveAll(run.player, takeTask(run, value));
        return refuse('no such reward');
      },
      option(run, { opt, shopId = 0 }) {
        if (opt !== BUY) refuse('no such operation');
        return gifts.buy(run, shopId);
      },
    },
  },
  goods: { [rechargeType.targetGift]: gifts.goods },
} satisfies Feature;
