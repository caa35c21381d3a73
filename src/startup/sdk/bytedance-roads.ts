/*
 * Takes a placed order through one of ByteDance's ways to pay and tells the game's callback how it
 * went. Where the host itself reports a payment, `payCallback` carries on; the other ways end with
 * the order placed or a page opened, so their `ret: 1` doesn't mean that money has been paid. The
 * order's `pay_type` decides how the goods are described, and the back end's `strategy` which way
 * is taken. Optional host services that are missing give an undefined answer, which is handled
 * like a failure.
 */
import { host } from '#host/current';
import type { GamePayment } from '#host/services';
import { sendRequest } from './backend';
import { copyLink, linkDialog } from './links';
import { payCallback } from './payment-notices';
import { showQRCode } from './pictures';
import { paymentLink, weChatPayUrl } from './placed-order';
import { type Callback, fields, type Order, type OrderInfo, type RoadAnswer, text, whole } from './records';
import { storedText } from './store';
import { tell } from './tell';

/**
 * Milliseconds between the opening of the payment page and the closing of the web view.
 */
const WEB_VIEW_TIME = 3000;

/** ByteDance's game payment, for game units or for goods. */
export async function ttPayment(
  quantity: number,
  info: OrderInfo,
  order: Order,
  callback: Callback,
): Promise<void> {
  // Only a purchase with `pay_type` 1 is stopped here, as the host must understand `goodType` for
  // it.
  if (order.pay_type === 1 && !host.device.supports('requestGamePayment.object.goodType')) {
    host.dialogs?.toast('不支持该功能，请升级版本');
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

/**
 * Goods are described by id for `pay_type` 2 and by name and price for 1, and the quantity is left
 * out for both. Any other order buys `quantity` game units.
 */
function goods(quantity: number, order: Order): Partial<GamePayment> {
  if (order.pay_type === 2) return goodsById(order);
  if (order.pay_type !== 1) return { buyQuantity: quantity };
  return { goodType: 2, orderAmount: whole(order.total_charge), goodName: text(order.product_name) };
}

/** ByteDance's ways to pay where its game payment is not allowed. */
export async function changeTtMiniPayByClip(
  quantity: number,
  info: OrderInfo,
  order: Order,
  answer: RoadAnswer,
  callback: Callback,
): Promise<void> {
  const placed = (show_type: number, url: string) => {
    // Nobody knows yet whether the player will pay there.
    tell(order.paysElsewhere);
    // The game hears this before a code or dialog appears. With `show_type` 1 it gets the link to
    // show itself; with 0 the link is empty, because it is shown here.
    tell(callback, { ret: 1, data: { show_type, url }, msg: '下单成功' });
  };
  const link = paymentLink(info);
  switch (answer.strategy) {
    case 2:
      return placed(1, link);
    case 3:
      placed(0, '');
      return showQRCode({ text: link, bg_img: answer.pc_bg });
    case 4:
      return payThroughService(quantity, info, order, answer, callback);
    default: {
      placed(0, '');
      const confirmed = await host.dialogs?.ask({ ...linkDialog(answer), showCancel: false });
      // The link is copied only after the player has confirmed; closing the dialog leaves the
      // clipboard alone.
      if (confirmed) await copyLink(link, true);
    }
  }
}

async function payThroughService(
  quantity: number,
  info: OrderInfo,
  order: Order,
  answer: RoadAnswer,
  callback: Callback,
): Promise<void> {
  // The back end's currency counts only for `pay_type` 1, and an empty one falls back to `CNY`.
  // Goods by id are sent without a currency.
  const currencyType = (order.pay_type === 1 && answer.currency_type) || 'CNY';
  const paid = await host.payment?.payThroughService?.({
    zoneId: '1',
    customId: info.order_sn,
    extraInfo: extraInfo(info, order),
    ...(order.pay_type === 2 ? goodsById(order) : { currencyType, buyQuantity: quantity }),
  });
  if (paid?.ok) return payCallback(info, order, callback);
  // Hosts may number an error in either field. If neither is there, or the service is missing,
  // `ret` is 0 and the general message is used.
  const { errNo, errCode, errMsg } = paid?.error ?? {};
  tell(callback, { ret: errNo ?? errCode ?? 0, content: paid?.error, msg: errMsg || '字节支付失败' });
}

/** What the host hands to the back end with the payment. */
function extraInfo({ extra }: OrderInfo, { pay_type }: Order): string {
  // A false condition spreads to nothing: `pay_type` 2 adds both `flag` and `gift`, 1 adds only
  // `flag`, and other types neither.
  return JSON.stringify({
    open_id: storedText('openid'),
    extra,
    ...((pay_type === 1 || pay_type === 2) && { flag: 1043 }),
    ...(pay_type === 2 && { gift: 1 }),
  });
}

function goodsById({ product_id, product_name, total_charge }: Order) {
  return {
    goodType: 3,
    goodsId: text(product_id),
    goodName: text(product_name),
    orderAmount: whole(total_charge),
  };
}

/** Pays on the page that the pay list names, inside the host's web view. */
export async function changeTtMiniPay(payList: unknown, callback: Callback): Promise<void> {
  const post_url = weChatPayUrl(payList);
  const fail = (error: unknown) => tell(callback, { ret: 0, data: error, post_url });
  // The address to open isn't in the pay list itself: this page names it, along with the referer
  // that the web view needs.
  const page = await sendRequest({ method: 'GET', url: post_url });
  if (!page.ok) return fail(page.error);
  const { source_url, referer } = fields(page.value.content);
  const opened = await openWebView(text(source_url), text(referer));
  if (!opened?.ok) return fail(opened?.error);
  // The timer isn't waited for, so the game hears of the opened page at once and not after the
  // view has closed.
  setTimeout(() => host.programs?.closeWebView?.(), WEB_VIEW_TIME);
  tell(callback, { ret: 1, data: opened.value });
}

/** For a payment link that was left to the caller to show. */
export async function showPaymentLink(url: string): Promise<void> {
  const opened = await openWebView(url, '');
  // Without a web view, or if it fails to open, the player gets the link on the clipboard instead.
  if (!opened?.ok) await copyLink(url, true);
}

async function openWebView(url: string, referer: string) {
  return host.programs?.openWebView?.({ url, referer });
}
