/*
 * Handles the notice that the use of a system has paid something. Score items go into the record
 * of the running event through noteScore, which nothing here waits for. The other rewards go into
 * the bag and are then shown: boxes of the mine in a view of their own, the rest in the common
 * reward window, unless the host of the system keeps them.
 */
import { renewSoon } from '#features/activities/records';
import { hostOf } from '#features/activities/system-events';
import type { PushOf } from '#messages/pushes';
import type { ItemChange } from '#messages/records/item-change';
import { gameApi } from '#startup/game-api';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE, SystemActiveType } from '#state/public-def/activities';
import { ItemType } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { showCommonReward } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import type { ViewObject } from '#ui/views/view-object';

export interface DailyScores {
  /** By the activity's day, from 0. */
  dayScore?: number[];
}

type EventNotice = PushOf<'onSystemActiveEvent'>;

/** Seconds in which the harvest itself is shown. */
const HARVEST = 2;

interface MineBoxView extends ViewObject {
  initView(rewards: readonly ItemChange[], count: number): void;
}

/** What an event gives for the use of a feature: scores for the event itself, and rewards. */
export async function showEventRewards(notice: EventNotice): Promise<void> {
  const { type = 0, count = 0, rewards = [] } = notice;
  const isScore = ({ itemId = 0 }: ItemChange) =>
    sysData.sysItem.getItemCfg(itemId)?.type === ItemType.ItemTypeSystemActive;
  const shown = rewards.filter(reward => !isScore(reward));
  let activityId = 0;
  for (const score of rewards.filter(isScore)) {
    // A score that no running event counts leaves the activity found before it in place. The last
    // one found also names the reward window.
    activityId = activityOf(score) || activityId;
    if (activityId) void noteScore(activityId, score.newAmount ?? 0);
  }
  // Scores alone open no window.
  if (shown.length === 0) return;
  // Before anything is shown: later, the amounts would be out of date.
  playerData.bag.resultData(shown);
  if (count > 0 && type === SystemActiveType.homeResBox) {
    viewManage.shortLoad(DRD.viewObject.mineBoxView, (view: MineBoxView) => {
      view.show();
      view.initView(shown, count);
    });
    return;
  }
  // A truthy answer means that the host takes over these rewards, so nothing is shown here.
  if (hostOf(type).keeps?.({ rewards: shown, ActId: activityId, evType: type })) return;
  const show = () => showRewards(shown, activityId, type);
  // Only the window is delayed; the bag already has the new amounts.
  if (type === SystemActiveType.homeReap) viewManage.scheduleOnce(show, HARVEST);
  else show();
}

function showRewards(rewards: readonly ItemChange[], activityId: number, type: number): void {
  const { sysActivity } = sysData;
  const title = sysActivity.activityConfigs.get(activityId)?.name ?? '';
  const desc = sysActivity.activeActivityEventCfg.find(({ evType }) => evType === type)?.rewardDesc ?? '';
  showCommonReward(rewards, title, desc);
}

/** The running event that counts the score; 0 for none. */
function activityOf({ itemId }: ItemChange): number {
  const { sysActivity } = sysData;
  // The score item leads to its group, and the group to an activity: item 49001 belongs to group
  // 1, so the activity sought is one whose clientData begins with 1.
  const group = sysActivity.activeActivityCfg.find(({ score }) => score === itemId)?.group;
  if (group === undefined) return 0;
  const running = [...playerData.activityData.activityMap.values()];
  const counts = ({ actId, actType }: (typeof running)[number]) =>
    actType === ACTIVITY_MODE_TYPE.SYSTEM_ACTIVE &&
    sysActivity.activityConfigs.get(actId)?.clientData?.[0] === group;
  return running.find(counts)?.actId ?? 0;
}

async function noteScore(activityId: number, score: number): Promise<void> {
  const { activityActiveData } = playerData;
  let scores: DailyScores | null | undefined = activityActiveData.getActiveData(activityId);
  // The first score may come before the record has been loaded. If the request brings none either,
  // null is stored and the score is dropped.
  if (!scores) {
    scores = (await gameApi.activityApi?.requestActivityData(activityId)) ?? null;
    activityActiveData.setActiveData(activityId, scores);
    if (!scores) return;
  }
  scores.dayScore ??= [];
  // The new amount replaces the day's entry and is not added to it. Days count from 1 and the
  // array from 0, so day 2 goes to index 1.
  scores.dayScore[activityActiveData.getActiveDay(activityId) - 1] = score;
  activityActiveData.updateActiveRedPoint(activityId);
  // The server alone knows the sum and the place in the ranking.
  renewSoon(activityId);
}
