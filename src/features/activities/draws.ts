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

/**
 * Draws in an activity. The items and the new record are stored when this answers, and only have to be shown: however
 * long that takes, and also if the player has left the page by then. Nothing when the server refuses.
 */
export async function drawIn(actId: number, request: object): Promise<Drawn | undefined> {
  const reply = await gameApi.activityApi.requestActivityOption(actId, JSON.stringify(request));
  if (!reply) return undefined;
  const {
    consumeItems = [],
    reward = [],
    maxReward = [],
    randIds = [],
  } = reply as Partial<Drawn> & {
    consumeItems?: ItemChange[];
  };
  void playerData.bag.resultData([...consumeItems, ...reward, ...maxReward]);
  return { reward, maxReward, randIds };
}
