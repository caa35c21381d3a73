/*
 * Fills the page and the reward window with made-up states, so that each can be shown without a
 * server. Both samples start the activity first and share one boss and one record.
 */
import { runActivity } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import { showInContainer } from '#debug/show-in-container';
import type { ActivityMSCelebrationClgView } from '#features/boss-celebration/celebration-view';
import type { ActivityMSCelebrationClgRewardView } from '#features/boss-celebration/reward-view';
import type { BossState, CelebrationRecord } from '#features/boss-celebration/rows';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';

const BOSS = 3_700_001;
const boss: BossState = { bossLv: 12, curTotalHurt: 23_000, bossHp: 89_000 };
const record = (): CelebrationRecord => ({ count: 1, day: 3, totalHurt: 12_345_678, lvRecord: { 1: 1 } });

export default {
  'view/activityMergeServersCelebrationClgView': (page: ActivityMSCelebrationClgView) => {
    runActivity(BOSS);
    showInContainer(page.node, BOSS, record());
    // Goes the way of a real push, which is why the boss is turned into text first.
    page.updateBossLevel({ activityId: BOSS, msg: JSON.stringify(boss) });
  },
  'view/activityMergeServersCelebrationRewardView': (view: ActivityMSCelebrationClgRewardView) => {
    runActivity(BOSS);
    playerData.actAlchemyData[BOSS] = record();
    // With the boss on floor 12 and floor 1 claimed, the list shows all three states: 1 claimed, 2
    // to 11 claimable, the rest still running.
    playerData.actMSCelebrationClgData.takeBoss(BOSS, boss);
    const floors = sysData.sysActGeneric.activityCelebrationleveMap.get(1)!;
    // The window reads nothing but actId from the page, so a bare object will do.
    view.init(floors, { actId: BOSS } as ActivityMSCelebrationClgView);
  },
} satisfies Samples;
