/*
 * Reports sold gift packs to the back end and repeats the report until it is accepted or the
 * retries run out. Pending gifts live in one stored list that members on the device share; a gift
 * is added before the request and removed on ret 1. A failed notice schedules retries through
 * retryGiftNotices, and retry calls notifyGiftPurchase again, a loop that RETRY_LIMIT ends.
 */
import { postSigned, type Reply } from './backend';
import { member } from './member';
import { withVerify } from './public-record';
import { type RoleRecord, type Text, whole } from './records';
import { lasting, memberId, store, stored, storedText } from './store';

export interface GiftPurchase extends RoleRecord {
  /** The member who has paid: others may play on the same device. */
  payer?: string;
  cp_trade_sn: Text;
  callback_url?: Text;
  product_id?: Text;
  product_name?: Text;
  /** In yuan. */
  money?: Text;
}

const STORE_KEY = lasting('rActivityData');
const RETRY_DELAY = 10_000;
const RETRY_LIMIT = 4;

/**
 * Tells the back end of a gift pack that the host has sold. The notice stays stored until it is accepted, however this
 * one ends: the player has paid.
 */
export async function notifyGiftPurchase(gift: GiftPurchase): Promise<Reply> {
  addPendingGift({ ...gift, payer: memberId() });
  const reply = await postSigned(
    `${member.endpoints.pay_api}/v1/clientNotify/clientGiftPayCallBack`,
    withVerify(
      {
        plat_user_id: storedText('plat_user_id'),
        game_user_id: memberId(),
        open_id: storedText('openid'),
        cp_trade_sn: gift.cp_trade_sn,
        total_charge: priceInFen(gift),
        product_id: gift.product_id,
        product_name: gift.product_name,
        callback_url: gift.callback_url,
      },
      {
        role: {
          server_zone_id: gift.server_zone_id || '-1',
          server_id: gift.server_id,
          server_name: gift.server_name,
          role_id: gift.role_id,
          role_name: gift.role_name,
          role_level: gift.role_level,
        },
      },
    ),
  );
  if (reply.ret === 1) removePendingGift(gift.cp_trade_sn);
  else retryGiftNotices();
  return reply;
}

export function retryGiftNotices(): void {
  for (const gift of ownGifts()) setTimeout(() => retry(gift), RETRY_DELAY);
}

function retry(gift: GiftPurchase): void {
  const { requestRNums } = member;
  const count = requestRNums[gift.cp_trade_sn] ?? 0;
  // Checked when the timer fires, because in those ten seconds the gift may have been accepted or
  // another member may have logged in. Timers for one order can overlap; the shared count caps
  // them at four repeats together.
  const isPending = ownGifts().some(({ cp_trade_sn }) => cp_trade_sn === gift.cp_trade_sn);
  if (count >= RETRY_LIMIT || !isPending) return;
  requestRNums[gift.cp_trade_sn] = count + 1;
  void notifyGiftPurchase(gift);
}

export function priceInFen({ money }: GiftPurchase): number {
  // A price of 6 yuan gives 600 fen.
  return 100 * whole(money);
}

function ownGifts(): GiftPurchase[] {
  return pendingGifts().filter(({ payer }) => payer === memberId());
}

function pendingGifts(): GiftPurchase[] {
  const list = stored(STORE_KEY);
  return Array.isArray(list) ? list : [];
}

function addPendingGift(gift: GiftPurchase): void {
  // Drops an earlier entry of the same order, so a retry replaces its gift instead of doubling it.
  const others = pendingGifts().filter(({ cp_trade_sn }) => cp_trade_sn !== gift.cp_trade_sn);
  store(STORE_KEY, [...others, gift]);
}

function removePendingGift(orderNumber: Text): void {
  store(
    STORE_KEY,
    pendingGifts().filter(({ cp_trade_sn }) => cp_trade_sn !== orderNumber),
  );
}
