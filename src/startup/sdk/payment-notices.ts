import { host } from '#host/current';
import { failure, postSigned, type Reply } from './backend';
import { member } from './member';
import { withVerify } from './public-record';
import { type Callback, type Order, type OrderInfo, whole } from './records';
import { lasting, memberId, store, storedRecord, storedText } from './store';
import { queueTask } from './task-queue';
import { tell } from './tell';

/**
 * A payment that the back end may not know of yet. It stays stored until the back end has confirmed it, so that neither
 * a lost answer nor the end of the program loses what the player has paid. The back end credits an order once, however
 * often it hears of it.
 *
 * The host keeps the player's money in one balance, and the back end takes from it the price of whichever order it is
 * asked about. So the SDK must not ask about an unpaid order while there may be money for another.
 */
interface OpenPayment extends OrderInfo {
  total_charge: unknown;
  /** The member who pays: others may play on the same device. */
  payer: string;
  /** Milliseconds. */
  openedAt: number;
  /** The host has reported success; otherwise only the player's balance can tell. */
  paid: boolean;
}

const STORE_KEY = lasting('open_payment_list');
/** Doubles with each failure, up to some ten minutes. */
const RETRY_DELAY = 10_000;
const MOST_DOUBLINGS = 6;
/** A window without an answer may still be open for so long. */
const WINDOW_TIME = 600_000;
/** An order that the balance has not covered in three days is abandoned. */
const DOUBT_TIME = 3 * 86_400_000;

/** Before the host opens its window: the program may end before it answers. */
export async function expectPayment(info: OrderInfo, order: Order): Promise<void> {
  keep(openPayment(info, order, false));
  member.payWindows.set(info.order_sn, Date.now());
  // A question about another order must not find the money for this one.
  await member.balanceQuery;
}

/** The host reports no payment; the back end looks for itself. */
export function paymentFailed({ order_sn }: OrderInfo): void {
  member.payWindows.delete(order_sn);
  settleOpenPayments();
}

/** Tells the back end that the host has taken the money. */
export async function payCallback(info: OrderInfo, order: Order, callback: Callback): Promise<void> {
  const payment = openPayment(info, order, true);
  keep(payment);
  member.payWindows.delete(info.order_sn);
  const reply = await settle(payment);
  if (reply.ret !== 1) return tell(callback, failure(reply));
  tell(callback, { ret: 1, data: reply.content, msg: reply.msg });
  settleOpenPayments();
}

/** What has been left open, also by earlier runs: after a login and at each return to the game. */
export function settleOpenPayments(): void {
  queueTask(async () => {
    for (const payment of openPayments()) if (payment.paid) await settle(payment);
    for (const payment of doubtfulPayments()) {
      if (mayHoldMoneyForOthers() || !(await askBalance(payment))) return;
    }
  });
}

/** The dearest first: the balance may cover a cheaper one that was not paid. Of the same price, the latest first. */
function doubtfulPayments(): OpenPayment[] {
  return openPayments()
    .filter(({ paid }) => !paid)
    .reverse()
    .sort((a, b) => whole(b.total_charge) - whole(a.total_charge));
}

function mayHoldMoneyForOthers(): boolean {
  const windows = [...member.payWindows.values()];
  return (
    openPayments().some(({ paid }) => paid) || windows.some(openedAt => Date.now() - openedAt < WINDOW_TIME)
  );
}

/** Whether the back end has answered. */
async function askBalance(payment: OpenPayment): Promise<boolean> {
  const query = getBalance(payment);
  member.balanceQuery = query;
  const reply = await query;
  if (reply.error) settleLater();
  else if (reply.ret === 1 || Date.now() - payment.openedAt > DOUBT_TIME) drop(payment);
  return !reply.error;
}

/** What has been paid is never given up, however often the back end refuses. */
async function settle(payment: OpenPayment): Promise<Reply> {
  const reply = await sendNotice(payment);
  if (reply.ret === 1) {
    member.failedNotices = 0;
    drop(payment);
  } else {
    settleLater();
  }
  return reply;
}

let retry: ReturnType<typeof setTimeout> | undefined;

function settleLater(): void {
  clearTimeout(retry);
  retry = setTimeout(settleOpenPayments, RETRY_DELAY * 2 ** Math.min(member.failedNotices++, MOST_DOUBLINGS));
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

function openPayment({ order_sn, extra }: OrderInfo, { total_charge }: Order, paid: boolean): OpenPayment {
  return { order_sn, extra, total_charge, payer: memberId(), openedAt: Date.now(), paid };
}

/** Of the member who has logged in. */
function openPayments(): OpenPayment[] {
  const payments = Object.values(storedRecord(STORE_KEY)) as OpenPayment[];
  return payments.filter(({ payer }) => payer === memberId());
}

function keep(payment: OpenPayment): void {
  store(STORE_KEY, { ...storedRecord(STORE_KEY), [payment.order_sn]: payment });
}

function drop({ order_sn }: OrderInfo): void {
  const { [order_sn]: _, ...others } = storedRecord(STORE_KEY);
  store(STORE_KEY, others);
}
