/*
 * Turns a purchase into an order at the back end and starts its payment. The price is checked
 * first, then the order is placed, and the order number in the reply decides whether a payment may
 * begin. The earlier answer about how this player pays selects the road, together with the host.
 * From there the chosen road holds the callback and reports the outcome.
 */
import { host } from '#host/current';
import { failure, postSigned } from './backend';
import { changeTtMiniPayByClip, ttPayment } from './bytedance-roads';
import { mayReplaceClient, requestShowReplaceClient } from './client-switch';
import { getIsmidasPay, getMiniGameType } from './game-type';
import { changeWxMiniPayWeb } from './links';
import { member } from './member';
import { orderInfo } from './placed-order';
import { withVerify } from './public-record';
import { type Callback, type Fields, fields, type Order, type RoadAnswer, whole } from './records';
import { memberId, storedText } from './store';
import { tell } from './tell';
import { changeWxMiniPayByClip, midasPayment } from './wechat-roads';

/** Places the order and has it paid the way that the answer allows. */
export async function sendOrder(order: Order, callback: Callback, answer: RoadAnswer): Promise<void> {
  // The amount bought must be a whole number above zero: a charge of 600 at rate 10 gives 60,
  // while 150 at rate 1 gives 1.5 and is refused before an order exists.
  const quantity = (whole(order.total_charge) * whole(order.rate)) / 100;
  if (whole(order.total_charge) <= 0 || !Number.isInteger(quantity)) {
    host.dialogs?.hideLoading();
    return tell(callback, { ret: 0, msg: '价格错误' });
  }
  const reply = await postSigned(
    `${member.endpoints.pay_api}/v1/sdkOrder/placeAnOrder`,
    orderRequest(order, answer),
  );
  host.dialogs?.hideLoading();

  const onWeChat = host.kind !== 'bytedance';
  const content = fields(reply.content);
  const info = orderInfo(content);
  // A reply without an order number counts as a failure even if ret is 1, since later notices and
  // checks find the payment by that number.
  if (reply.ret !== 1 || !info.order_sn) {
    // Needs a real answer from the back end: a request that failed with an error does not send the
    // player to the web road. The callback gets the failure in either case.
    const blocked = !reply.error && answer.ios_pay_ban_status === 1;
    if (blocked && onWeChat && host.device.os() !== 'android') changeWxMiniPayWeb(answer);
    return tell(callback, failure(reply));
  }

  if (getIsmidasPay(answer)) {
    // Not awaited, so sendOrder resolves while the payment may still be open.
    void (onWeChat ? midasPayment : ttPayment)(quantity, info, order, callback);
  } else if (onWeChat) {
    void changeWxMiniPayByClip(content, order, answer, callback);
  } else {
    void changeTtMiniPayByClip(quantity, info, order, answer, callback);
  }
  if (onWeChat && !mayReplaceClient(order)) void requestShowReplaceClient(order);
}

/**
 * The role travels as a group of its own beside the order's fields, and landing_url is left out
 * when there is none.
 */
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
