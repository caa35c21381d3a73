import type { PlayerInfo } from '#messages/records/player-info';
import { hasDot } from '#state/dots';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { SkinType } from '#state/public-def/looks';
import { sysData } from '#state/sys-data';
import { getLocalStorage } from '#state/utils';
import type { Notice } from '#ui/views/system-notice-view';
import type { RoleLooks } from './role-looks';
import type { RoleTasks } from './role-tasks';

/** Characters of a chosen name at most; those that the server gives at the beginning are longer. */
export const LONGEST_NAME = 6;

/** What others see beside the player's name. */
const badges = [SkinType.title, SkinType.broder, SkinType.chat, SkinType.head] as const;

/** What waits for the player behind his head. */
export class RoleRedPoints {
  /** Unread mails at the login. */
  mailTipNum = 0;
  inviteFriendNum = 0;
  /** Ids of claimed rewards, as texts. */
  inviteFriendGiftList: string[] = [];
  /** The newest first. */
  gameNoticeList: Notice[] = [];
  #unreadMails = 0;
  readonly #role: PlayerInfo;
  readonly #tasks: RoleTasks;
  readonly #looks: RoleLooks;

  constructor(role: PlayerInfo, tasks: RoleTasks, looks: RoleLooks) {
    this.#role = role;
    this.#tasks = tasks;
    this.#looks = looks;
  }

  /** One of the title's tasks can be claimed, or all are done and there is a higher title. */
  titleCanUp(): boolean {
    const { sysTitles } = sysData;
    const { titleLevel = 0 } = this.#role;
    const tasks = sysTitles.getTaskByLevel(sysTitles.getTitleByLevel(titleLevel)[0]?.task ?? []);
    const left = tasks.filter(({ taskid }) => this.#tasks.getTaskStatus(taskid) !== -1);
    if (left.some(task => this.#tasks.getTaskStatus(task.taskid) >= (task.eventConfig.at(-1) ?? 0)))
      return true;
    return left.length === 0 && titleLevel < sysTitles.getTitleMaxLevel();
  }

  getTittleRed(): boolean {
    return sysData.sysFuncOpen.IsOpenFunction(Functions.TITLES) && this.titleCanUp();
  }

  onlineRewardReddot(): boolean {
    return hasDot(Functions.ONLINE_LOTTERY);
  }

  /** A day of the sign-in can be claimed. */
  sevenSignReddot(): boolean {
    return Object.values(playerData.sevenSign).includes(1);
  }

  getRedInviteFriend(): boolean {
    return hasDot(Functions.INVITATIONS);
  }

  setEmailRed(unread: number): void {
    this.#unreadMails = unread;
  }

  getEamilRed(): boolean {
    return this.#unreadMails > 0;
  }

  /** On his own page of the settings: he has no name of his own yet, or new badges to wear. */
  getProfileRed(): boolean {
    return (
      (this.#role.name ?? '').length > LONGEST_NAME || badges.some(type => this.#looks.isRedByType(type))
    );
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
      this.#looks.getfadSkinRed() ||
      this.redSysGameNotice()
    );
  }
}
