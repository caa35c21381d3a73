import { drawsLeft } from '#features/online-lottery/draws-left';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { SkinType } from '#state/public-def/looks';
import { sysData } from '#state/sys-data';
import { getLocalStorage } from '#state/utils/local-storage';
import { getSecond } from '#state/utils/server-time';
import type { Notice } from '#ui/views/system-notice-view';
import { viewManage } from '#ui/views/view-manage';
import { CareerLooks } from './career-looks';

/** Whether the advertisement of the online draw is still to be looked at. */
export const AdState = { unseen: 0, red: 1, quiet: 2 } as const;

/** Characters of a chosen name at most; those that the server gives at the beginning are longer. */
export const LONGEST_NAME = 6;

/** What others see beside the player's name. */
const badges = [SkinType.title, SkinType.broder, SkinType.chat, SkinType.head] as const;

const tellOnlineDraw = () =>
  overallEventTarget.emit('RED_HOMEVIEW_OTHER', { id: Functions.ONLINE_LOTTERY, red: true });

/** What waits for the player behind his head. */
export class RoleRedPoints extends CareerLooks {
  /** Unread mails at the login. */
  mailTipNum = 0;
  inviteFriendNum = 0;
  /** Ids of claimed rewards, as texts. */
  inviteFriendGiftList: string[] = [];
  /** The newest first. */
  gameNoticeList: Notice[] = [];
  onlineRewardHasAds: number = AdState.unseen;
  #unreadMails = 0;

  /** One of the title's tasks can be claimed, or all are done and there is a higher title. */
  titleCanUp(): boolean {
    const { sysTitles } = sysData;
    const { titleLevel = 0 } = this._roleData;
    const tasks = sysTitles.getTaskByLevel(sysTitles.getTitleByLevel(titleLevel)[0]?.task ?? []);
    const left = tasks.filter(({ taskid }) => this.getTaskStatus(taskid) !== -1);
    if (left.some(task => this.getTaskStatus(task.taskid) >= (task.eventConfig.at(-1) ?? 0))) return true;
    return left.length === 0 && titleLevel < sysTitles.getTitleMaxLevel();
  }

  getTittleRed(): boolean {
    return sysData.sysFuncOpen.IsOpenFunction(Functions.TITLES) && this.titleCanUp();
  }

  /** While the draw cools down, the dot comes by itself when it is ready. */
  onlineRewardReddot(): boolean {
    const id = Functions.ONLINE_LOTTERY;
    const { sysOnlineRewards, sysFuncOpen } = sysData;
    const draw = sysOnlineRewards?.drawRef;
    if (!draw || !sysFuncOpen.hasScreen(id) || !sysFuncOpen.IsOpenFunction(id)) return false;
    const { free, all, rest } = drawsLeft(draw, playerData.onlineData, getSecond());
    if (all === 0) return false;
    if (rest > 0) {
      viewManage.scheduleOnce(tellOnlineDraw, rest);
      return false;
    }
    if (free > 0) return true;
    if (this.onlineRewardHasAds === AdState.unseen) this.onlineRewardHasAds = AdState.red;
    return this.onlineRewardHasAds === AdState.red;
  }

  /** A day of the sign-in can be claimed. */
  sevenSignReddot(): boolean {
    return Object.values(playerData.sevenSign).includes(1);
  }

  getRedInviteFriend(): boolean {
    const rows = sysData.sysInvite?.inviteFriendRR ?? [];
    return rows.some(
      ({ ID, EventConfig }) =>
        (EventConfig[1] ?? 0) <= this.inviteFriendNum && !this.inviteFriendGiftList.includes(String(ID)),
    );
  }

  setEmailRed(unread: number): void {
    this.#unreadMails = unread;
  }

  getEamilRed(): boolean {
    return this.#unreadMails > 0;
  }

  /** On his own page of the settings: he has no name of his own yet, or new badges to wear. */
  getProfileRed(): boolean {
    return (this._roleData.name ?? '').length > LONGEST_NAME || badges.some(type => this.isRedByType(type));
  }

  /** There are more notices than the player has seen. */
  redSysGameNotice(): boolean {
    return this.gameNoticeList.length > Number(getLocalStorage('GameNotice'));
  }

  getRedHomeviewOtherNode(): boolean {
    return (
      this.getRedInviteFriend() ||
      this.getEamilRed() ||
      this.onlineRewardReddot() ||
      this.getfadSkinRed() ||
      this.redSysGameNotice()
    );
  }
}
