/*
 * Fills the views of the red packet rain, the merge sprint and the boss celebration. Each activity
 * that has to be running is first entered into the player's activity maps by run. Pages then go
 * through showInContainer with a record, while views that open by themselves get their values
 * through init. Where a view expects the page that opened it, a small object with just a few
 * members stands in.
 */
import { stopTweens } from '#engine/motion/tween';
import type { ActivityMSCelebrationClgView } from '#features/boss-celebration/celebration-view';
import type { ActivityMSCelebrationClgRewardView } from '#features/boss-celebration/reward-view';
import type { BossState } from '#features/boss-celebration/rows';
import type { ActivityMergeServersSprintView } from '#features/merge-sprint/sprint-view';
import { ActivityRedPakcetRainGameItem } from '#features/red-packet-rain/game/game-item';
import type { ActivityRedPacketRainGameView } from '#features/red-packet-rain/game/game-view';
import type { ActivityRedPacketRainRewardView } from '#features/red-packet-rain/game/reward-view';
import type { ActivityRedPacketRainTipsView } from '#features/red-packet-rain/rain-tips-view';
import type { ActivityRedPacketRainView } from '#features/red-packet-rain/rain-view';
import type { RainRecord } from '#features/red-packet-rain/rows';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { getSecond, getTimeZero } from '#state/utils';
import type { Samples } from '../samples';
import { showInContainer } from './day-activities';

const DAY = 86_400;
const [BOSS, SPRINT, RAIN] = [3_700_001, 3_900_001, 4_000_001];

/** On its third day, whatever the player has done. */
function run(actId: number): void {
  const { activityData } = playerData;
  // With Z for what getTimeZero returns, the activity opens at Z - 172,800 and ends at Z +
  // 259,200.
  const openTime = getTimeZero(getSecond()) - 2 * DAY;
  const endTime = openTime + 5 * DAY;
  const actType = sysData.sysActivity.activityConfigs.get(actId)!.modelId;
  const times = { openTime, endTime, closeTime: endTime, cycleTime: 0, redPoint: 0 };
  // The same times go into all three maps, so that lookups by either way agree.
  activityData.activityMap.set(actId, { actId, actType, ...times });
  activityData.activityOpenTimeMap.set(actId, openTime);
  activityData.activityTimeMap.set(actId, endTime);
}

/**
 * From one to seven characters, to show short and long names side by side.
 */
const names = ['冒险者小星星', '云', '追风少年七号机', '青柠', '一只小狐狸', '北斗'];

/** The seventh round runs. */
function rain(): RainRecord {
  // Round 7 gets st = first + 7,200, which is 90 seconds ago. Its rt passed 30 seconds ago and its
  // et is 150 seconds ahead.
  const first = getSecond() - 6 * 1200 - 90;
  const rounds = Array.from({ length: 24 }, (_, i) => i + 1);
  const timesOf = (round: number) => {
    // Rounds start 1,200 seconds apart and last 240, so no two overlap.
    const st = first + (round - 1) * 1200;
    return { st, rt: st + 60, et: st + 240 };
  };
  // Keys of the lucky players count from 1, and role_type goes through 2, 11 and 20, each twice
  // for the six names.
  return {
    timeList: Object.fromEntries(rounds.map(round => [round, timesOf(round)])),
    ...{ roundNum: { 7: 12 }, total: 32, processReward: { 5: 1 } },
    luckyPlayers: Object.fromEntries(
      names.map((name, i) => [
        i + 1,
        { id: 600 + i, name, head: '1', role_type: 2 + 9 * (i % 3), serverId: 24 },
      ]),
    ),
  };
}

/**
 * Used in two forms: as JSON text in a message to the celebration page, and as an object through
 * takeBoss for the reward view.
 */
const boss: BossState = { bossLv: 12, curTotalHurt: 23_000, bossHp: 89_000 };

export default {
  'view/activityRedPacketRainView': (page: ActivityRedPacketRainView) => {
    run(RAIN);
    showInContainer(page.node, RAIN, rain());
  },
  'view/activityRedPacketRainTipsView': (view: ActivityRedPacketRainTipsView) =>
    view.init(false, getSecond() + 59, RAIN),
  'view/activityRedPacketRainRewardView': (view: ActivityRedPacketRainRewardView) =>
    view.init(3, { itemId: 1006, amount: 50 }, '幸运红包', true),
  'view/activityRedPacketRainGameView': (view: ActivityRedPacketRainGameView) => {
    run(RAIN);
    const [row] = sysData.sysActGeneric.getRedPacketRainRoundConfig(1);
    // Counted anew from the present at each call, whatever round is asked for, so rt stays 40
    // seconds ahead.
    const timesOf = () => ({ st: getSecond(), rt: getSecond() + 40, et: getSecond() + 200 });
    void view.init(row!, { timesOf, _actId: RAIN } as unknown as ActivityRedPacketRainView);
    // Init is not awaited, so the change from the ready node to the game node is made by hand
    // here.
    view.readyNode.active = false;
    view.gameNode.active = true;
    view.dropRedPacket();
    // The packets are looked up after the drop. Their tweens must stop first, or they would go on
    // moving them from the fixed places: (-180, 300), (0, 80), (180, -140) and so on.
    for (const [i, { node }] of view.node.getComponentsInChildren(ActivityRedPakcetRainGameItem).entries()) {
      stopTweens(node);
      node.setPosition(180 * (i - 1), 300 - 220 * i);
    }
  },
  'view/activityMergeServersSprint': (page: ActivityMergeServersSprintView) => {
    run(SPRINT);
    playerData.role.setTaskStatus({
      39301: 30,
      39302: 45,
      39303: 150,
      39101: -1,
      39102: -1,
      39103: -1,
      39104: -1,
    });
    const taskReward = { 39101: 1, 39102: 1, 39103: 1, 39104: 1 };
    // Day 3 agrees with the opening time that run sets, and taskReward names the four tasks with
    // state -1.
    showInContainer(page.node, SPRINT, { day: 3, taskReward, buyRecord: {}, taskAll: { 1: 1 } });
  },
  'view/activityMergeServersCelebrationClgView': (page: ActivityMSCelebrationClgView) => {
    run(BOSS);
    const record = { count: 1, day: 3, totalHurt: 12_345_678, lvRecord: { 1: 1 } };
    showInContainer(page.node, BOSS, record);
    // Comes after the page is placed, as an update for a page that is already there.
    page.updateBossLevel({ activityId: BOSS, msg: JSON.stringify(boss) });
  },
  'view/activityMergeServersCelebrationRewardView': (view: ActivityMSCelebrationClgRewardView) => {
    run(BOSS);
    playerData.actAlchemyData[BOSS] = { count: 1, day: 3, totalHurt: 0, lvRecord: { 1: 1, 2: 1 } };
    playerData.actMSCelebrationClgData.takeBoss(BOSS, boss);
    view.init(sysData.sysActGeneric.activityCelebrationleveMap.get(1)!, {
      actId: BOSS,
    } as ActivityMSCelebrationClgView);
  },
} satisfies Samples;
