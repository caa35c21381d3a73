import { host } from '#host/current';
import type { GamePayment } from '#host/services';
import { attributed, reportAttribution } from './attribution';
import { failure, postSigned } from './backend';
import { changeTtMiniPayByClip, extraInfo, goodsById } from './bytedance-roads';
import { mayReplaceClient, requestShowReplaceClient } from './client-switch';
import { getIsmidasPay, getMiniGameType } from './game-type';
import { changeWxMiniPayWeb } from './links';
import { member } from './member';
import { checkOrderStatus, checkOrderStatusAgain, recordPendingOrder } from './order-checks';
import { expectPayment, payCallback, paymentFailed } from './payment-notices';
import { withVerify } from './public-record';
import {
  type Callback,
  type Fields,
  fields,
  type Order,
  type OrderInfo,
  type RoadAnswer,
  text,
  whole,
} from './records';
import { memberId, storedRecord, storedText } from './store';
import { tell } from './tell';
import { changeWxMiniPayByClip, orderInfo } from './wechat-roads';

const NOT_SUPPORTED = '不支持该功能，请升级版本';

/** Places the order and has it paid the way that the answer allows. */
export async function sendOrder(order: Order, callback: Callback, answer: RoadAnswer): Promise<void> {
  const reply = await postSigned(
    `${member.endpoints.pay_api}/v1/sdkOrder/placeAnOrder`,
    orderRequest(order, answer),
  );
  host.dialogs?.hideLoading();

  const onWeChat = host.kind !== 'bytedance';
  const content = fields(reply.content);
  const info = orderInfo(content);
  if (reply.ret !== 1 || !info.order_sn) {
    const blocked = !reply.error && answer.ios_pay_ban_status === 1;
    if (blocked && onWeChat && host.device.os() !== 'android') changeWxMiniPayWeb(answer);
    return tell(callback, failure(reply));
  }

  const quantity = (whole(order.total_charge) * whole(order.rate)) / 100;
  if (getIsmidasPay(answer)) {
    void (onWeChat ? midasPayment : ttPayment)(quantity, info, order, callback);
  } else if (onWeChat) {
    void changeWxMiniPayByClip(content, order, answer, callback);
  } else {
    void changeTtMiniPayByClip(quantity, info, order, answer, callback);
  }
  if (onWeChat && !mayReplaceClient(order)) void requestShowReplaceClient(order);
}

function orderRequest(order: Order, answer: RoadAnswer): Fields {
  const { server_zone_id, server_id, server_name, role_id, role_name, role_level } = order;
  const { cp_trade_sn, total_charge, product_amount, product_id, product_name } = order;
  const { callback_url, rate, extra_data } = order;
  const { landing_url } = member.advertData;
  return withVerify(
    {
      plat_user_id: storedText('plat_user_id'),
      game_user_id: memberId(),
      open_id: storedText('openid'),
      cp_trade_sn,
      total_charge,
      product_amount,
      product_id,
      product_name,
      callback_url,
      rate,
      extra_data,
      flag: getMiniGameType('pay', answer),
      currency_code: 'RMB',
      ...(landing_url && { landing_url }),
    },
    { role: { server_zone_id, server_id, server_name, role_id, role_name, role_level } },
  );
}

/** WeChat's game payment: the money goes to the player's balance, from which the back end takes it. */
export async function midasPayment(
  quantity: number,
  info: OrderInfo,
  order: Order,
  callback: Callback,
): Promise<void> {
  recordPendingOrder(info, order, 'android');
  expectPayment(info, order);
  const payment = host.payment?.pay({
    mode: 'game',
    env: 0,
    offerId: text(storedRecord('game_config').offer_id),
    currencyType: 'CNY',
    buyQuantity: quantity,
    platform: host.device.os() === 'pc' ? 'windows' : 'android',
    zoneId: 1,
    outTradeNo: info.order_sn,
  });
  reportPayment('set_order_status', info, order);

  const paid = await payment;
  if (paid?.ok) {
    void payCallback(info, order, callback);
    checkOrderStatusAgain('show');
    reportPayment('midas_payment_success', info, order);
  } else {
    tell(callback, { ret: 0, wechat: paid?.error });
    void paymentFailed(info);
    checkOrderStatus('show');
  }
}

function reportPayment(callback_type: string, { order_sn }: OrderInfo, { total_charge }: Order): void {
  if (!member.conversionTracker.reportPurchase) return;
  reportAttribution(callback_type, {
    ...attributed(),
    pay_order_sn: order_sn,
    pay_money: total_charge,
  });
}

/** ByteDance's game payment, for game units or for goods. */
export async function ttPayment(
  quantity: number,
  info: OrderInfo,
  order: Order,
  callback: Callback,
): Promise<void> {
  if (order.pay_type === 1 && !host.device.supports('requestGamePayment.object.goodType')) {
    host.dialogs?.toast(NOT_SUPPORTED);
    return tell(callback, { ret: 0, content: {}, msg: '不支持该功能,请升级版本' });
  }
  const paid = await host.payment?.pay({
    mode: 'game',
    env: 0,
    currencyType: 'CNY',
    platform: 'android',
    zoneId: 1,
    customId: info.order_sn,
    extraInfo: extraInfo(info, order),
    ...goods(quantity, order),
  });
  if (paid?.ok) return payCallback(info, order, callback);
  tell(callback, { ret: 0, wechat: paid?.error });
}

function goods(quantity: number, order: Order): Partial<GamePayment> {
  if (order.pay_type === 2) return goodsById(order);
  if (order.pay_type !== 1) return { buyQuantity: quantity };
  return { goodType: 2, orderAmount: whole(order.total_charge), goodName: text(order.product_name) };
}
