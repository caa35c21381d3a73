import type { ItemChange } from '#messages/records/item-change';
import { gameApi } from '#startup/game-api';
import type { Activity } from '#state/activities';
import { playerData } from '#state/player-data';
import { onRestart } from '#state/restart';
import { showCommonReward } from '#state/utils';

/** Asks for the player's record of an activity, as most kinds do in `begin`. Its changes come by themselves. */
export const fetchRecord = ({ actId }: Activity): Promise<unknown> =>
  gameApi.activityApi.requestActivityData(actId);

const underWay = new Set<string>();
// What a login leaves without an answer can be asked for again.
onRestart(() => underWay.clear());

/** Takes a reward, keeps and shows it. Nothing when it was refused, or is being taken already. */
export async function takeReward(
  actId: number,
  operType: number,
  operValue: number,
  show: (rewards: readonly ItemChange[]) => void = showCommonReward,
): Promise<ItemChange[] | undefined> {
  const key = `${actId} ${operType} ${operValue}`;
  if (underWay.has(key)) return undefined;
  underWay.add(key);
  const reply = await gameApi.activityApi.requestActivityGetReward(actId, operType, operValue);
  underWay.delete(key);
  if (!reply) return undefined;
  const rewards = reply.rewards ?? [];
  void playerData.bag.resultData(rewards);
  show(rewards);
  return rewards;
}

/** An operation that brings something: keeps and shows what was won. Nothing when it was refused, or is under way. */
export async function winByOption(
  actId: number,
  request: Readonly<Record<string, unknown>>,
): Promise<Record<string, unknown> | undefined> {
  const content = JSON.stringify(request);
  const key = `${actId} ${content}`;
  if (underWay.has(key)) return undefined;
  underWay.add(key);
  const reply = await gameApi.activityApi.requestActivityOption(actId, content);
  underWay.delete(key);
  const rewards = (reply?.reward ?? []) as ItemChange[];
  if (rewards.length === 0) return reply;
  void playerData.bag.resultData(rewards);
  showCommonReward(rewards);
  return reply;
}
