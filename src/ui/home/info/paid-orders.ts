/*
 * Turns the ids in `playerData.payIds` into goods, with one request for each id. A good reply is
 * booked first, as rewards, a shop purchase or a change to the role's gift data, and announced
 * afterwards, so listeners find the new state. A failed reply is logged and does not hold up the
 * other orders.
 */
import type { ReplyOf } from '#messages/routes';
import { CCError, CCLog } from '#startup/cc-log';
import { MsgCode } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { rechargeType } from '#state/public-def/recharge';
import { RedPointType } from '#state/public-def/red-points';
import { getSecond } from '#state/utils';
import { holders, roleData, wrappers } from '../neighbours';

type PaidGoods = ReplyOf<'connector.shopHandler.rechargeGet'>;

const FIRST_CHARGE = 600_001;

/** Fetches what the player has paid for. An order that fails now is reported by the server again. */
export function collectPaidOrders(): void {
  const { shopApi } = wrappers();
  // Returns before `payIds` is touched, so the ids are kept for a later call.
  if (!shopApi) return;
  const ids = playerData.payIds ?? [];
  playerData.payIds = null;
  for (const id of ids) {
    shopApi.rechargeGet(Math.trunc(Number(id)), reply => {
      if (reply.code !== MsgCode.OK) {
        CCError('shopApi.rechargeGet', reply.msg);
        return;
      }
      CCLog('shopApi.rechargeGet', reply.data);
      takeGoods(reply.data);
      overallEventTarget.emit('RechargeSuccessReissue', reply);
    });
  }
}

function takeGoods({ type, typeId = 0, rechargeId, rewards }: PaidGoods): void {
  holders().bag?.showCommonReward(rewards);
  if (type === rechargeType.shopGold || type === rechargeType.shopGift) {
    holders().shop?.onShopBuyAll(typeId, 1);
    overallEventTarget.emit('RechargeSuccess');
  } else if (type === rechargeType.xianshi && rechargeId === FIRST_CHARGE) startFirstCharge();
  else if (type === rechargeType.xianshi) delete roleData().shouchongex;
}

/** The reward of the first day comes with the purchase. */
function startFirstCharge(): void {
  const role = roleData();
  const [giftId, , , ...claimed] = role.shouchong ?? [];
  if (giftId === undefined) return;
  // Keeps the gift and whatever follows the third place, sets the start to now and appends a 1:
  // `[1, 2, 0]` becomes `[1, now, 1, 1]`.
  role.shouchong = [giftId, getSecond(), 1, ...claimed, 1];
  overallEventTarget.emit('UpdateRedPoint', { type: RedPointType.shouchong });
}
