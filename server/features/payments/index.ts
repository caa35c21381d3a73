import { contextOf } from '#server/context';
import {
  type Context,
  type Feature,
  type Goods,
  type Offer,
  refuse,
  serve,
  type World,
  wholeAmount,
} from '#server/feature';
import { asOfNow, type Cost, held, pay } from '#server/items';
import { needOpen } from '#server/open-functions';
import type { Player } from '#server/players';
import { everywhere, shared } from '#server/shared';
import { timer } from '#server/timers';
import { ErrorCodes } from '#startup/error-utils';
import { DAY, dayNumber } from '#startup/game-calendar';
import { ItemIdStatic } from '#state/public-def/items';
import type { rechargeType } from '#state/public-def/recharge';
import { TaskConditionType } from '#state/public-def/tasks';

declare module '#server/players' {
  interface Player {
    /** Yuan that he has paid, by the day as `dayNumber` counts them. */
    payments?: Record<number, number>;
  }
}

interface Order {
  id: number;
  playerId: number;
  type: number;
  typeId: number;
  typeIdEx: number;
  rechargeId: number;
  /** Yuan. */
  price: number;
  isPaid: boolean;
  /** Server seconds. */
  orderedAt: number;
}

/** Those that have not been delivered. */
const orders = shared('orders', () => ({ last: 0, open: [] as Order[] }));

/** Seconds after which an unpaid order no longer stands in the way of another one. */
const LAPSE = 10 * 60;
/** Seconds for which money is still taken for it. */
const FORGOTTEN = 7 * DAY;

/** Seconds in which the money comes where no platform takes it. */
const PAYMENT = 1;

const { ItemIdGoldEx, ItemIdGoldExLimit } = ItemIdStatic;

function goodsOf({ features }: World, type: number, offer: Offer): Goods & Pick<Feature, 'needs'> {
  const sold = features.flatMap(({ goods, needs }) => {
    const kind = goods?.[type as rechargeType];
    return kind ? { ...kind, needs } : [];
  });
  return sold.find(({ sells }) => sells?.(offer) ?? true) ?? refuse('nobody sells such things');
}

function priceOf(player: Player, type: number, offer: Offer, context: Context) {
  const { needs, price } = goodsOf(context, type, offer);
  if (needs) needOpen(player, needs);
  return price(player, offer, context);
}

const waitingFor = (player: Player, context: World): Order[] =>
  orders(context, everywhere).open.filter(({ isPaid, playerId }) => isPaid && playerId === player.id);

/** An order for the same goods that may still be paid, perhaps on another device. */
function openOrder(player: Player, type: number, offer: Offer, context: Context): Order | undefined {
  const order = orders(context, everywhere).open.find(
    each =>
      each.playerId === player.id &&
      each.type === type &&
      each.typeId === offer.typeId &&
      each.typeIdEx === offer.typeIdEx &&
      (each.isPaid || each.orderedAt > context.now - LAPSE),
  );
  if (order?.isPaid) refuse('the last one is still to be collected');
  return order;
}

function tellOf(player: Player, context: Context): void {
  const ids = waitingFor(player, context).map(({ id }) => String(id));
  if (ids.length > 0) context.push('onRechargeUnGet', { ids });
}

/** The money for an order has come. The platform may say so more than once. */
export function orderPaid(world: World, id: number): void {
  const order = orders(world, everywhere).open.find(each => each.id === id);
  const player = order && world.players.find(order.playerId);
  if (!player || order.isPaid) return;
  order.isPaid = true;
  const context = contextOf(player);
  countPayment(player, order.price, context);
  tellOf(player, context);
}

function countPayment(player: Player, yuan: number, context: Context): void {
  const today = dayNumber(context.now);
  context.count(TaskConditionType.value_rechargeTotal, yuan);
  player.payments ??= {};
  player.payments[today] = paidOn(player, today) + yuan;
  for (const feature of context.features) feature.paid?.(player, yuan, context);
}

/** Yuan that the player has paid on a day, as `dayNumber` counts them. */
export const paidOn = ({ payments }: Player, day: number): number => payments?.[day] ?? 0;

const payment = timer('payment', orderPaid);

/** Vouchers that soon run out go first. */
function vouchers(player: Player, price: number): Cost[] {
  const limited = Math.min(price, held(player, ItemIdGoldExLimit));
  const costs: Cost[] = [
    [ItemIdGoldExLimit, limited],
    [ItemIdGoldEx, price - limited],
  ];
  return costs.filter(([, amount]) => amount > 0);
}

/** Purchases for money: an order first, the goods once it is paid. Or at once, for vouchers. */
export default {
  entered: tellOf,
  commands: {
    rechargeEvent: (player, { recharge }, context) => countPayment(player, wholeAmount(recharge), context),
  },
  services: [
    serve('connector.shopHandler.rechargeCreate', (player, { type, typeId, typeIdEx }, context) => {
      const offer = { typeId, typeIdEx };
      const row = priceOf(player, type, offer, context);
      // Whoever asks twice gets one order, which platforms take money for only once.
      const before = openOrder(player, type, offer, context);
      if (before) return { id: before.id, price: before.price };
      const book = orders(context, everywhere);
      book.open = book.open.filter(each => each.isPaid || each.orderedAt > context.now - FORGOTTEN);
      const id = ++book.last;
      const order = { id, playerId: player.id, type, ...offer, rechargeId: row.id, price: row.price };
      book.open.push({ ...order, isPaid: false, orderedAt: context.now });
      if (!context.hasPlatform) context.after(PAYMENT, payment, id);
      return { id, price: row.price };
    }),
    serve('connector.shopHandler.rechargeGet', (player, { id }, context) => {
      const order = waitingFor(player, context).find(each => each.id === id) ?? refuse('no such order');
      const { type, typeId, typeIdEx, rechargeId, orderedAt = context.now } = order;
      const offer = { typeId, typeIdEx };
      const rewards = goodsOf(context, type, offer).deliver(player, { ...offer, orderedAt }, context);
      const book = orders(context, everywhere);
      // Last, so that a fault never costs a player what he has paid for.
      book.open = book.open.filter(each => each !== order);
      return { type, typeId, rechargeId, rewards };
    }),
    serve('connector.shopHandler.buyByGoldEx', (player, { type, typeId, typeIdEx }, context) => {
      const offer = { typeId, typeIdEx };
      const { price, voucher } = priceOf(player, type, offer, context);
      if (voucher !== 1) refuse('only for money');
      if (openOrder(player, type, offer, context))
        refuse('an order for it may still be paid', ErrorCodes.operate_too_fast);
      const consumeItems = pay(player, ...vouchers(player, price));
      const rewards = goodsOf(context, type, offer).deliver(
        player,
        { ...offer, orderedAt: context.now },
        context,
      );
      return { typeId, consumeItems: asOfNow(player, consumeItems), rewards };
    }),
  ],
} satisfies Feature;
