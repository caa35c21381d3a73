/*
 * Sends one request that uses up an item and goes on only when the reply is OK: what was consumed
 * is booked before the rewards, then the rewards are shown and an event is emitted. The reply is
 * returned either way, so callers must look at its code.
 */
import type { Node } from '#engine/node';
import { GameRoute } from '#messages/game-route';
import { gameApi, MsgCode } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { dropItems, showCommonReward } from '#state/utils';

/** Uses items up, stores what they bring and shows it from the place of `source`. `choiceItemId` is what shall come. */
export async function useItem(
  itemId: number,
  amount: number,
  source: Node,
  isSoul = false,
  choiceItemId?: number,
) {
  const route = GameRoute.connector_playerHandler_useItem;
  // Without a choice, or with 0, the spread adds no key at all.
  const body = { itemId, amount, ...(choiceItemId && { choiceItemId }) };
  const result = await gameApi.request(route, body, undefined, true);
  if (result.code !== MsgCode.OK) return result;
  const { consumes, rewards = [] } = result.data;
  void playerData.bag.resultData(consumes);
  void playerData.bag.resultData(rewards);
  if (isSoul) showCommonReward(rewards);
  else dropItems(rewards, source, true);
  overallEventTarget.emit('CommonChooseItemChange');
  return result;
}
