/*
 * Takes an order from placing to delivery. `place` stores it unpaid, then a client notice settles
 * it from the player's balance, or a gift is settled at once without one. Both ways end in
 * `payOrder`, whose `paid` flag keeps a repeated notice from delivering again.
 */
import { fields, text, whole } from '#startup/sdk/records';
import { agreed, type Maker, type MakerOrder, type MakerRoutes, refusedWith } from './state';

export const orderRoutes: MakerRoutes = {
  '/v1/miniWechatGame/iosCutPayLink': maker => agreed(maker.road),
  '/v1/payment/order': () => agreed(),

  '/v1/sdkOrder/placeAnOrder'(maker, body) {
    const verify = fields(body.verify);
    const cp_trade_sn = text(verify.cp_trade_sn);
    // A repeated request for an unpaid order gets the one placed first, with its first price, and
    // no second one is stored.
    const known = [...maker.orders.values()].find(order => order.cp_trade_sn === cp_trade_sn);
    if (known?.paid) return refusedWith('订单已支付');
    const order = known ?? place(maker, { ...verify, cp_trade_sn });
    return agreed({
      order_info: { order_sn: order.order_sn, extra: `extra-${order.order_sn}` },
      pay_list: [{ pay_name: '微信', pay_url: `https://pay.example.com/${order.order_sn}` }],
    });
  },

  '/v1/sdkOrder/orderPayStatus'(maker, body) {
    const order = maker.orders.get(text(fields(body.verify).order_sn));
    if (!order) return refusedWith('订单不存在');
    return agreed({ status: order.paid, callback: order.paid, money: order.total_charge });
  },

  '/v1/clientNotify/clientPayCallBack': settleFromBalance,
  '/v1/clientNotify/miniGameBalance': settleFromBalance,

  '/v1/clientNotify/clientGiftPayCallBack'(maker, body) {
    const gift = fields(body.verify);
    // Made from the game's own number, so a repeated gift notice finds the order here and is
    // agreed to without another delivery.
    const order_sn = `gift-${gift.cp_trade_sn}`;
    if (!maker.orders.has(order_sn)) {
      place(maker, { ...gift, order_sn });
      payOrder(maker, order_sn);
    }
    return agreed();
  },
};

/** However the money came: the order is delivered once. */
export function payOrder(maker: Maker, order_sn: string): void {
  const order = maker.orders.get(order_sn);
  if (!order || order.paid) return;
  // Set before the delivery, so that a call back into here from `deliver` finds the order paid.
  order.paid = true;
  maker.deliver(order);
}

/** The host has sold the player game units. */
export function creditBalance(maker: Maker, open_id: string, quantity: number): void {
  maker.balances.set(open_id, (maker.balances.get(open_id) ?? 0) + quantity);
}

function settleFromBalance(maker: Maker, body: Record<string, unknown>) {
  const order = maker.orders.get(text(fields(body.verify).order_sn));
  if (!order) return refusedWith('订单不存在');
  // A repeated notice takes no more units, yet is agreed to.
  if (order.paid) return agreed();
  const balance = maker.balances.get(order.open_id) ?? 0;
  // A balance that just equals the quantity suffices and goes down to 0.
  if (balance < order.quantity) return refusedWith('余额不足');
  maker.balances.set(order.open_id, balance - order.quantity);
  payOrder(maker, order.order_sn);
  return agreed();
}

/**
 * The charge is in fen, hence the division by 100: 600 fen at a rate of 10 make 60 units. An order
 * already stored under the same number would be replaced, so callers look for it first.
 */
function place(maker: Maker, verify: Record<string, unknown>): MakerOrder {
  const total_charge = whole(verify.total_charge);
  const order: MakerOrder = {
    order_sn: text(verify.order_sn) || `sn-${maker.orders.size + 1}`,
    cp_trade_sn: text(verify.cp_trade_sn),
    open_id: text(verify.open_id),
    total_charge,
    quantity: (total_charge * whole(verify.rate)) / 100,
    product_id: text(verify.product_id),
    callback_url: text(verify.callback_url),
    paid: false,
  };
  maker.orders.set(order.order_sn, order);
  return order;
}
