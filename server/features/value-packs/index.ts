/*
 * Connects the activity's requests and its goods for money to one shared ActivityGifts, which is
 * told where to find the gifts of a group and the counts in a record. The handlers themselves add
 * only the change of day and the check of the operation.
 */
import { ActivityGifts } from '#server/activities/activity-gifts';
import { type Feature, refuse } from '#server/feature';
import { tables } from '#server/tables';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { rechargeType } from '#state/public-def/recharge';

const { GREATVALUE_PACKAGE } = ACTIVITY_MODE_TYPE;

const packs = new ActivityGifts(
  GREATVALUE_PACKAGE,
  ({ group }) => tables.activityGenericShopRef?.find(row => row.group === group)?.gift ?? [],
  ({ buyGifts }) => buyGifts,
);

/** Gifts that are worth more than they cost, and one a day for nothing. */
export default {
  activities: {
    [GREATVALUE_PACKAGE]: {
      begin: () => ({ buyGifts: {}, day: 0 }),
      renew({ record, day }) {
        // The day's counts are forgotten once per day, however often this is called.
        if (record.day === day) return;
        record.day = day;
        packs.forgetDay(record);
      },
      isRed: run => packs.hasFree(run),
      reward: (run, id) => packs.takeFree(run, id),
      option(run, { opt, shopId = 0 }) {
        if (opt !== 1) refuse('no such operation');
        return packs.buy(run, shopId);
      },
    },
  },
  goods: { [rechargeType.shopGift]: packs.goods },
} satisfies Feature;
