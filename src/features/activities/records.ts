import type { ItemChange } from '#messages/records/item-change';
import { gameApi } from '#startup/game-api';
import { type Activity, activityKind, renewActivity, renewFlag } from '#state/activities';
import { tellRed } from '#state/dots';
import { once } from '#state/one-at-a-time';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import { onRestart } from '#state/restart';
import { sysData } from '#state/sys-data';
import { showCommonReward } from '#state/utils';
import { scheduleOnce } from '#state/utils/call-timing';

/**
 * Keeps what the server has told of the player in an activity, whichever answer or push has brought it. `flag` is 1 if it
 * has said with it that something waits there, and 0 if not.
 */
export function keepRecord(actId: number, told: object, flag?: number): void {
  const activity = playerData.activityData.activityMap.get(actId);
  const kind = activityKind(sysData.sysActivity.activityConfigs.get(actId)?.modelId ?? 0);
  const record = { ...kind?.blank?.(), ...told };
  const isFirst = !(actId in playerData.actAlchemyData);
  playerData.actAlchemyData[actId] = record;
  if (activity && flag !== undefined) activity.redPoint = flag;
  if (activity) kind?.recordCame?.(activity, record);
  // The first record only tells what the server's flag has told already.
  if (activity && !isFirst && flag === undefined) renewFlag(activity);
  overallEventTarget.emit('ActivityRecordChange', actId);
  tellRed(RedPointType.activity);
}

/** Asks for the player's record of an activity, as most kinds do in `begin`. */
export const fetchRecord = ({ actId }: Activity): Promise<unknown> =>
  gameApi.activityApi.requestActivityData(actId);

/** Seconds. */
const PAUSE = 5;
const changed = new Set<number>();
onRestart(() => changed.clear());

/** Asks anew some seconds later, once for all that changes until then, such as points for each box that is opened. */
export function renewSoon(actId: number): void {
  if (changed.size === 0) {
    scheduleOnce(() => {
      for (const each of changed) renewActivity(each);
      changed.clear();
    }, PAUSE);
  }
  changed.add(actId);
}

/** Runs until the player's new record has come, and only once at a time for the same thing. */
const withRecord = <Reply>(
  actId: number,
  what: string,
  ask: () => Promise<Reply | undefined>,
): Promise<Reply | undefined> =>
  once(`activity ${actId} ${what}`, async () => {
    const reply = await ask();
    if (reply) await gameApi.activityApi.newRecords.get(actId);
    return reply;
  });

/** Takes a reward, keeps and shows it. Nothing when it was refused, or is being taken already. */
export const takeReward = (
  actId: number,
  operType?: number,
  operValue?: number,
  show: (rewards: readonly ItemChange[]) => void = showCommonReward,
): Promise<ItemChange[] | undefined> =>
  withRecord(actId, `${operType} ${operValue}`, async () => {
    const reply = await gameApi.activityApi.requestActivityGetReward(actId, operType, operValue);
    if (!reply) return undefined;
    const rewards = reply.rewards ?? [];
    void playerData.bag.resultData(rewards);
    show(rewards);
    return rewards;
  });

/** Servers may leave gaps in a list. */
const itemsIn = (list: unknown): ItemChange[] =>
  ((list ?? []) as (ItemChange | null)[]).filter(item => item !== null);

/**
 * An operation that brings something: keeps and shows what was won, and takes what it has cost. Nothing when it was
 * refused, or is under way.
 */
export function winByOption(
  actId: number,
  request: Readonly<Record<string, unknown>>,
  show: (rewards: readonly ItemChange[]) => void = showCommonReward,
): Promise<Record<string, unknown> | undefined> {
  const content = JSON.stringify(request);
  return withRecord(actId, content, async () => {
    const reply = await gameApi.activityApi.requestActivityOption(actId, content);
    if (!reply) return undefined;
    const reward = itemsIn(reply.reward);
    void playerData.bag.resultData([...reward, ...itemsIn(reply.consumeItems)]);
    if (reward.length > 0) show(reward);
    return reply;
  });
}
