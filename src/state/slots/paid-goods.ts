import { guarded } from '#engine/errors';
import { GameRoute } from '#messages/game-route';
import type { ItemChange } from '#messages/records/item-change';
import type { ReplyOf } from '#messages/routes';
import { after } from '#startup/connection/timers';
import { gameApi, MsgCode } from '#startup/game-api';
import { overallEventTarget } from '../overall-event-target';
import { playerData } from '../player-data';
import { ports } from '../ports';
import type { rechargeType } from '../public-def/recharge';
import { showCommonReward, unionSameItem } from '../utils/rewards';
import { all, Slot } from './slot';

/** What the player has bought with money or vouchers. */
export interface PaidGoods {
  /** The bought thing within its kind, such as a gift or a fund. */
  typeId: number;
  rewards: readonly ItemChange[];
}

type Taker = (goods: PaidGoods) => void;

/** What features do with goods that have come, by their `rechargeType`. */
export type Takers = { readonly [Kind in rechargeType]?: Taker };

const ATTEMPTS = 4;
/** Milliseconds. */
const PAUSE = 3000;

export const takers = new Slot<Taker[], Takers>(all);

/** The one place where paid goods arrive: they are stored, their feature hears of them, and the player sees them. */
export function takeGoods(reply: ReplyOf<'connector.shopHandler.rechargeGet'>): void {
  const { type = 0, typeId = 0, consumeItems = [], rewards = [] } = reply;
  void playerData.bag.resultData([...rewards, ...consumeItems]);
  for (const take of takers.get(type) ?? []) guarded('paid goods', take, { typeId, rewards });
  // Goods that come together may hold the same things.
  ports.viewManage.errands.insist(() => showCommonReward(unionSameItem(rewards)));
}

/** Fetches the goods of all orders that the server calls paid. It names those that fail again at the next login. */
export function collectPaidOrders(): void {
  const ids = playerData.payIds ?? [];
  playerData.payIds = null;
  for (const id of ids) void collectOrder(id);
}

/** Whether the goods have come. A second call meanwhile waits for the same answer. */
export function collectOrder(id: number): Promise<boolean> {
  const { ordersUnderWay } = playerData;
  const known = ordersUnderWay.get(id);
  if (known) return known;
  const order = fetchGoods(id).finally(() => ordersUnderWay.delete(id));
  ordersUnderWay.set(id, order);
  return order;
}

async function fetchGoods(id: number): Promise<boolean> {
  const player = playerData;
  for (let attempt = 1; attempt <= ATTEMPTS && player === playerData; attempt++) {
    const data = await gameApi.ask(GameRoute.connector_shopHandler_rechargeGet, { id });
    if (data) {
      takeGoods(data);
      overallEventTarget.emit('RechargeSuccessReissue', { code: MsgCode.OK, data }, id);
      return true;
    }
    await new Promise<void>(resolve => after(PAUSE, resolve));
  }
  return false;
}
