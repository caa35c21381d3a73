import { member } from './member';
import { type Fields, fields, type OrderInfo, text } from './records';
import { storedRecord } from './store';

// What the back end has answered to an order.

export function orderInfo(content: Fields): OrderInfo {
  const { order_sn, extra } = fields(content.order_info);
  return { order_sn: text(order_sn), extra };
}

export function weChatPayUrl(payList: unknown): string {
  const entries: unknown[] = Array.isArray(payList) ? payList : [];
  return text(entries.map(fields).find(entry => entry.pay_name === '微信')?.pay_url);
}

/** Where the order can be paid on any device. */
export function paymentLink({ order_sn }: OrderInfo): string {
  const { game_id } = storedRecord('game_config');
  return `${member.endpoints.pay_api}/v1/PayNew/handleIosCutPay/${encodeURIComponent(text(game_id))}/${encodeURIComponent(order_sn)}`;
}
