import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import { tellRed } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import type { PaidGoods } from '#state/slots/paid-goods';
import { sysData } from '#state/sys-data';
import type { ShopRow } from '#ui/common/shop/shop-row';

/** What is offered today, in the order of the table. */
export function goodsOfToday(): ShopRow[] {
  const { sysDailyRecharge, sysShop } = sysData;
  return (sysDailyRecharge.today?.cargo ?? []).flatMap(id => sysShop.findByIdShopRef(id) ?? []);
}

export const isFree = ({ amount }: ShopRow): boolean => amount === 0;

/** The shop counts what is sold there; what is free counts for the deal alone. */
export function isTaken(row: ShopRow): boolean {
  if (!isFree(row)) return playerData.shop.getBuyLimit(row.id) > 0;
  const place = sysData.sysDailyRecharge.today?.cargo.indexOf(row.id) ?? -1;
  return (playerData.dailyDealInfo?.[place] ?? 0) > 0;
}

/** Something waits that costs nothing. */
export function getDailyDealRed(): boolean {
  return !!playerData.dailyDealInfo?.length && goodsOfToday().some(row => isFree(row) && !isTaken(row));
}

function tell(): void {
  tellRed(RedPointType.dailyDeal);
  overallEventTarget.emit('HomeEnterUpdate');
}

/** Marks goods of today that the player has now. */
export function noteDeal(shopId: number): void {
  const place = sysData.sysDailyRecharge.today?.cargo.indexOf(shopId) ?? -1;
  if (place < 0 || !playerData.dailyDealInfo) return;
  playerData.dailyDealInfo[place] = 1;
  tell();
}

/** All that cost money came together. */
export function takeBundle({ typeId }: PaidGoods): void {
  const deal = sysData.sysDailyRecharge.dailyRechargeConf.find(({ id }) => id === typeId);
  for (const id of deal?.cargo ?? []) {
    if (sysData.sysShop.findByIdShopRef(id)?.amount === 0) continue;
    playerData.shop.onShopBuyAll(id, 1);
    noteDeal(id);
  }
  // They may have been ordered yesterday, and then use up nothing of today.
  void playerData.shop.getShopInfo();
  void fetchDeals();
}

/** For a new day, or after lost answers. */
export async function fetchDeals(): Promise<void> {
  const { sysFuncOpen } = sysData;
  if (![Functions.DAILY_DEAL, Functions.SECOND_DAILY_DEAL].some(id => sysFuncOpen.IsOpenFunction(id))) return;
  const reply = await gameApi.ask(GameRoute.connector_giftPackHandler_requestDailyDealInfo, {});
  if (!reply) return;
  playerData.dailyDealInfo = reply.info ?? null;
  tell();
}
