/*
 * Shows the team and the chosen level before a fight, and turns taps into requests. Team events
 * lead to #followTeam, which takes over the team's level, or to checkIsFull, which restarts the
 * count; both end in updateInfo, which draws everything anew from playerData. A tick each second
 * shows the search time and runs autoStart, and at zero it calls onFightClick as a tap would. The
 * fight itself begins through cbFight, while isInWar keeps a second one from starting. Level
 * changes are also sent out as an event, for listeners beyond this panel.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { Sprite } from '#engine/ui/sprite';
import { Toggle } from '#engine/ui/toggle';
import { clearedLevel, hasTicket } from '#features/copies/copy-data';
import { LevelRewards } from '#features/copies/levels/level-rewards';
import { type Ladder, LevelStrip } from '#features/copies/levels/level-strip';
import type { CopyRow } from '#features/copies/rows';
import { ticketForVideo } from '#features/copies/ticket-videos';
import { sendApproval } from '#features/teams/approval';
import { remind } from '#features/teams/remind';
import { formatMinute } from '#startup/c-util';
import { showErrorTips } from '#startup/error-utils';
import { gameApi, MsgCode } from '#startup/game-api';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { FubenType } from '#state/public-def/copies';
import { CommonTeamType, TeamBroadcastType, TeamExitReason } from '#state/public-def/cross-server';
import { sysData } from '#state/sys-data';
import { getSecond, showCommonReward, showRedPoint } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { confirmByTips } from '#ui/widgets/confirm';
import { setItemIcon } from '#ui/widgets/item-icon';
import { PropItem } from '#ui/widgets/prop-item';
import { Assists, afterWarning, assistText } from '../assists';
import { AutoStart } from '../auto-start';
import { isFull, isInTeam, isLeading, isReady, membersOf } from '../own-team';
import { startOf } from '../start-rules';
import { changeTeamLevel, recruit } from '../team-actions';
import { CopyTeamSeat } from './copy-team-seat';

const { TeamCopy } = CommonTeamType;

/** Row of the window-tips table. */
const NOT_FULL = 220_001;

/** The team before the gate: who comes along, which level it takes on, and when it begins. */
export class CopyTeamMatchCom extends Component {
  /** The middle one is the player's own. */
  comPlayer = refs(CopyTeamSeat);
  levels = ref(LevelStrip);
  rewards = ref(LevelRewards);
  toggleAssist = ref(Toggle);
  txtAssistDesc = ref(RichText);
  itemAssist = refs(PropItem);
  iconCost = ref(Sprite);
  txtCostNum = ref(Label);
  btnTicketAdd = ref(Node);

  /** Ways into a team, and what can be done in one. */
  rowAlone = ref(Node);
  rowTeam = ref(Node);
  btnMatch = ref(Node);
  txtBtnMatch = ref(Label);
  nodeApply = ref(Node);
  txtTips = ref(Label);
  txtDismiss = ref(Label);

  toggleAugoAgree = ref(Toggle);
  toggleAugoFight = ref(Toggle);
  btnSweep = ref(Node);
  btnChallenge = ref(Node);
  txtBtnChallenge = ref(Label);
  btnReady = ref(Node);
  txtBtnReady = ref(Label);
  comChat = ref(Node);

  id: number = FubenType.team;
  curLevel = 1;
  maxLevel = 1;
  readonly autoStart = new AutoStart();
  /** Begins a fight; the screen hands it in, and says whether one is on. */
  cbFight: (() => unknown) | null = null;
  isInWar = (): boolean => false;
  readonly assists = new Assists();
  /**
   * Kept from init, so that #show can open on the invitation's level instead of the player's
   * highest.
   */
  #origin = '';

  override onLoad(): void {
    const on = overallEventTarget.onFor(this);
    for (const event of ['CommonTeamLeaderChange', 'CommonTeamMemberReady', 'TeamMemberAssist'] as const)
      on(event, this.updateInfo);
    for (const event of ['CommonTeamApprovalUpdate', 'BagItemChange'] as const) on(event, this.updateInfo);
    for (const event of ['CommonTeamApplyUpdate', 'CommonTeamRefreshApply'] as const)
      on(event, this.updateRedPoint);
    on('CommonTeamOnCreate', ({ teamType }) => teamType === TeamCopy && this.#joined());
    // The player's own entry counts as joining and brings the level and the ticket offer with it.
    // Another member's entry only restarts the count and redraws.
    on('CommonTeamMemberEnter', ({ teamType, memberInfo }) => {
      if (teamType !== TeamCopy) return;
      if (memberInfo?.id === playerData.getPlayerId()) this.#joined();
      else this.checkIsFull();
    });
    on('CommonTeamMemberExit', notice => notice.teamType === TeamCopy && this.#hasLeft(notice));
    on('CommonTeamOnRelease', ({ teamType }) => teamType === TeamCopy && this.#followTeam());
    on('TeamCopyLevel', this.#followTeam);
    on('CopyTeamMatchStatus', this.updateInfo);
    // With a new day come new tickets, and perhaps a level.
    for (const event of ['CopyEndEvent', 'CycleTimeChange'] as const) on(event, () => this.refreshUI());
    on('UpdateActivityRecharge', () => this.refreshCost());
    this.schedule(this.#tick, 1);
    // The strip reports levels from 1, while levelItemClick takes an index from 0: level 3 goes in
    // as 2 and becomes 3 again there.
    this.levels.chosen = level => this.levelItemClick(level - 1);
  }

  /** `origin` is "chat" for who follows an invitation. */
  async init(id: number, origin = ''): Promise<void> {
    this.id = id;
    this.#origin = origin;
    // The id and origin are set before this wait because start may draw in the meantime. The
    // second drawing then uses the team the server has reported.
    await playerData.teamData.reqSelfTeam(TeamCopy, this.serverId);
    if (!this.valid) return;
    this.#show();
    this.#offerFreeTicket();
  }

  /** What is known of the team, while the answer is on its way. */
  override start(): void {
    this.#show();
  }

  #show(): void {
    const { copyData } = playerData;
    copyData.refreshCopyTeam();
    this.maxLevel = copyData.getCopyTeamMaxLv();
    // In a team, or after an invitation, the level in copyData counts. Who comes alone starts on
    // his highest: with maxLevel 6 and copyTeamLv 4 he sees 6, a member sees 4.
    this.curLevel = isInTeam() || this.#origin === 'chat' ? copyData.copyTeamLv : this.maxLevel;
    this.levels.updateLevel(this.#ladder, this.curLevel);
    this.updateCurLevel(this.curLevel);
  }

  // The team

  get serverId(): number {
    return playerData.copyData.copyTeamServerId;
  }

  get isMatching(): boolean {
    return playerData.copyData.copyTeamMatchStatus === 1;
  }

  #joined(): void {
    viewManage.getViewByName('TeamHallView')?.close();
    this.#followTeam();
    this.checkIsFull();
    this.#offerFreeTicket();
  }

  /** Who joins without a ticket only helps, and clears no level; he may have forgotten those of today. */
  #offerFreeTicket(): void {
    // isLeading is true for a player alone, so the window opens by itself only for a member who
    // does not lead, has no ticket and can still get a free one.
    const { free } = playerData.copyData.getCopyTeamAddTicket();
    if (!isLeading() && !hasTicket(this.id) && free > 0) this.btnTicketClick();
  }

  #followTeam = (): void => {
    const { copyData } = playerData;
    // Remembered first, because updateCurLevel overwrites curLevel and the comparison below needs
    // the old value.
    const before = this.curLevel;
    copyData.refreshCopyTeam();
    this.updateCurLevel(isInTeam() ? copyData.copyTeamLv : this.maxLevel);
    // The leader has just tapped it.
    const isOwnChoice = isInTeam() && isLeading();
    // isInTeam is part of isOwnChoice because isLeading also holds without a team. Leaving a team
    // at level 4 with maxLevel 6 therefore still moves the strip to 6.
    if (this.curLevel !== before && !isOwnChoice) this.levels.updateLevel(this.#ladder, this.curLevel);
  };

  #hasLeft({ memberId, exitReason }: { memberId?: number; exitReason?: number }): void {
    // This runs for whoever has left, the player included, before the two cases part.
    playerData.copyData.clearInvite(memberId);
    if (memberId !== playerData.getPlayerId()) {
      this.checkIsFull();
      return;
    }
    if (exitReason === TeamExitReason.KickTeam) viewManage.showTips('已被踢出队伍');
    this.#followTeam();
  }

  /** Somebody has come or gone, or a fight is over: the count begins anew. */
  checkIsFull(): void {
    // The reset comes before the redraw, and also follows a change of the auto-fight toggle, so an
    // old count does not carry over to a changed team.
    this.autoStart.reset();
    this.updateInfo();
  }

  // Levels

  get #copy(): CopyRow {
    return sysData.sysCopy.getCopyRefById(this.id)!;
  }

  get #ladder(): Ladder {
    const { maxLevel } = this;
    // The highest level is new until it has been stored as seen: with copyTeamNewLevel 4 and
    // maxLevel 5 it is, and once 5 is stored it no longer is.
    const isNew = playerData.copyData.copyTeamNewLevel < maxLevel;
    return { rows: this.#copy.copyLevelRefs, maxLevel, isNew };
  }

  updateCurLevel(level: number): void {
    this.curLevel = level;
    // Levels count from 1 and rows from 0, so level 3 is row 2. Without a row the rewards stay as
    // they are, but the event and the redraw still follow.
    const row = this.#copy.copyLevelRefs[level - 1];
    if (row) this.rewards.setReward(row, level <= clearedLevel(this.id));
    // CopyTeamSubscribeCom keeps this level and compares it with its limit for filling the team.
    overallEventTarget.emit('CopyTeamCurrentLevel', level);
    this.updateInfo();
  }

  async levelItemClick(index: number): Promise<void> {
    if (!(await this.changeLv(index + 1)) || !this.valid) return;
    // Stored before the strip is redrawn, since #ladder reads it to decide whether the highest
    // level is still new.
    playerData.copyData.setCopyTeamNewLevel(index + 1);
    this.levels.flushLevelItems(this.#ladder, this.curLevel);
  }

  /** False when the level stays as it is because some members could not follow. */
  async changeLv(level: number): Promise<boolean> {
    if (this.isMatching) {
      viewManage.showTips('正在匹配中，不可切换难度');
      return true;
    }
    if (!isInTeam()) {
      // Alone, the choice is held between 1 and maxLevel: with maxLevel 5, a tap on 8 gives 5. No
      // request is needed.
      this.updateCurLevel(Math.min(Math.max(1, level), this.maxLevel));
      return true;
    }
    if (!isLeading()) {
      viewManage.showTips('只有队长才能切换难度');
      return false;
    }
    // curLevel is not touched here. The team's level reaches the panel through #followTeam, for
    // the leader as for the others.
    return changeTeamLevel(level, membersOf());
  }

  // What shows

  /** After a fight or a sweep. */
  refreshUI(): void {
    const { copyData } = playerData;
    const highest = copyData.getCopyTeamMaxLv();
    // Compared before maxLevel is overwritten. Going from 5 to 6, a player alone moves on to 6,
    // while a team stays on its level and only the strip is updated.
    const isHigher = highest > this.maxLevel;
    this.maxLevel = highest;
    // Who plays alone goes on with the next one.
    this.updateCurLevel(isHigher && !isInTeam() ? highest : this.curLevel);
    if (isHigher) this.levels.updateLevel(this.#ladder, this.curLevel);
  }

  /**
   * An arrow field, so it can be handed to the events as it is and keep its this. It sets both
   * states of each button, which makes it fit to call after any change of team, role or ticket.
   */
  updateInfo = (): void => {
    const isTogether = isInTeam();
    const isLeader = isLeading();
    // Must come before updatePlayer and refreshAssist, which read the assists.
    this.assists.updateAssistStatus();
    this.refreshCost();
    this.updatePlayer();
    this.rowAlone.active = !isTogether;
    // Nobody helps himself.
    for (const node of [this.rowTeam, this.comChat, this.toggleAssist.node]) node.active = isTogether;
    for (const node of [this.btnMatch, this.nodeApply, this.toggleAugoAgree.node, this.toggleAugoFight.node])
      node.active = isTogether && isLeader;
    this.txtDismiss.text = isLeader ? '解散队伍' : '退出队伍';
    this.txtTips.text = isLeader ? '提醒准备' : '提醒挑战';
    // Approval 0 means that applicants are let in without asking. Without a team the value is
    // undefined and the toggle is off.
    this.toggleAugoAgree.checked = playerData.teamData.getTeam(TeamCopy)?.approval === 0;
    this.btnSweep.active = !isTogether && clearedLevel(this.id) > 0;
    // isLeading includes the player alone, so he gets the challenge button, and the ready button
    // is left to members who follow.
    this.btnChallenge.active = isLeader;
    this.btnReady.active = !isLeader;
    this.txtBtnReady.text = isReady() ? '取消准备' : '准备';
    this.refreshAssist();
    this.updateRedPoint();
    this.updateTime();
    this.levels.flushLevelItems(this.#ladder, this.curLevel);
  };

  refreshCost(): void {
    const { item = 0 } = this.#copy;
    this.txtCostNum.text = String(playerData.bag.getAmount(item));
    setItemIcon(this.iconCost, item);
    // Only free tickets light the point; those for a video do not.
    showRedPoint(this.btnTicketAdd, playerData.copyData.getCopyTeamAddTicket().free > 0);
  }

  updatePlayer(): void {
    const own = playerData.getPlayerId();
    // Sorted in a copy, since the list belongs to the team data. The player goes first, and the
    // others keep their order because the sort is stable.
    const members = [...membersOf()].sort((a, b) => Number(b.id === own) - Number(a.id === own));
    const [left, middle, right] = this.comPlayer;
    // The first member gets the middle seat, then left, then right. With two members the right
    // seat receives undefined, which shows as an open place in a team and is hidden otherwise.
    for (const [i, seat] of [middle, left, right].entries()) {
      seat!.setData(members[i], isInTeam());
      seat!.setAssist(isInTeam() && this.assists.has(members[i]?.id));
    }
  }

  refreshAssist(): void {
    this.toggleAssist.checked = this.assists.isOwn;
    this.txtAssistDesc.text = assistText();
    const rewards = sysData.sysCopy.copyParamRef.TeamCopyHelpReward;
    // Goes over the cells, not the rewards: cells without a reward are hidden, and rewards beyond
    // the last cell do not show.
    for (const [i, cell] of this.itemAssist.entries()) {
      const reward = rewards[i];
      cell.node.active = !!reward;
      if (reward) cell.setData(reward);
    }
  }

  updateRedPoint = (): void => {
    showRedPoint(this.nodeApply, playerData.teamData.getApply(TeamCopy).length > 0);
  };

  /** How long the search takes. */
  updateTime(): void {
    // Held at 0 or above, in case the start lies ahead of the local second. A start at 100 and a
    // present second of 165 give 65 to format.
    const waited = formatMinute(Math.max(0, getSecond() - playerData.copyData.copyTeamMatchStart));
    this.txtBtnMatch.text = this.isMatching ? waited : '匹配队友';
  }

  #tick = (): void => {
    this.updateTime();
    // Undefined means that no count is running, so the plain label shows; a number is the seconds
    // left.
    const left = this.autoStart.tick(this.isInWar());
    this.txtBtnChallenge.text = left === undefined ? '挑战' : `挑战(${left})`;
    if (left !== 0) return;
    // Should something be missing, the player is told, and decides himself.
    this.toggleAugoFight.checked = false;
    // Copies the cleared toggle into autoStart and resets the count before the attempt, so a
    // failed start is not tried again by itself.
    this.onClickAutoFight();
    this.onFightClick();
  };

  // Buttons

  btnAssistClick(): void {
    this.assists.toggle(playerData.bag.getAmount(this.#copy.item ?? 0));
    this.refreshAssist();
    this.updatePlayer();
  }

  onReadyClick(): void {
    const status = isReady() ? 0 : 1;
    // Looks at the team again when it runs, because after a warning that may be much later and the
    // team may be gone.
    const send = () => {
      if (isInTeam()) gameApi.teamApi.reqReadyTeam(this.serverId, TeamCopy, status);
    };
    // The warning is only for who gets ready as a helper; taking readiness back is sent at once.
    if (status === 1 && this.assists.isOwn) afterWarning(send);
    else send();
  }

  btnTipsClick(): void {
    remind(TeamCopy);
  }

  async btnMatchClick(): Promise<void> {
    if (!isLeading()) viewManage.showTips('只有队长才能开启匹配');
    else if (isFull()) viewManage.showTips('队伍已满');
    else {
      // The same button starts and stops the search, so a tap while one is running is sent as a
      // cancel.
      const isCancel = this.isMatching ? 1 : 0;
      const isAssist = Number(this.assists.isOwn);
      await gameApi.copyApi.copyTeamMatch(this.id, this.curLevel, isCancel, isAssist);
    }
  }

  async btnRecruitClick(): Promise<void> {
    if (isFull()) viewManage.showTips('队伍已满');
    else await recruit(this.curLevel, this.node);
  }

  btnHallClick(): void {
    viewManage.open(DRD.viewObject.teamHallView, view => view.setData(TeamCopy));
  }

  async btnCreateClick(): Promise<void> {
    // Only an error is handled here. A team that was made is announced by CommonTeamOnCreate,
    // which leads to #joined.
    const { code, data } = await gameApi.copyApi.copyTeamCreate(this.id, this.curLevel);
    if (code === MsgCode.ERROR) showErrorTips((data as { errorCode?: number }).errorCode);
  }

  btnDismissClick(): void {
    const { teamApi } = gameApi;
    if (isLeading()) teamApi.reqDismissTeam(this.serverId, TeamCopy);
    else teamApi.reqExitTeam(this.serverId, TeamCopy);
  }

  btnApplyClick(): void {
    viewManage.shortLoad(DRD.viewObject.teamApplyView, view => {
      view.show();
      view.setData(TeamCopy);
    });
  }

  btnTicketClick(): void {
    // The ticket window may outlast this panel, hence the check before the cost is redrawn.
    viewManage.open('view/copyTeamTicketView', view => view.setData(() => this.valid && this.refreshCost()));
  }

  /** To a player who has none. */
  offerTicket(): void {
    // Free tickets go before those for a video. With neither left, nothing opens.
    const { free, ad } = playerData.copyData.getCopyTeamAddTicket();
    if (free > 0) this.btnTicketClick();
    else if (ad > 0)
      viewManage.open('view/team_copy/ad_view', view =>
        view.setData(() => void ticketForVideo(this.id).then(rewards => showCommonReward(rewards ?? []))),
      );
  }

  onClickAutoAgree(): void {
    void sendApproval(this.toggleAugoAgree, this.serverId, TeamCopy);
  }

  onClickAutoFight(): void {
    this.autoStart.autoFight = this.toggleAugoFight.checked;
    this.checkIsFull();
  }

  // The fight

  onFightClick(): unknown {
    // Also covers the automatic start, which comes through here like a tap.
    if (this.isInWar()) return undefined;
    const { item = 0 } = this.#copy;
    const own = playerData.getPlayerId();
    // Without a team membersOf gives the player alone, so startOf receives at least one entry.
    const mates = membersOf().map(({ id }) => ({
      isOwn: id === own,
      isReady: isReady(id),
      isAssisting: this.assists.has(id),
    }));
    const tickets = playerData.bag.getAmount(item);
    const name = sysData.sysItem.getItemCfg(item)?.name ?? '';
    const { fault, lacksTicket, isAsked } = startOf(mates, isInTeam(), tickets, name);
    if (fault) viewManage.showTips(fault);
    // Comes before the stop on a fault, so a player can read what is wrong and be offered a ticket
    // at once.
    if (lacksTicket) this.offerTicket();
    if (fault) return undefined;
    if (!isAsked) return this.cbFight?.();
    // The fight now hangs on the player's answer, so nothing is returned; only a direct start
    // passes on the result of cbFight.
    confirmByTips(NOT_FULL, () => this.cbFight?.());
    return undefined;
  }

  /** The leader leaves a fight that is on, and it ends for all. */
  exitFight(): void {
    // isInTeam is tested as well, because isLeading is true without a team and there would be
    // nobody to tell.
    if (!isInTeam() || !isLeading()) return;
    gameApi.teamApi.reqBroadcastTeam(this.serverId, TeamCopy, TeamBroadcastType.MemberCancel, 'leader');
  }
}
