import { attributed, reportAttribution } from './attribution';
import { postSigned } from './backend';
import { member } from './member';
import { withVerify } from './public-record';
import { type Fields, fields, type Order, type OrderInfo } from './records';
import { lasting, memberId, store, storedRecord, storedText } from './store';
import { queueTask } from './task-queue';
import { tell } from './tell';

interface PendingOrder {
  order_sn: string;
  /** The member who pays: others may play on the same device. */
  payer: string;
  total_charge: unknown;
  os_type: 'android' | 'ios';
  show_times: number;
  login_times: number;
}

type Trigger = 'show' | 'login';
type OnChecked = (content: Fields, order: PendingOrder) => void;

const SHOW_LIMIT = 4;
const LOGIN_LIMIT = 2;
const RETRY_DELAY = 5000;
const STORE_KEY = lasting('order_status_list');

/** A payment has started whose outcome only the back end will know. */
export function recordPendingOrder(
  { order_sn }: OrderInfo,
  { total_charge }: Order,
  os_type: PendingOrder['os_type'],
): void {
  keep({ order_sn, payer: memberId(), total_charge, os_type, show_times: 0, login_times: 0 });
}

/** The same, for the roads that lead the player out of the game. */
export function recordOutsidePayment(info: OrderInfo, order: Order): void {
  recordPendingOrder(info, order, 'ios');
  reportPayment('ios_set_order_status', info, order);
}

/** How far a payment has come, for the advertising platform. */
export function reportPayment(callback_type: string, { order_sn }: OrderInfo, { total_charge }: Order): void {
  if (!member.conversionTracker.reportPurchase) return;
  reportAttribution(callback_type, { ...attributed(), pay_order_sn: order_sn, pay_money: total_charge });
}

/** Asks after each pending order, so that the advertising platform learns of every purchase once. */
export function checkOrderStatus(trigger: Trigger, onChecked?: OnChecked): void {
  if (!member.conversionTracker.reportPurchase || !member.trackerKnowsPlayer) return;
  queueTask(async () => {
    const list = storedRecord(STORE_KEY) as Record<string, PendingOrder>;
    const own = Object.values(list).filter(({ payer }) => payer === memberId());
    for (const order of own) await checkOrder(list, order, trigger, onChecked);
  });
}

/** One more check, a little later, for the orders that this one finds unpaid. */
export function checkOrderStatusAgain(again = (_order: PendingOrder) => true): void {
  checkOrderStatus('show', (content, order) => {
    if (content.status !== true && again(order)) checkLater();
  });
}

let laterCheck: ReturnType<typeof setTimeout> | undefined;

/** Once for all orders that want it: each check counts against every one of them. */
function checkLater(): void {
  clearTimeout(laterCheck);
  laterCheck = setTimeout(() => checkOrderStatus('show'), RETRY_DELAY);
}

const UNDECIDED = 'jrtt_pay_status_false';
const PURCHASE = 'gdt_pay_official';

async function checkOrder(
  list: Record<string, PendingOrder>,
  order: PendingOrder,
  trigger: Trigger,
  onChecked?: OnChecked,
): Promise<void> {
  order[`${trigger}_times`]++;
  const { order_sn } = order;
  const reply = await postSigned(
    `${member.endpoints.pay_api}/v1/sdkOrder/orderPayStatus`,
    withVerify({ order_sn, created_at: storedText('created_at') }),
  );
  if (reply.error) {
    keep(order);
    if (order.show_times < SHOW_LIMIT) checkLater();
    return tell(onChecked, { status: false }, order);
  }

  const { ret, msg } = reply;
  const content = fields(reply.content);
  const verdict = judge(order, ret, content);
  if (verdict === PURCHASE) tell(() => member.conversionTracker.reportPurchase?.(Number(content.money)));
  reportAttribution(verdict, {
    ...attributed(),
    pay_order_sn: order_sn,
    pay_money: verdict === PURCHASE ? content.money : order.total_charge,
    pay_status_res: JSON.stringify({ ret, content: reply.content, msg }),
    pay_local_list: JSON.stringify(order),
    local_list: JSON.stringify(list),
  });
  if (verdict === UNDECIDED) {
    keep(order);
  } else {
    delete list[order_sn];
    drop(order);
  }
  tell(onChecked, content, order);
}

/** What the advertising platform hears of the order. */
function judge(order: PendingOrder, ret: number, { status, callback }: Fields): string {
  const paid = ret === 1 && status === true;
  const givenUp = order.show_times >= SHOW_LIMIT || order.login_times >= LOGIN_LIMIT;
  if (!paid && !givenUp) return UNDECIDED;
  if (callback === true) return PURCHASE;
  return status === true ? 'jrtt_pay_server_not_allow' : 'jrtt_pay_status_false_delete';
}

// Both read the list anew: other orders may have come meanwhile.

function keep(order: PendingOrder): void {
  store(STORE_KEY, { ...storedRecord(STORE_KEY), [order.order_sn]: order });
}

function drop(order: PendingOrder): void {
  const { [order.order_sn]: _, ...others } = storedRecord(STORE_KEY);
  store(STORE_KEY, others);
}
