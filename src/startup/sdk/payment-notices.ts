import { host } from '#host/current';
import { failure, postSigned, type Reply } from './backend';
import { member } from './member';
import { withVerify } from './public-record';
import type { Callback, Order, OrderInfo } from './records';
import { memberId, store, storedRecord, storedText } from './store';
import { tell } from './tell';

/**
 * A payment that the back end may not know of yet. It stays stored until the back end has confirmed it, so that neither
 * a lost answer nor the end of the program loses what the player has paid. The back end credits an order once, however
 * often it hears of it.
 */
interface OpenPayment extends OrderInfo {
  total_charge: unknown;
  /** The host has reported success; otherwise only the player's balance can tell. */
  paid: boolean;
  refusals: number;
}

const STORE_KEY = 'open_payment_list';
const REFUSAL_LIMIT = 10;
const RETRY_DELAY = 10_000;

/** Before the host is asked: the program may end before it answers. */
export function expectPayment(info: OrderInfo, { total_charge }: Order): void {
  keep({ ...info, total_charge, paid: false, refusals: 0 });
}

/** The host reports no payment; the back end looks for itself. */
export async function paymentFailed(info: OrderInfo): Promise<void> {
  const reply = await getBalance(info);
  if (!reply.error) drop(info);
}

/** Tells the back end that the host has taken the money. */
export async function payCallback(info: OrderInfo, order: Order, callback: Callback): Promise<void> {
  const payment = { ...info, total_charge: order.total_charge, paid: true, refusals: 0 };
  keep(payment);
  const reply = await settle(payment);
  if (reply.ret === 1) tell(callback, { ret: 1, data: reply.content, msg: reply.msg });
  else tell(callback, failure(reply));
}

/** After a login: what earlier runs have left open. */
export function settleOpenPayments(): void {
  for (const payment of Object.values(openPayments())) void settle(payment);
}

async function settle(payment: OpenPayment): Promise<Reply> {
  const reply = payment.paid ? await sendNotice(payment) : await getBalance(payment);
  // The host or another attempt may have brought news meanwhile.
  const open = openPayments()[payment.order_sn];
  if (!open) return reply;
  const refusals = open.refusals + (reply.error ? 0 : 1);
  if (reply.ret === 1 || refusals >= REFUSAL_LIMIT) {
    drop(open);
  } else {
    const next = { ...open, refusals };
    keep(next);
    settleLater(next);
  }
  return reply;
}

const retries = new Map<string, ReturnType<typeof setTimeout>>();

/**
 * One series of attempts for each order. Without a network it lasts until there is one; a back end that refuses has more
 * time after each refusal, some hours in all.
 */
function settleLater({ order_sn, refusals }: OpenPayment): void {
  clearTimeout(retries.get(order_sn));
  const retry = () => {
    const open = openPayments()[order_sn];
    if (open) void settle(open);
  };
  retries.set(order_sn, setTimeout(retry, RETRY_DELAY * 2 ** refusals));
}

async function sendNotice({ order_sn, extra, total_charge }: OpenPayment): Promise<Reply> {
  const reply = await postSigned(
    `${member.endpoints.pay_api}/v1/clientNotify/clientPayCallBack`,
    withVerify({
      order_sn,
      extra,
      total_charge,
      open_id: storedText('openid'),
      wx_key: storedText('wx_key'),
    }),
  );
  if (reply.ret !== 1 && host.kind !== 'bytedance') void getBalance({ order_sn, extra });
  return reply;
}

/** Has the back end look whether the player's balance covers the order. */
function getBalance({ order_sn, extra }: OrderInfo): Promise<Reply> {
  return postSigned(
    `${member.endpoints.pay_api}/v1/clientNotify/miniGameBalance`,
    withVerify({
      order_sn,
      extra,
      open_id: storedText('openid'),
      game_user_id: memberId(),
      wx_key: storedText('wx_key'),
    }),
  );
}

function openPayments(): Record<string, OpenPayment> {
  return storedRecord(STORE_KEY) as Record<string, OpenPayment>;
}

function keep(payment: OpenPayment): void {
  store(STORE_KEY, { ...openPayments(), [payment.order_sn]: payment });
}

function drop({ order_sn }: OrderInfo): void {
  const { [order_sn]: _, ...others } = openPayments();
  store(STORE_KEY, others);
}
