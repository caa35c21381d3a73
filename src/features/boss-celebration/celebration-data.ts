/*
 * Holds what the client knows of the boss activity and answers from it whether a challenge is
 * left, a floor is beaten or a reward waits. The challenge count and the claimed floors are read
 * from the activity record, while the present floor sits in a map of its own that takeBoss fills.
 * The two checks for red points combine these answers with the floor table that floorsOf looks up.
 */
import { activityRecord } from '#state/activities';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { sysData } from '#state/sys-data';
import type { BossState, CelebrationFloor, CelebrationRecord } from './rows';

declare module '#state/player-data' {
  interface PlayerData {
    actMSCelebrationClgData: ActivityMSCelebrationClgData;
  }
}

export function floorsOf(actId: number): readonly CelebrationFloor[] {
  const { sysActivity, sysActGeneric } = sysData;
  // The first number of clientData picks the group of floors. An activity without it falls back to
  // group 0, and a group without rows gives an empty list.
  const [group = 0] = sysActivity.activityConfigs.get(actId)?.clientData ?? [];
  return sysActGeneric.activityCelebrationleveMap.get(group) ?? [];
}

/** The bosses that all players of the server climb after, by activity. */
export class ActivityMSCelebrationClgData {
  /** The present floor, once the server has told it. */
  readonly celebrationLevelData = new Map<number, number>();
  /** The player has begun a challenge since the login, and needs no reminder. */
  isChallenge = false;

  getCelebrationClgData(actId: number): CelebrationRecord | undefined {
    return activityRecord(ACTIVITY_MODE_TYPE.BOSS_ACTIVITY, actId);
  }

  setCelebrationClgData(actId: number, record: CelebrationRecord): void {
    playerData.actAlchemyData[actId] = record;
  }

  takeBoss(actId: number, boss: BossState): void {
    this.celebrationLevelData.set(actId, boss.bossLv);
  }

  /** Challenges left. */
  getCurrMSCelebrationClgCount(actId: number): number {
    const { challengeNum } = sysData.sysActGeneric.activityCelebrationConfigRef;
    // Without a record nothing counts as used, so the full number is left.
    return challengeNum - (this.getCelebrationClgData(actId)?.count ?? 0);
  }

  checkMSCelebrationClgRewardIsGet(actId: number, floor: number): boolean {
    return this.getCelebrationClgData(actId)?.lvRecord[floor] === 1;
  }

  checkMSCelebrationClgLevelIsPass(actId: number, floor: number): boolean {
    // The present floor itself still stands: at 12, floors 1 to 11 are beaten and 12 is not. An
    // activity not yet told of counts as floor 1, so nothing is beaten.
    return floor < (this.celebrationLevelData.get(actId) ?? 1);
  }

  checkMSCelebrationClgRewardRed(actId: number): boolean {
    return floorsOf(actId).some(
      ({ lv }) =>
        this.checkMSCelebrationClgLevelIsPass(actId, lv) && !this.checkMSCelebrationClgRewardIsGet(actId, lv),
    );
  }

  checkMSCelebrationClgRed(actId: number): boolean {
    return !this.isChallenge && this.getCurrMSCelebrationClgCount(actId) > 0;
  }
}
