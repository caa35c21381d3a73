import type { ItemChange } from '#messages/records/item-change';
import { gameApi } from '#startup/game-api';
import { playerData } from '#state/player-data';

/** What a draw has brought. */
export interface Drawn {
  reward: ItemChange[];
  /** Beside the usual prizes. */
  maxReward: ItemChange[];
  /** The prizes that came, by their rows. */
  randIds: number[];
}

/** What a reply brings. Amounts are absolute: what the server has counted last has to be stored last. */
type Part = 'consumeItems' | 'reward' | 'cost' | 'maxReward';
const usual: readonly Part[] = ['reward', 'consumeItems', 'cost', 'maxReward'];

/**
 * Draws in an activity. The items and the new record are stored when this answers, and only have to be shown: however
 * long that takes, and also if the player has left the page by then. Nothing when the server refuses.
 */
export async function drawIn(
  actId: number,
  request: object,
  order: readonly Part[] = usual,
): Promise<Drawn | undefined> {
  const { activityApi } = gameApi;
  const reply: (Partial<Record<Part, ItemChange[]>> & Partial<Drawn>) | undefined =
    await activityApi.requestOptionOnce(actId, JSON.stringify(request));
  if (!reply) return undefined;
  void playerData.bag.resultData(order.flatMap(part => reply[part] ?? []));
  const { reward = [], maxReward = [], randIds = [] } = reply;
  return { reward, maxReward, randIds };
}
