import { host } from '#host/current';
import { settings } from '#settings';
import { getClick } from './clicks';
import { showCodeCard } from './code-card';
import { changeWxMiniPayWeb } from './links';
import { member } from './member';
import {
  checkOrderStatus,
  checkOrderStatusAgain,
  recordOutsidePayment,
  recordPendingOrder,
  reportPayment,
} from './order-checks';
import { expectPayment, payCallback, paymentFailed } from './payment-notices';
import { showQRCode } from './pictures';
import { orderInfo, paymentLink, weChatPayUrl } from './placed-order';
import {
  type Callback,
  type Fields,
  type Order,
  type OrderInfo,
  type RoadAnswer,
  text,
  whole,
} from './records';
import { storedRecord } from './store';
import { tell } from './tell';

/** WeChat's game payment: the money goes to the player's balance, from which the back end takes it. */
export async function midasPayment(
  quantity: number,
  info: OrderInfo,
  order: Order,
  callback: Callback,
): Promise<void> {
  recordPendingOrder(info, order, 'android');
  await expectPayment(info, order);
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
    checkOrderStatusAgain();
    reportPayment('midas_payment_success', info, order);
  } else {
    tell(callback, { ret: 0, wechat: paid?.error });
    paymentFailed(info);
    checkOrderStatus('show');
  }
}

/** WeChat's ways to pay outside the host's own payment. The purchase callback hears only of their failures. */
export async function changeWxMiniPayByClip(
  content: Fields,
  order: Order,
  answer: RoadAnswer,
  callback: Callback,
): Promise<void> {
  const info = orderInfo(content);
  tell(order.paysElsewhere);
  switch (answer.ios_pay_ban_status) {
    case 1:
      changeWxMiniPayWeb({ ...answer, jump_url: answer.jump_url || paymentLink(info) });
      return recordOutsidePayment(info, order);
    case 3:
      return openPayProgram(content, order, answer, callback);
    case 4:
      if (await showCodeCard(answer, callback)) recordOutsidePayment(info, order);
      return;
    default:
      return changeWxMiniPayKf(info, order, answer, callback);
  }
}

async function openPayProgram(
  content: Fields,
  order: Order,
  answer: RoadAnswer,
  callback: Callback,
): Promise<void> {
  const { game_id = '', game_name = '', game_ver = '' } = storedRecord('game_config');
  const info = orderInfo(content);
  const opened = await host.programs?.open?.({
    appId: answer.mini_pay_app_id || settings.maker.payProgramId,
    path: 'pages/act/act',
    extraData: {
      actInfo: {
        pay_url: weChatPayUrl(content.pay_list),
        game_id,
        game_name,
        game_ver,
        product_name: order.product_name,
        money: order.money === undefined ? whole(order.total_charge) : Math.round(100 * order.money),
        role_name: order.role_name,
        server_name: order.server_name,
        order_sn: info.order_sn,
      },
    },
  });
  if (opened?.ok) recordOutsidePayment(info, order);
  else tell(callback, { ret: 0, data: opened?.error, msg: '取消支付' });
}

export async function changeWxMiniPayKf(
  info: OrderInfo,
  order: Order,
  answer: RoadAnswer,
  callback: Callback,
): Promise<void> {
  recordOutsidePayment(info, order);
  const scans = answer.pc_switch_type === 3 && host.device.os() === 'pc';
  if (scans || answer.ios_pay_ban_status === 5) {
    return showQRCode({ text: paymentLink(info), bg_img: answer.pc_bg, img_w: 450, img_h: 450 });
  }

  const cancelled = (data?: unknown) => tell(callback, { ret: 0, data, msg: '取消支付' });
  const goes = await host.dialogs?.ask({
    title: '支付提示',
    content: '即将跳转至官方【客服会话】，请回复【充值】获取订单并完成支付',
    confirmText: '前往支付',
    showCancel: true,
  });
  if (!goes) {
    void getClick(order, 'wx_click_pay_tips_cancel');
    return cancelled();
  }
  void getClick(order, 'wx_click_pay_tips_sure');
  const opened = await host.service?.openConversation?.({
    sessionFrom: info.order_sn,
    showMessageCard: true,
    sendMessageTitle: info.order_sn,
    sendMessageImg: member.endpoints.kf_img,
  });
  void getClick(order, opened?.ok ? 'wx_click_pay_service_sure' : 'wx_click_pay_service_cancel');
  if (!opened?.ok) cancelled(opened?.error);
}
