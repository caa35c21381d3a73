import { takeReward, winByOption } from '#features/activities/records';
import { hasTaskLeft } from '#features/minigames/tasks';
import type { ItemChange } from '#messages/records/item-change';
import { gameApi } from '#startup/game-api';
import { activityRecord, groupOf } from '#state/activities';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { sysData } from '#state/sys-data';
import { BirdOption, type BirdRecord, birdProgress } from './rows';

declare module '#state/player-data' {
  interface PlayerData {
    minigameBirdData: MinigameBirdData;
  }
}

const { BOBO_ADVENTURE, BOBO_ADVENTURE_2 } = ACTIVITY_MODE_TYPE;

/** The activity of a kind that runs now, or 0. */
export const runningOf = (kind: number): number =>
  [...playerData.activityData.activityMap.values()].find(({ actType }) => actType === kind)?.actId ?? 0;

/** Something can be claimed. */
export function birdWaits(actId: number, record: BirdRecord | undefined): boolean {
  if (!record) return false;
  const { levelScore, rewards, taskReward } = record;
  const group = groupOf(actId);
  return (
    hasTaskLeft(sysData.sysBird.confBirdTask.get(group) ?? [], taskReward, birdProgress(record)) ||
    sysData.sysBird
      .getRewardByGroup(group)
      .some(({ level, reward }) =>
        reward.some(
          ([, , score], i) => score <= (levelScore[level] ?? 0) && !(rewards[level] ?? []).includes(i),
        ),
      )
  );
}

/** What the server knows of the player's flights, in the activity whose page is open. */
export class MinigameBirdData {
  get #record(): Partial<BirdRecord> {
    return activityRecord(BOBO_ADVENTURE, sysData.sysBird.activityId) ?? {};
  }

  get group(): number {
    return groupOf(sysData.sysBird.activityId);
  }

  get isKnown(): boolean {
    return 'playNum' in this.#record;
  }

  get playNum(): number {
    return this.#record.playNum ?? 0;
  }

  get levelScore(): Readonly<Record<number, number>> {
    return this.#record.levelScore ?? {};
  }

  get rewards(): Readonly<Record<number, readonly number[]>> {
    return this.#record.rewards ?? {};
  }

  get taskReward(): readonly number[] {
    return this.#record.taskReward ?? [];
  }

  get todayScore(): number {
    return this.#record.todayScore ?? 0;
  }

  get todayIntoNum(): number {
    return this.#record.todayIntoNum ?? 0;
  }

  /** A flight has begun that never came to its end, as when the game was closed: it can be flown again. */
  get isCutShort(): boolean {
    return !!this.#record.flight;
  }

  get totalScore(): number {
    return this.#record.totalScore ?? 0;
  }

  async requestBirdInfo(): Promise<boolean> {
    return !!(await gameApi.activityApi.requestActivityData(sysData.sysBird.activityId));
  }

  /** Pays what it costs, keeps and shows what it brings; nothing when it was refused. */
  requestActivityOption(opt: number, level = 0, score = 0, taskId = 0) {
    return winByOption(sysData.sysBird.activityId, { opt, level, score, taskId });
  }

  requestGetReward(level: number, index: number) {
    return takeReward(sysData.sysBird.activityId, level, index);
  }

  async start(level: number): Promise<boolean> {
    return !!(await this.requestActivityOption(BirdOption.start, level));
  }

  /** What the flight has brought is stored, and only has to be shown. */
  async end(level: number, score: number): Promise<{ reward: ItemChange[]; isBest: boolean } | undefined> {
    const request = JSON.stringify({ opt: BirdOption.end, level, score });
    const reply = await gameApi.activityApi.requestActivityOption(sysData.sysBird.activityId, request);
    if (!reply) return undefined;
    const reward = (reply.reward ?? []) as ItemChange[];
    void playerData.bag.resultData(reward);
    return { reward, isBest: reply.isBest === true };
  }

  // The one of the park

  initDailyGameRed(): void {
    const daily = runningOf(BOBO_ADVENTURE_2);
    if (daily) void gameApi.activityApi.requestActivityData(daily);
  }

  redAlways(): boolean {
    const daily = runningOf(BOBO_ADVENTURE_2);
    return birdWaits(daily, activityRecord(BOBO_ADVENTURE_2, daily));
  }

  /** The one that takes turns with other games of the day. */
  redBird(): boolean {
    const event = runningOf(BOBO_ADVENTURE);
    return birdWaits(event, activityRecord(BOBO_ADVENTURE, event));
  }
}
