/*
 * Offers the gifts of an activity for nothing, for items or for money, and counts in the record of
 * each run how many the player has had. packOf decides what he can have now, and count notes a
 * gift before its rewards are given. Money takes two steps: price checks the gift, and deliver
 * hands it over later without those checks. renew drops the counts of daily gifts when the day
 * changes.
 */
import { countOf, DAILY, isFree, isGone, type ValuePacksRecord } from '#features/value-packs/packs';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { rechargeType } from '#state/public-def/recharge';
import { _ShopType } from '#state/public-def/shops';
import type { ShopRow } from '#ui/common/shop/shop-row';
import { type Run, runsOf } from '../activities';
import { type Feature, refuse } from '../feature';
import { giveAll, pay } from '../items';
import { tables } from '../tables';

const { GREATVALUE_PACKAGE } = ACTIVITY_MODE_TYPE;

const packs = new Map(
  tables.shopRef.filter(({ type }) => type === _ShopType.ACTIVITY).map(row => [row.id, row]),
);

type PacksRun = Run<ValuePacksRecord>;

const giftsOf = (group: number): readonly number[] =>
  tables.activityGenericShopRef?.find(row => row.group === group)?.gift ?? [];

/** Refuses what the activity does not offer the player now. */
function packOf({ group, record, isOver }: PacksRun, id: number): ShopRow {
  // False for a gift of another group, undefined for one that is not among the packs; both are
  // refused next.
  const row = giftsOf(group).includes(id) && packs.get(id);
  if (!row) refuse('no such gift');
  if (isOver) refuse('the activity is over');
  if (isGone(record, row)) refuse('no more of it');
  return row;
}

function count(record: ValuePacksRecord, row: ShopRow): void {
  record.buyGifts[row.id] = countOf(record, row) + 1;
}

/** Gifts that are worth more than they cost, and one a day for nothing. */
export default {
  activities: {
    [GREATVALUE_PACKAGE]: {
      begin: () => ({ buyGifts: {}, day: 0 }),
      renew({ record, day }) {
        // A second call on the same day must not drop the counts again, or daily gifts could be
        // had twice.
        if (record.day === day) return;
        record.day = day;
        // Goes through the packs of all groups; deleting a count that is not there does nothing.
        for (const { id, quota } of packs.values()) if (quota === DAILY) delete record.buyGifts[id];
      },
      isRed: ({ group, record }) =>
        giftsOf(group).some(id => {
          const row = packs.get(id);
          return row && isFree(row) && !isGone(record, row);
        }),
      /** A gift for nothing. */
      reward(run, id) {
        const row = packOf(run, id);
        if (!isFree(row)) refuse('it costs something');
        count(run.record, row);
        return giveAll(run.player, row.rewards);
      },
      /** One that is paid with items. */
      option(run, { opt, shopId = 0 }) {
        const row = packOf(run, shopId);
        // What costs money goes through the goods below, and what costs nothing through reward.
        if (opt !== 1 || row.canMoney === 1 || isFree(row)) refuse('not to be had so');
        // Paid before it is counted, so a payment that throws leaves the count as it was.
        const consumeItems = pay(run.player, [row.itemId, row.amount]);
        count(run.record, row);
        return { consumeItems, reward: giveAll(run.player, row.rewards) };
      },
    },
  },
  goods: {
    [rechargeType.shopGift]: {
      sells: ({ typeId }) => packs.has(typeId),
      price(player, { typeId, typeIdEx }) {
        // typeIdEx names the run that the gift belongs to, as runsOf gives a list of them.
        const run = runsOf(player, GREATVALUE_PACKAGE).find(({ row }) => row.id === typeIdEx);
        const row = run ? packOf(run, typeId) : refuse('no such activity runs');
        if (row.canMoney !== 1) refuse('not for money');
        // For a gift sold for money, amount is the id of a recharge row and not a number of items.
        return tables.recharge.find(({ id }) => id === row.amount) ?? refuse('no price');
      },
      deliver(player, { typeId, typeIdEx }) {
        // Taken straight from the packs and not through packOf, whose refusals would keep a paid
        // gift from the player.
        const row = packs.get(typeId)!;
        // The activity may have ended since the player has paid.
        const run = runsOf(player, GREATVALUE_PACKAGE).find(each => each.row.id === typeIdEx);
        if (run) count(run.record, row);
        return giveAll(player, row.rewards);
      },
    },
  },
} satisfies Feature;
