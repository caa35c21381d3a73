import { parse } from '#features/activities/activity-api';
import { gameApi } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { CommonTeamType } from '#state/public-def/cross-server';
import { sysData } from '#state/sys-data';
import { getServerOpenDay, isMarkedForToday, markForToday } from '#state/utils';
import type { ChallengeRecord, ChapterMarks } from './rows';
import type { CrossBasicInfo } from './team-challenge-api';

declare module '#state/player-data' {
  interface PlayerData {
    actTeamChallengeData: ActivityTeamChallengeData;
    actTCCrossServerData: ActivityTCCrossServerData;
  }
}

const upTo = (last: number): number[] => Array.from({ length: last }, (_, i) => i + 1);
const difficulties = () => upTo(sysData.sysActTeamChallenge.maxDiff);
const chapters = () => upTo(sysData.sysActTeamChallenge.maxChapter);

/** How far the player has come in the challenge of his own server. */
export class ActivityTeamChallengeData {
  readonly teamType: CommonTeamType = CommonTeamType.TeamChallenge;
  /** On which the screen opens, as long as the player is in a team; 0 for none. */
  teamChallengeDiff = 0;
  /** As long as the server has not told, nothing waits. */
  teamChallengeData: ChallengeRecord | null = null;

  resetTCDiff(): void {
    this.teamChallengeDiff = 0;
  }

  checkChatperIsPass(diff: number, chapter: number): boolean {
    return this.#passed(diff, chapter) === 1;
  }

  /** The first chapter that has not been passed; 0 when all have. */
  checkDiffIsPass(diff: number): number {
    return chapters().find(chapter => !this.checkChatperIsPass(diff, chapter)) ?? 0;
  }

  checkDiffIsOpen(diff: number): { dayCondition: boolean; passCondition: boolean } {
    return {
      dayCondition: getServerOpenDay() >= sysData.sysActTeamChallenge.getOpenDay(diff),
      passCondition: diff === 1 || this.checkDiffIsPass(diff - 1) === 0,
    };
  }

  /** Why a difficulty is closed; nothing for an open one. */
  lockOf(diff: number): string | undefined {
    const { dayCondition, passCondition } = this.checkDiffIsOpen(diff);
    const { sysActTeamChallenge } = sysData;
    if (!dayCondition) return `第${sysActTeamChallenge.getOpenDay(diff)}天开放`;
    return passCondition ? undefined : `通关${sysActTeamChallenge.getDiffText(diff - 1)}后开启`;
  }

  /** Of those that are open by now. */
  checkTCAllDiffIsPass(): boolean {
    return !difficulties().some(
      diff => this.checkDiffIsOpen(diff).dayCondition && this.checkDiffIsPass(diff) !== 0,
    );
  }

  // Red points

  /** The reward of the chapter waits. */
  checkTCChapterReward(diff: number, chapter: number): boolean {
    return this.#passed(diff, chapter) !== 0 && !this.isRewardClaimed(diff, chapter);
  }

  checkTCDiffRewardRed(diff: number): boolean {
    return chapters().some(chapter => this.checkTCChapterReward(diff, chapter));
  }

  checkTeamChallengeRewardRed(): boolean {
    return this.teamChallengeData !== null && difficulties().some(diff => this.checkTCDiffRewardRed(diff));
  }

  /** Challenges are left, and the player has not looked at them today. */
  checkTeamChallengeCountRed(): boolean {
    if (!this.teamChallengeData || this.checkTCAllDiffIsPass()) return false;
    return !isMarkedForToday(this.#seenKey);
  }

  setTeamChallengeCountRedData(): void {
    markForToday(this.#seenKey);
  }

  checkTeamChallengeApplyListRed(): boolean {
    return playerData.teamData.getApply(this.teamType).length > 0;
  }

  checkRed(): boolean {
    return (
      this.checkTeamChallengeCountRed() ||
      this.checkTeamChallengeRewardRed() ||
      this.checkTeamChallengeApplyListRed()
    );
  }

  isRewardClaimed(diff: number, chapter: number): boolean {
    return !!this.teamChallengeData?.rewardList?.[diff]?.[chapter];
  }

  #passed(diff: number, chapter: number): number {
    return this.teamChallengeData?.passList?.[diff]?.[chapter] ?? 0;
  }

  get #seenKey(): string {
    return `teamChallenge_${this.teamType}`;
  }
}

/** The same across servers. */
export class ActivityTCCrossServerData extends ActivityTeamChallengeData {
  override readonly teamType = CommonTeamType.CrossTeamChallenge;
  basicInfo: CrossBasicInfo | null = null;

  /** With the record, and the chapters that have been passed, which that may leave out. Whether all of it has come. */
  async getBasicInfo(): Promise<boolean> {
    const info = await gameApi.teamChallengeApi.getBasicInfo();
    this.basicInfo = info ?? this.basicInfo;
    const passed = info?.crossMode ? await gameApi.teamChallengeApi.getPassList() : undefined;
    if (!info || !passed) return false;
    const record = parse(info.cycleDataStr) ?? this.teamChallengeData;
    this.teamChallengeData = { ...record, passList: (parse(passed.passList) ?? {}) as ChapterMarks };
    return true;
  }

  checkActTCCrossServerIsOpen(): boolean {
    return !!this.basicInfo?.crossMode;
  }
}
