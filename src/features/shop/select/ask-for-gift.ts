/*
 * Sends one request about an activity's gift and books what comes back. Items spent and items won
 * go into the bag, and winnings are shown to the player as well. Callers tell failure by null; a
 * reply without any items still counts as success.
 */
import type { ItemChange } from '#messages/records/item-change';
import { gameApi } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { showCommonReward } from '#state/utils';
import type { SelectGiftRewardRow, SelectGiftRow } from '../rows';

declare module '#features/activities/sys-activity-generic' {
  interface SysActivityGeneric {
    findSelectGiftRefById(shopId: number, group: number): SelectGiftRow | undefined;
    findSelectGiftRewardRefById(pool: number): SelectGiftRewardRow | undefined;
  }
}

interface Result {
  data?: object;
  consumeItems?: ItemChange[];
  reward?: ItemChange[];
}

/** Chooses or takes a gift that an activity sells. `selectRewards` is the JSON text of the choices. */
export async function askForGift(
  actId: number,
  opt: number,
  shopId = 0,
  selectRewards = '',
): Promise<object | null> {
  // JSON.stringify leaves out keys that are undefined, so a shopId of 0 and an empty text are not
  // sent at all: opt 1 alone becomes {"opt":1}.
  const content = { opt, shopId: shopId || undefined, selectRewards: selectRewards || undefined };
  const reply = await gameApi.activityApi.requestActivityOption(actId, JSON.stringify(content));
  if (!reply) return null;
  const { consumeItems = [], reward = [] } = reply as Result;
  if (consumeItems.length > 0) void playerData.bag.resultData(consumeItems);
  if (reward.length > 0) {
    void playerData.bag.resultData(reward);
    showCommonReward(reward);
  }
  return reply;
}
