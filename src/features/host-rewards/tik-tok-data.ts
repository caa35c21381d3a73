import type { ReplyOf } from '#messages/routes';
import { gameApi } from '#startup/game-api';
import { cvSdk } from '#startup/platform/cv-sdk';
import { tellRed } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { showCommonReward } from '#state/utils';
import { StartPlace } from './start-place';
import type { HostRewardRow } from './sys-seven-sign';

declare module '#state/player-data' {
  interface PlayerData {
    tiktokData: TikTokData;
  }
}

const idsIn = (text = '') => text.split(',').filter(Boolean).map(Number);

/** Rewards for players who start the game from the side bar of the host, or from the desktop. */
export class TikTokData {
  tikTokLoginInfo: ReplyOf<'connector.playerHandler.ttLoginInfo'> | undefined;
  /** Ids of the rewards that the player has. */
  tikTokSideReward: number[] = [];
  tikTokDesktopReward: number[] = [];

  /** Also tells the server of this start. */
  async getTikTokLoginInfo(): Promise<void> {
    const reply = await gameApi.activityApi.ttLoginInfo(cvSdk.getStartScene());
    if (!reply) return;
    this.tikTokLoginInfo = reply;
    this.tikTokSideReward = idsIn(reply.reward_1);
    this.tikTokDesktopReward = idsIn(reply.reward_2);
    tellRed(RedPointType.tiktok);
  }

  /** Of the side bar there is one reward. */
  rowsOf(place: number): readonly HostRewardRow[] {
    const { tikTokSideAwardRef, tikTokDesktopAwardRef } = sysData.sysSevenSign;
    if (place === StartPlace.sideBar) return tikTokSideAwardRef.slice(0, 1);
    return place === StartPlace.desktop ? tikTokDesktopAwardRef : [];
  }

  /** On which the game was started from there. */
  daysOf(place: number): number {
    const { day_1 = 0, day_2 = 0 } = this.tikTokLoginInfo ?? {};
    return place === StartPlace.sideBar ? day_1 : day_2;
  }

  #claimed(place: number): number[] {
    return place === StartPlace.sideBar ? this.tikTokSideReward : this.tikTokDesktopReward;
  }

  checkTikTokLoginRewardState(place: number, id: number): boolean {
    return place !== StartPlace.other && this.#claimed(place).includes(id);
  }

  checkTikTokLoginRewardAllGet(place: number): boolean {
    return this.rowsOf(place).every(({ id }) => this.checkTikTokLoginRewardState(place, id));
  }

  sideFinish(): boolean {
    return this.checkTikTokLoginRewardAllGet(StartPlace.sideBar);
  }

  deskTopFinish(): boolean {
    return this.checkTikTokLoginRewardAllGet(StartPlace.desktop);
  }

  checkTikTokDestopRewardRed(place: number): boolean {
    if (!this.tikTokLoginInfo) return false;
    const days = this.daysOf(place);
    return this.rowsOf(place).some(
      ({ id, task }) => task <= days && !this.checkTikTokLoginRewardState(place, id),
    );
  }

  /** Keeps and shows the reward; false when it was refused. */
  async claim(place: StartPlace, { id, task }: HostRewardRow): Promise<boolean> {
    const reply = await gameApi.activityApi.ttLoginReward(place, task);
    if (!reply) return false;
    void playerData.bag.resultData(reply.rewards);
    this.#claimed(place).push(id);
    showCommonReward(reply.rewards ?? []);
    tellRed(RedPointType.tiktok);
    // With the last reward of a place its entrance goes.
    overallEventTarget.emit('HomeEnterUpdate');
    return true;
  }
}
