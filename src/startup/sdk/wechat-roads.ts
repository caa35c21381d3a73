import { host } from '#host/current';
import { settings } from '#settings';
import { getClick } from './clicks';
import { showCodeCard } from './code-card';
import { changeWxMiniPayWeb } from './links';
import { member } from './member';
import { recordOutsidePayment } from './order-checks';
import { showQRCode } from './pictures';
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
import { storedRecord } from './store';
import { tell } from './tell';

/** WeChat's ways to pay outside the host's own payment. The purchase callback hears only of their failures. */
export async function changeWxMiniPayByClip(
  content: Fields,
  order: Order,
  answer: RoadAnswer,
  callback: Callback,
): Promise<void> {
  const info = orderInfo(content);
  switch (answer.ios_pay_ban_status) {
    case 1:
      changeWxMiniPayWeb(answer);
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

/** Where the order can be paid on any device. */
export function paymentLink({ order_sn }: OrderInfo): string {
  const { game_id } = storedRecord('game_config');
  return `${member.endpoints.pay_api}/v1/PayNew/handleIosCutPay/${text(game_id)}/${order_sn}`;
}

export function weChatPayUrl(payList: unknown): string {
  const entries: unknown[] = Array.isArray(payList) ? payList : [];
  return text(entries.map(fields).find(entry => entry.pay_name === '微信')?.pay_url);
}

export function orderInfo(content: Fields): OrderInfo {
  const { order_sn, extra } = fields(content.order_info);
  return { order_sn: text(order_sn), extra };
}
