/*
 * Hands out the gifts of activities of one kind, free, for items or for money, and counts how
 * often each player has had each. Requests from a player go through one look-up, which checks that
 * the run offers the gift, has not ended and has some left; then the gift is counted and its
 * rewards given. The counts live in the player's record of the run, so a new run starts with fresh
 * ones. Delivery of a paid order does not use that look-up.
 */
import { DAILY, type GiftCounts, isFree, isGone } from '#features/activities/gift-rules';
import type { ItemChange } from '#messages/records/item-change';
import { dayNumber } from '#startup/game-calendar';
import type { RecordOf } from '#state/activities';
import type { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { _ShopType } from '#state/public-def/shops';
import type { ShopRow } from '#ui/common/shop/shop-row';
import { type Run, runsOf } from '../activities';
import { type Goods, refuse } from '../feature';
import { asOfNow, giveAll, pay } from '../items';
import { tables } from '../tables';

/** Rows of the shop's table that no shop sells. */
const rows = new Map(
  tables.shopRef.filter(({ type }) => type === _ShopType.ACTIVITY).map(row => [row.id, row]),
);

/** What the activities of one kind sell by themselves, or give away. They keep how often each player has had it. */
export class ActivityGifts<Kind extends ACTIVITY_MODE_TYPE> {
  /**
   * `countsOf` has to return the object inside the record itself, not a copy, because `#count` and
   * `forgetDay` change it in place.
   */
  constructor(
    readonly kind: Kind,
    readonly idsOf: (run: Run<RecordOf<Kind>>) => readonly number[],
    readonly countsOf: (record: RecordOf<Kind>) => GiftCounts,
  ) {}

  hasFree(run: Run<RecordOf<Kind>>): boolean {
    const counts = this.countsOf(run.record);
    return this.idsOf(run).some(id => {
      const row = rows.get(id);
      return row && isFree(row) && !isGone(counts, row);
    });
  }

  /** For a new day of the activity. */
  forgetDay(record: RecordOf<Kind>): void {
    // `Object.keys` makes its list beforehand, so entries can be deleted during the loop. Gifts
    // with another quota keep their count for the whole run.
    const counts = this.countsOf(record);
    for (const id of Object.keys(counts).map(Number)) if (rows.get(id)?.quota === DAILY) delete counts[id];
  }

  takeFree(run: Run<RecordOf<Kind>>, id: number): ItemChange[] {
    const row = this.#rowOf(run, id);
    if (!isFree(row)) refuse('it costs something');
    this.#count(run.record, id);
    return giveAll(run.player, row.rewards);
  }

  /** For items. */
  buy(run: Run<RecordOf<Kind>>, id: number): { consumeItems: ItemChange[]; reward: ItemChange[] } {
    const row = this.#rowOf(run, id);
    // With `canMoney` 1, `amount` is the id of a `recharge` row, see `price`, and not a number of
    // items to pay.
    if (row.canMoney === 1 || isFree(row)) refuse('not to be had so');
    // Paying comes first: if it throws, nothing has been counted or given.
    const consumeItems = pay(run.player, [row.itemId, row.amount]);
    this.#count(run.record, id);
    const reward = giveAll(run.player, row.rewards);
    return { reward, consumeItems: asOfNow(run.player, consumeItems) };
  }

  /** For money. */
  get goods(): Goods {
    const runFor = (player: Run['player'], actId: number, orderedAt?: number) =>
      runsOf(player, this.kind, orderedAt).find(({ row }) => row.id === actId);
    return {
      sells: ({ typeId, typeIdEx }) =>
        rows.has(typeId) && tables.ActivityCommon?.find(({ id }) => id === typeIdEx)?.modelId === this.kind,
      price: (player, { typeId, typeIdEx }) => {
        const run = runFor(player, typeIdEx) ?? refuse('no such activity runs');
        const row = this.#rowOf(run, typeId);
        if (row.canMoney !== 1) refuse('not for money');
        return tables.recharge.find(({ id }) => id === row.amount) ?? refuse('no price');
      },
      deliver: (player, { typeId, typeIdEx, orderedAt }, { now }) => {
        const row = rows.get(typeId)!;
        // The activity, or the day for which the gift is limited, may have ended since it was ordered.
        const run = runFor(player, typeIdEx, orderedAt);
        // A daily gift ordered yesterday and delivered today must not use up today's. A gift with
        // another quota counts on whichever day it comes, as long as its run is found.
        const isToday = dayNumber(orderedAt) === dayNumber(now);
        if (run && (isToday || row.quota !== DAILY)) this.#count(run.record, typeId);
        return giveAll(player, row.rewards);
      },
    };
  }

  /** Refuses what the activity does not offer the player now. */
  #rowOf(run: Run<RecordOf<Kind>>, id: number): ShopRow {
    const row = this.idsOf(run).includes(id) && rows.get(id);
    if (!row) refuse('no such gift');
    // `runsOf` also returns runs that have ended but can still be claimed from, so this has to be
    // checked here.
    if (run.isOver) refuse('the activity is over');
    if (isGone(this.countsOf(run.record), row)) refuse('no more of it');
    return row;
  }

  #count(record: RecordOf<Kind>, id: number): void {
    const counts = this.countsOf(record);
    counts[id] = (counts[id] ?? 0) + 1;
  }
}
