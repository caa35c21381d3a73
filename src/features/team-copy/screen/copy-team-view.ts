import { BattleResult } from '#battle/field/ff';
import type { CObject } from '#battle/units/c-object';
import { application } from '#engine/application';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { clearedLevel, hasTicket } from '#features/copies/copy-data';
import { type CopyHelper, openCopyFight } from '#features/copies/fight/copy-fight';
import { untilHeard } from '#features/copies/fight/copy-visits';
import { showMatchServers } from '#features/copies/match-servers';
import type { CopyRow } from '#features/copies/rows';
import type { PushOf } from '#messages/pushes';
import type { FighterRecord } from '#messages/records/fight-record';
import type { TeamMemberInfo } from '#messages/records/team';
import { CCLog, CCWarn } from '#startup/cc-log';
import { ErrorCodes, showErrorTips } from '#startup/error-utils';
import { gameApi, MsgCode, replyOf } from '#startup/game-api';
import { oneAtATime } from '#state/one-at-a-time';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { CommonTeamType, CrossSystemType, TeamBroadcastType } from '#state/public-def/cross-server';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import { ViewObject } from '#ui/views/view-object';
import { confirmByTips } from '#ui/widgets/confirm';
import { AutoAssist } from '../auto-assist';
import { isInTeam, isLeading, membersOf } from '../own-team';
import { teamFightRules } from '../team-fight';
import { closeOldRewardView, showTeamRewards } from '../team-rewards';
import { CopyTeamMatchCom } from './copy-team-match-com';
import { CopyTeamRank } from './copy-team-rank';

const { TeamCopy } = CommonTeamType;
const { Channel, MemberCancel } = TeamBroadcastType;

/** Row of the window-tips table. */
const LEADER_HAS_LEFT = 80_010;

/** The copy that a team fights together, each member on his own client. The panel beside it brings the team together. */
export class CopyTeamView extends ViewObject {
  title = ref(Label);
  iconTheme = ref(Sprite);
  comMatch = ref(CopyTeamMatchCom);
  autoAssist = ref(AutoAssist);
  __copyRef!: CopyRow;
  id = 0;
  /** A fight is being entered, or on. */
  isInWar = false;
  isBackground = false;
  /** A fight that began while the game was in the background, or the player still in the one before. */
  pendingFightList: FighterRecord[][] = [];
  /** The fight is over for all. */
  leaderExitFight = false;
  memberList: readonly TeamMemberInfo[] = [];
  fight: CopyHelper | null = null;

  override getViewName(): string {
    return 'CopyTeamView';
  }

  override onLoad(): void {
    const on = overallEventTarget.onFor(this);
    on('TeamMemberEnterFight', () => void this.teamMemberEnterFight());
    on('CommonTeamBroadcast', this.onCommonTeamBroadcast);
    application.on('show', this.#shown, this);
    application.on('hide', this.#hidden, this);
    this.comMatch.cbFight = this.clickFightCB;
    this.comMatch.isInWar = () => this.isInWar;
  }

  override onDestroy(): void {
    application.off('show', this.#shown, this);
    application.off('hide', this.#hidden, this);
  }

  /** `origin` is "chat" for who follows an invitation. */
  init(copyId: number, origin = ''): void {
    this.id = copyId;
    const row = sysData.sysCopy.getCopyRefById(copyId)!;
    this.__copyRef = row;
    this.title.text = row.name;
    void setSprite(this.iconTheme, `sprite/copyIcon/${row.pic}`);
    void this.comMatch.init(copyId, origin);
  }

  override refresh(): void {
    this.autoAssist.refresh();
  }

  #shown = (): void => {
    this.isBackground = false;
    void this.checkPendingFight();
  };

  #hidden = (): void => {
    this.isBackground = true;
  };

  // Entering

  /** The leader begins, or somebody alone. */
  clickFightCB = async (): Promise<void> => {
    if (this.isInWar) return;
    this.isInWar = true;
    this.leaderExitFight = false;
    try {
      const level = this.comMatch.curLevel;
      const { code, data } = await gameApi.copyApi.teamEnterCopy(this.id, level);
      if (code === MsgCode.OK) {
        this.#tellTeam(`队长已开启${this.__copyRef.name}难度${level}的战斗！`, 'startFight');
        await this.openFight(data.fightList ?? [], level);
      } else if (code === MsgCode.ERROR) {
        const lacking = { [ErrorCodes.bag_item_not_enough]: `${this.#ticketName}不足` };
        showErrorTips((data as { errorCode?: number }).errorCode, undefined, lacking);
      }
    } finally {
      this.isInWar = this.fight !== null;
    }
  };

  /** The leader has begun. After a broken line he is told so once more. */
  async teamMemberEnterFight(): Promise<void> {
    if (isLeading()) return;
    this.leaderExitFight = false;
    this.viewManage.startShortLoad();
    try {
      await this.#fetchFight();
    } finally {
      this.viewManage.endShortLoad();
    }
    await this.checkPendingFight();
  }

  readonly #fetchFight = oneAtATime(async () => {
    while (this.valid) {
      const { code, data } = await gameApi.copyApi.teamEnterCopy(this.id, this.comMatch.curLevel);
      if (code === MsgCode.OK) this.pendingFightList = [data.fightList ?? []];
      if (code === MsgCode.OK || code === MsgCode.ERROR) return;
      await new Promise<void>(resolve => this.scheduleOnce(() => resolve(), 1));
    }
  });

  /** Nobody fights unseen: the fight waits until the game is back. */
  async checkPendingFight(): Promise<void> {
    if (this.isBackground || this.isInWar || this.leaderExitFight) return;
    const fightList = this.pendingFightList.pop();
    if (!fightList) return;
    if (!isInTeam()) {
      CCLog('不在组队副本队伍了, 可能是被踢或已解散');
      return;
    }
    this.isInWar = true;
    try {
      await this.openFight(fightList, this.comMatch.curLevel);
    } finally {
      this.isInWar = this.fight !== null;
    }
  }

  // The fight

  /** False when there is none. */
  async openFight(fightList: readonly FighterRecord[], level: number): Promise<boolean> {
    if (this.fight) {
      CCWarn('组队副本战斗播放中');
      return false;
    }
    closeOldRewardView();
    const { comMatch } = this;
    const isLeader = isLeading();
    this.memberList = membersOf();
    const beaten = () =>
      isLeader && this.#tellTeam(`挑战${this.__copyRef.name}难度${level}失败！`, 'endFight');
    const rules = teamFightRules(this.__copyRef, level, fightList, isLeader);
    this.fight = await openCopyFight({
      ...rules,
      prepare: fight => {
        rules.prepare?.(fight);
        fight.copyFightView.jumpCb = () => {
          if (fight.isSettle) return;
          comMatch.exitFight();
          fight.quitFight();
        };
      },
      // The others get their rewards when the leader has reported.
      winCallback: (fight, last) =>
        isLeader ? void this.__endCopy(fight, last, fightList, level) : fight.end(),
      beaten,
      ended: () => {
        this.fight = null;
        this.isInWar = false;
        if (!this.valid) return;
        comMatch.checkIsFull();
        void this.checkPendingFight();
      },
    });
    // Without him nobody reports a victory.
    if (!this.fight) beaten();
    // He may have left while it was loading.
    if (this.leaderExitFight) this.fight?.end(BattleResult.fail);
    return this.fight !== null;
  }

  /** Reports the victory, once, and shows what it has brought. */
  async __endCopy(
    fight: CopyHelper,
    last: CObject,
    fightList: readonly FighterRecord[],
    level: number,
  ): Promise<void> {
    const from = { ...last.node.worldPosition };
    const fightTime = Math.floor(fight.chanllengeTime);
    const dealt = fight.ff.node.getComponentInChildren(CopyTeamRank)?.list ?? [];
    const memberList = dealt.map(({ id, hp }) => ({ playerId: id, hurtDamage: hp }));
    const before = clearedLevel(this.id);
    try {
      const reply = await untilHeard(fight, () =>
        gameApi.copyApi.copyEnd(this.id, level, 0, 0, undefined, fightTime, memberList),
      );
      if (!reply) return;
      this.#tellTeam(`挑战${this.__copyRef.name}难度${level}胜利！`, 'endFight');
      if (fight.valid) await fight.dropRewards(reply.totalRewards ?? [], from);
      const damageOf = (id?: number) => String(dealt.find(each => each.id === id)?.hp ?? 0);
      showTeamRewards(reply, {
        fightTime,
        fightList: fightList.map(fighter => ({ ...fighter, fightScore: damageOf(fighter.id) })),
        memberList: this.memberList,
        isNewLevel: (reply.maxLevel ?? 0) > before,
      });
    } finally {
      if (fight.valid) fight.end();
    }
  }

  /** In words for the members, and in one for their games. */
  #tellTeam(text: string, word: string): void {
    if (!isInTeam()) return;
    void playerData.teamData.sendTeamBroadcast(TeamCopy, text);
    gameApi.teamApi.reqBroadcastTeam(this.comMatch.serverId, TeamCopy, Channel, word);
  }

  onCommonTeamBroadcast = ({ teamType, broadcastType, broadcastData }: PushOf<'onTeamBroadcast'>): void => {
    if (teamType !== TeamCopy) return;
    // Whoever has not come to a fight until its end need not see it any more.
    if (broadcastType === Channel && broadcastData === 'endFight') this.pendingFightList = [];
    if (broadcastType !== MemberCancel || broadcastData !== 'leader') return;
    if (isLeading()) {
      this.viewManage.showTips('已退出战斗');
      return;
    }
    this.leaderExitFight = true;
    this.pendingFightList = [];
    // With the fight its screen goes, which hides all windows.
    this.fight?.quitFight();
    confirmByTips(LEADER_HAS_LEFT, () => {});
  };

  // Sweeping

  get #ticketName(): string {
    return sysData.sysItem.getItemCfg(this.__copyRef.item ?? 0)?.name ?? '';
  }

  readonly #sweep = oneAtATime(async (level: number) => {
    const reply = replyOf(await gameApi.copyApi.copyEnd(this.id, level, 0, 1));
    if (reply) showTeamRewards(reply, {});
  });

  async onSaoDang(): Promise<void> {
    const level = clearedLevel(this.id);
    if (level === 0) this.viewManage.showTips('还未通关无法进行扫荡');
    else if (hasTicket(this.id)) await this.#sweep(level);
    else {
      this.viewManage.showTips(`${this.#ticketName}不足`);
      this.comMatch.offerTicket();
    }
  }

  /** Whose players can meet here. */
  btnServerClick(): void {
    void showMatchServers(CrossSystemType.teamCopy);
  }

  /** Rewards came while the screen was open. */
  refreshMatchUI(): void {
    this.comMatch.refreshUI();
  }
}
