import { CCError } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { playerData } from '#state/player-data';

/** Buys an item at its price of the day, which the caller has shown, and stores what comes of it. */
export async function quickBuy(itemId: number, times: number): Promise<void> {
  const result = await gameApi.shopApi.quickBuy(itemId, times);
  if (result.code !== MsgCode.OK) {
    CCError('quickBuy:', result);
    return;
  }
  void playerData.bag.resultData(result.data.consumeItems);
  void playerData.bag.resultData(result.data.rewards);
  playerData.shop?.setitemLimit(itemId, times);
}
