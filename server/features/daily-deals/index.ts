/*
 * Offers the goods of the day one by one, free, or as a bundle for money. `cargoOf` picks the
 * day's list for all of them, and the shop's own count tells what was taken.
 */
import { dealOfDay } from '#features/daily-deals/sys-daily-recharge';
import { serverDay } from '#server/areas';
import { contextOf } from '#server/context';
import { type Feature, refuse, serve } from '#server/feature';
import { boughtOf, buy, handOver } from '#server/features/shop/index';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { Functions } from '#state/public-def/functions';
import { rechargeType } from '#state/public-def/recharge';
import { RedPointType } from '#state/public-def/red-points';

/**
 * A day without a deal gives an empty list, so no gift waits and no order matches.
 */
function cargoOf(player: Player): readonly number[] {
  return dealOfDay(tables.dailyRecharge, serverDay(player, contextOf(player)))?.cargo ?? [];
}

/**
 * Goods that the shop does not list are not free.
 */
const isFree = (shopId: number) => tables.shopRef.find(({ id }) => id === shopId)?.amount === 0;

/** The button on the home screen goes by what the server says. */
function tellRed(player: Player): void {
  const waits = cargoOf(player).some(id => isFree(id) && boughtOf(player, id) === 0);
  contextOf(player).push('onRedPoint', { type: RedPointType.dailyDeal, value: waits ? 1 : 0 });
}

/** What is cheaper today. The goods are the shop's, which also counts them. */
export default {
  entered: tellRed,
  newDay: tellRed,
  goods: {
    [rechargeType.dailyDeal]: {
      price(player, { typeId }) {
        const deal = tables.dailyRecharge.find(({ id }) => id === typeId) ?? refuse('no such deal');
        // Compares the arrays themselves, not their contents, so `dealOfDay` must hand back the
        // table's own row. A copy would make every order fail.
        if (deal.cargo !== cargoOf(player)) refuse('the offer of another day');
        // The bundle holds all paid goods, so one of them bought singly rules it out. The free
        // gift does not.
        if (deal.cargo.some(id => !isFree(id) && boughtOf(player, id) > 0)) refuse('not complete any more');
        return tables.recharge.find(({ id }) => id === deal.bundle) ?? refuse('no price');
      },
      // Goes by the ordered deal, not by today's, so that an order paid before midnight can still
      // be delivered after it.
      deliver(player, { typeId, orderedAt }) {
        const { cargo = [] } = tables.dailyRecharge.find(({ id }) => id === typeId) ?? {};
        return cargo.filter(id => !isFree(id)).flatMap(id => handOver(player, id, orderedAt));
      },
    },
  },
  needs: Functions.DAILY_DEAL,
  services: [
    serve('connector.giftPackHandler.requestDailyDealInfo', player => ({
      info: cargoOf(player).map(id => boughtOf(player, id)),
    })),
    serve('connector.giftPackHandler.requestDailyDealFreeRward', (player, { uid }) => {
      if (!cargoOf(player).includes(uid) || !isFree(uid)) refuse('no free gift of today');
      const { rewards } = buy(player, uid, 1);
      // Only after `buy` has counted the gift does the button go out.
      tellRed(player);
      return { rewards };
    }),
  ],
} satisfies Feature;
