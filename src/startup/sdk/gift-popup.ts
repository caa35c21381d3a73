/*
 * Sells a gift pack through the host's plug-in and reports the sale. popupActivity obtains a
 * popup, showPopupActivity checks the permission and opens it, and sold stores and sends the
 * notice; a step that cannot go on tells the game's fail handler and ends there. Pending notices
 * of earlier gifts are retried after a sale and also after a failed one.
 */
import { ask } from '#host/answer';
import { host } from '#host/current';
import { attributed, reportAttribution } from './attribution';
import { getIsmidasPay } from './game-type';
import { type GiftPurchase, notifyGiftPurchase, priceInFen, retryGiftNotices } from './gift-notices';
import { type GiftPlugin, type GiftPopup, member } from './member';
import { fields, type Handlers, parsed, type Text } from './records';
import { tell } from './tell';

export interface PopupRequest extends GiftPurchase, Handlers {
  /** 1 only checks the permission. */
  check_type?: number;
  offer_id?: Text;
  rate?: Text;
  level_list?: unknown[];
  zone_id?: Text;
}

/** Has the host sell a gift pack in a popup of its own. */
export async function popupActivity(request: PopupRequest): Promise<void> {
  const fail = (content: unknown, msg: string) => tell(request.fail, { ret: 0, content, msg });
  // Passing 2 lets a PC through, as only 3 is refused there; Android passes too, and other systems
  // stop here.
  if (!getIsmidasPay({ pc_switch_type: 2 })) return fail('', '当前终端暂不支持该功能');
  let popup: GiftPopup | undefined;
  // startPlugin throws on a host without plug-ins, and loading or creating the popup may throw as
  // well; all of these end in the same message.
  try {
    popup = startPlugin()?.createPopupActivity();
  } catch (error) {
    return fail(error, '基础库版本过低');
  }
  if (!popup) return fail({}, '插件初始化失败');
  return showPopupActivity(popup, request);
}

function startPlugin(): GiftPlugin | undefined {
  if (member.giftPlugin) return member.giftPlugin;
  if (!host.plugins) throw new Error('no plug-ins on this host');
  const { default: start } = host.plugins.load('MiniGameCommon') as { default(): GiftPlugin | undefined };
  const plugin = start();
  // Only a plug-in with canIUse is kept and returned. Anything else leaves the field empty, so the
  // caller reports a failed start and the next request loads it again.
  if (typeof plugin?.canIUse === 'function') member.giftPlugin = plugin;
  return member.giftPlugin;
}

async function showPopupActivity(popup: GiftPopup, request: PopupRequest): Promise<void> {
  const permission = await ask<{ permitted?: boolean }>(outcome => popup.checkPermission(outcome));
  if (!permission.ok || !permission.value.permitted) {
    return tell(request.fail, { ret: 10007, content: {}, msg: '没有权限' });
  }
  if (request.check_type === 1) return tell(request.success, { ret: 1, content: {}, msg: '有权限' });

  const sale = await ask<{ paymentInfo?: string }>(outcome =>
    popup.show({
      offerId: request.offer_id,
      exchangeRate: request.rate,
      levelList: request.level_list ?? [],
      zoneId: request.zone_id ?? '',
      ...outcome,
    }),
  );
  if (sale.ok) return sold(request, sale.value.paymentInfo);
  retryGiftNotices();
  const { errCode = 0, errMsg = '' } = sale.error;
  tell(request.fail, { ret: errCode, content: fields(sale.error).paymentInfo, msg: errMsg });
}

async function sold(request: PopupRequest, paymentInfo: unknown): Promise<void> {
  const { success, fail, check_type, offer_id, rate, level_list, zone_id, ...gift } = request;
  // These three come from the payment information alone and replace those of the request.
  const { product_id, money, product_name } = fields(parsed(paymentInfo)) as Partial<GiftPurchase>;
  const bought: GiftPurchase = { ...gift, product_id, money, product_name };
  // Only those before this one.
  retryGiftNotices();
  // notifyGiftPurchase stores the gift before its first await, so calling it ahead of
  // retryGiftNotices would schedule this gift too. Awaiting the notice only later lets the sale be
  // reported without waiting for the back end.
  const notice = notifyGiftPurchase(bought);
  reportSale(bought);

  const reply = await notice;
  if (reply.error) {
    return tell(fail, { ret: -1, content: reply.error, msg: '微信米大师礼包购买支付回调失败' });
  }
  tell(reply.ret === 1 ? success : fail, { ret: reply.ret, content: reply.content, msg: reply.msg });
}

function reportSale(gift: GiftPurchase): void {
  const tracker = member.conversionTracker;
  if (!tracker.reportPurchase) return;
  const pay_money = priceInFen(gift);
  const { product_id, product_name, role_id, role_name, server_id } = gift;
  tell(() => tracker.reportPurchase?.(pay_money));
  reportAttribution('popup_activity_success', {
    ...attributed(),
    product_id,
    product_name,
    role_id,
    role_name,
    server_id,
    pay_money,
  });
}
