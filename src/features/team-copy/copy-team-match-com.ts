/*
 * Drives the screen on which a team gathers for the team copy: seats, level, rewards, assists,
 * cost and buttons. init loads the team and sets the levels; from then on events and a timer of
 * one second keep it up to date, with updateInfo redrawing from playerData. In a team, buttons
 * such as ready, dismiss or change of level just send requests, and the screen follows when
 * playerData has changed. A player who is alone counts as leader and sole member. The button and
 * the automatic start both begin a fight through onFightClick, which calls the handed-in cbFight.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { Sprite } from '#engine/ui/sprite';
import { Toggle } from '#engine/ui/toggle';
import { clearedLevel } from '#features/copies/copy-data';
import { LevelRewards } from '#features/copies/levels/level-rewards';
import { type Ladder, LevelStrip } from '#features/copies/levels/level-strip';
import type { CopyRow } from '#features/copies/rows';
import { teamKinds } from '#features/teams/kinds';
import type { TeamRecord } from '#messages/records/team';
import { formatMinute } from '#startup/c-util';
import { showErrorTips } from '#startup/error-utils';
import { gameApi, MsgCode, type ResultOf } from '#startup/game-api';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ChannelType, ChatMsgType } from '#state/public-def/chat';
import { FubenType } from '#state/public-def/copies';
import { CommonTeamType, TeamBroadcastType, TeamExitReason } from '#state/public-def/cross-server';
import { getSecond } from '#state/server-time';
import { sysData } from '#state/sys-data';
import { showRedPoint } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { confirmByTips } from '#ui/widgets/confirm';
import { setItemIcon } from '#ui/widgets/item-icon';
import { PropItem } from '#ui/widgets/prop-item';
import { Assists, afterWarning, assistText } from './assists';
import { CopyTeamSeat } from './copy-team-seat';
import { startOf } from './start-rules';

const { TeamCopy } = CommonTeamType;
/**
 * Taken from the table of team kinds, and used both for isFull and for the maxNum of an
 * invitation. The three seats in updatePlayer are laid out separately, so a larger size would need
 * more seats there.
 */
const TEAM_SIZE = teamKinds[TeamCopy].size;

/** Rows of the window-tips table: members would have to leave; the team is not full. */
const LEVEL_TOO_HARD = 80_003;
const NOT_FULL = 220_001;

/** Seconds for which an invitation in the chat is good. */
const INVITED_FOR = 300;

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
  /**
   * The highest level the player may choose while alone, as clamped in changeLv. It is read in
   * init and raised in refreshUI, which compares the old value with the new one to notice
   * progress.
   */
  maxLevel = 1;
  /** When the search for members began, in server seconds. */
  startTime = 0;
  /**
   * Counts down in #countDown and is set anew by checkIsFull. It merely pauses while a condition
   * for the automatic start is not met.
   */
  autoStartCount = 0;
  /** Begins a fight; the screen hands it in, and says whether one is on. */
  cbFight: (() => unknown) | null = null;
  isInWar = (): boolean => false;
  readonly assists = new Assists();

  override onLoad(): void {
    const on = overallEventTarget.onFor(this);
    for (const event of ['CommonTeamLeaderChange', 'CommonTeamMemberReady', 'TeamMemberAssist'] as const)
      on(event, this.updateInfo);
    for (const event of ['CommonTeamApprovalUpdate', 'CycleTimeChange', 'BagItemChange'] as const)
      on(event, this.updateInfo);
    // Applicants concern just the dot on nodeApply, so these two skip the full redraw.
    for (const event of ['CommonTeamApplyUpdate', 'CommonTeamRefreshApply'] as const)
      on(event, this.updateRedPoint);
    // The events carry the kind of team, and those for another kind must not touch these seats,
    // levels or the count.
    on('CommonTeamOnCreate', ({ teamType }) => teamType === TeamCopy && this.#joined());
    on('CommonTeamMemberEnter', ({ teamType, memberInfo }) => {
      if (teamType !== TeamCopy) return;
      if (memberInfo?.id === playerData.getPlayerId()) this.#joined();
      else this.checkIsFull();
    });
    // Leaving and release both lead to #isAlone, but leaving does so only if the player himself
    // has gone.
    on('CommonTeamMemberExit', notice => notice.teamType === TeamCopy && this.#hasLeft(notice));
    on('CommonTeamOnRelease', ({ teamType }) => teamType === TeamCopy && this.#isAlone());
    on('TeamCopyLevel', () => this.isInTeam && this.updateCurLevel());
    on('CopyTeamMatchStatus', this.onCopyTeamMatchStatus);
    on('CopyEndEvent', () => this.refreshUI());
    this.schedule(this.#tick, 1);
    // The strip counts levels from 1, while levelItemClick takes an index from 0: level 7 arrives
    // as index 6 and becomes 7 again for changeLv.
    this.levels.chosen = level => this.levelItemClick(level - 1);
  }

  override onDestroy(): void {
    // Drops what onLoad has registered through onFor, so that later events do not reach nodes that
    // are gone.
    overallEventTarget.offOwner(this);
  }

  /** `origin` is "chat" for who follows an invitation. */
  async init(id: number, origin = ''): Promise<void> {
    this.id = id;
    const { copyData, teamData } = playerData;
    // Has to be awaited first, as isInTeam and the level below depend on the team record that this
    // request brings. The player may close the screen meanwhile, hence the check of `valid` after
    // it.
    await teamData.reqSelfTeam(TeamCopy, this.serverId);
    if (!this.valid) return;
    copyData.refreshCopyTeam();
    this.maxLevel = copyData.getCopyTeamMaxLv();
    // A member, or somebody who follows an invitation, sees the level of the team; anybody else
    // begins at his own highest level.
    this.curLevel = this.isInTeam || origin === 'chat' ? copyData.copyTeamLv : this.maxLevel;
    this.levels.updateLevel(this.#ladder, this.curLevel);
    this.updateCurLevel(this.curLevel);
  }

  // The team

  get serverId(): number {
    return playerData.copyData.copyTeamServerId;
  }

  get #team(): TeamRecord | undefined {
    return playerData.teamData.getTeam(TeamCopy);
  }

  get isInTeam(): boolean {
    return !!this.#team;
  }

  /** Also who is alone. */
  get isLeader(): boolean {
    // Being alone counts as leading, so choosing a level and beginning a fight need no case of
    // their own. Code that is meant for real leaders must ask isInTeam as well, as updateInfo and
    // exitFight do.
    return !this.isInTeam || playerData.teamData.isLeader(TeamCopy);
  }

  get leaderId(): number {
    return this.#team?.leader ?? playerData.getPlayerId();
  }

  get memberList(): NonNullable<TeamRecord['members']> {
    const own = { ...playerData.getPlayerShow(), skins: playerData.role._roleData.equipSkinSet };
    // Falls back to the player himself, also when there is a team record without members, so the
    // seats and startOf have somebody to work with.
    return this.#team?.members ?? [own];
  }

  get isFull(): boolean {
    return this.memberList.length >= TEAM_SIZE;
  }

  get isReady(): boolean {
    return this.#readyStatus(playerData.getPlayerId());
  }

  get isMatching(): boolean {
    return playerData.copyData.copyTeamMatchStatus === 1;
  }

  #readyStatus(id = 0): boolean {
    // A member without extra info counts as not ready.
    return playerData.teamData.getExtraInfo(TeamCopy, id)?.readyStatus === 1;
  }

  #joined(): void {
    viewManage.getViewByName('TeamHallView')?.close();
    playerData.copyData.refreshCopyTeam();
    this.updateCurLevel();
    this.checkIsFull();
  }

  #hasLeft({ memberId, exitReason }: { memberId?: number; exitReason?: number }): void {
    // Done for whoever has left, before it is known whether that was the player himself.
    playerData.copyData.clearInvite(memberId);
    if (memberId !== playerData.getPlayerId()) {
      this.checkIsFull();
      return;
    }
    if (exitReason === TeamExitReason.KickTeam) viewManage.showTips('已被踢出队伍');
    this.#isAlone();
  }

  #isAlone(): void {
    // The reset comes first, then the player's own highest level is passed explicitly, as the
    // default of updateCurLevel would read the level of the team.
    playerData.copyData.resetCopyTeam();
    this.updateCurLevel(this.maxLevel);
  }

  /** Somebody has come or gone, or a fight is over: the count begins anew. */
  checkIsFull(): void {
    // Anybody coming or going restarts the count in full, so a new member never meets a count that
    // is nearly over.
    this.autoStartCount = sysData.sysCopy.copyParamRef.TeamCopyAutoStartTime;
    this.updateInfo();
  }

  // Levels

  get #copy(): CopyRow {
    return sysData.sysCopy.getCopyRefById(this.id)!;
  }

  get #ladder(): Ladder {
    const { maxLevel } = this;
    // True while the last level noted by setCopyTeamNewLevel lies below the highest one: 6 noted
    // and 7 reached gives true, and choosing 7 ends it.
    const isNew = playerData.copyData.copyTeamNewLevel < maxLevel;
    return { rows: this.#copy.copyLevelRefs, maxLevel, isNew };
  }

  /** Without one, the level of the team. */
  updateCurLevel(level = playerData.copyData.copyTeamLv): void {
    this.curLevel = level;
    // Levels count from 1 and rows from 0, so level 1 reads row 0. For a level without a row the
    // rewards stay as they were, but the event and the redraw still follow.
    const row = this.#copy.copyLevelRefs[level - 1];
    if (row) this.rewards.setReward(row, level <= clearedLevel(this.id));
    overallEventTarget.emit('CopyTeamCurrentLevel', level);
    this.updateInfo();
  }

  async levelItemClick(index: number): Promise<void> {
    if (!(await this.changeLv(index + 1)) || !this.valid) return;
    playerData.copyData.setCopyTeamNewLevel(index + 1);
    this.levels.flushLevelItems(this.#ladder, this.curLevel);
  }

  /** False when the level stays as it is because some members could not follow. */
  async changeLv(level: number): Promise<boolean> {
    // The order of the checks matters: a running search blocks the change for everybody, being
    // alone needs no server, and only a leader gets as far as the requests.
    if (this.isMatching) {
      viewManage.showTips('正在匹配中，不可切换难度');
      return true;
    }
    if (!this.isInTeam) {
      // Keeps the level between 1 and maxLevel: with a maxLevel of 12, a wish for 15 gives 12 and
      // a wish for 0 gives 1.
      this.updateCurLevel(Math.min(Math.max(1, level), this.maxLevel));
      return true;
    }
    if (!this.isLeader) {
      viewManage.showTips('只有队长才能切换难度');
      return false;
    }
    const { copyApi } = gameApi;
    // The change takes two calls. This one, with 1, is awaited for its list of members who could
    // not follow; the one with 0 below goes out only if that list names nobody or the leader
    // agrees to lose them. Neither sets curLevel here: it follows with the TeamCopyLevel event.
    const { code, data } = await new Promise<ResultOf<'cross.crossTeamHandler.teamCopyChangeCopyLevel'>>(
      done => copyApi.getChangeCopyLevel(level, 1, done),
    );
    if (code !== MsgCode.OK) return false;
    const { quickMemberList = [], copyLevel = level } = data;
    // Ids in the list that belong to nobody in the team are ignored, and if no name is left, no
    // question is asked.
    const names = this.memberList
      .filter(({ id = 0 }) => quickMemberList.includes(id))
      .map(({ name = '' }) => name);
    const mayChange = names.length === 0 || (await this.#mayLoseMembers(names, copyLevel));
    if (mayChange) copyApi.getChangeCopyLevel(level, 0);
    return mayChange;
  }

  #mayLoseMembers(names: readonly string[], level: number): Promise<boolean> {
    return new Promise(resolve => {
      const values = [names.slice(0, 2).join('和'), level, level];
      // Closing the window counts as no. Should `closed` also fire after a yes, it does no harm,
      // because a promise keeps its first result.
      confirmByTips(LEVEL_TOO_HARD, () => resolve(true), { values, closed: () => resolve(false) });
    });
  }

  // What shows

  /** After a fight or a sweep. */
  refreshUI(): void {
    const { copyData } = playerData;
    // The old maxLevel is still needed for the comparison, and the new one has to be in place
    // before #ladder is read. Going from 6 to 7, a lone player moves on to 7, while a team stays
    // at its current level and merely gets the longer ladder.
    const highest = copyData.getCopyTeamMaxLv();
    const isHigher = highest > this.maxLevel;
    this.maxLevel = highest;
    // Who plays alone goes on with the next one.
    this.updateCurLevel(isHigher && !this.isInTeam ? highest : this.curLevel);
    if (isHigher) this.levels.updateLevel(this.#ladder, this.curLevel);
  }

  updateInfo = (): void => {
    const { isInTeam, isLeader } = this;
    // Comes first, since updatePlayer and refreshAssist below read what it brings up to date.
    this.assists.update();
    this.refreshCost();
    this.updatePlayer();
    this.rowAlone.active = !isInTeam;
    for (const node of [this.rowTeam, this.comChat]) node.active = isInTeam;
    for (const node of [this.btnMatch, this.nodeApply, this.toggleAugoAgree.node, this.toggleAugoFight.node])
      node.active = isInTeam && isLeader;
    this.txtDismiss.text = isLeader ? '解散队伍' : '退出队伍';
    this.txtTips.text = isLeader ? '提醒准备' : '提醒挑战';
    // The server's 0 means that applicants are let in without asking, so the switch is on for 0;
    // without a team it is off. onClickAutoAgree turns the value round in the same way.
    this.toggleAugoAgree.checked = this.#team?.approval === 0;
    // A sweep is for a lone player who has cleared at least level 1.
    this.btnSweep.active = !isInTeam && clearedLevel(this.id) > 0;
    this.btnChallenge.active = isLeader;
    this.btnReady.active = !isLeader;
    this.txtBtnReady.text = this.isReady ? '取消准备' : '准备';
    this.refreshAssist();
    this.updateRedPoint();
    this.updateTime();
    this.levels.flushLevelItems(this.#ladder, this.curLevel);
  };

  refreshCost(): void {
    const { item = 0 } = this.#copy;
    this.txtCostNum.text = String(playerData.bag.getAmount(item));
    setItemIcon(this.iconCost, item);
    showRedPoint(this.btnTicketAdd, playerData.copyData.getCopyTeamAddTicket().free > 0);
  }

  updatePlayer(): void {
    const own = playerData.getPlayerId();
    // The player's own entry moves to the front and the others keep their order, as the sort is
    // stable. The loop below then fills middle, left, right: members B, own, C give B on the left,
    // the player in the middle and C on the right.
    const members = [...this.memberList].sort((a, b) => Number(b.id === own) - Number(a.id === own));
    const [left, middle, right] = this.comPlayer;
    for (const [i, seat] of [middle, left, right].entries()) {
      // Seats beyond the members get undefined and show a free place or nothing. The `!` relies on
      // there being three seats in comPlayer.
      seat!.setData(members[i], this.isInTeam);
      seat!.setAssist(this.isInTeam && this.assists.has(members[i]?.id));
    }
  }

  refreshAssist(): void {
    this.toggleAssist.checked = this.assists.isOwn;
    this.txtAssistDesc.text = assistText();
    const rewards = sysData.sysCopy.copyParamRef.TeamCopyHelpReward;
    for (const [i, cell] of this.itemAssist.entries()) {
      // Cells without a reward are hidden, and rewards beyond the number of cells are not shown.
      const [itemId, amount] = rewards[i] ?? [];
      cell.node.active = !!itemId;
      if (itemId) cell.setData({ itemId, amount: amount ?? 0 });
    }
  }

  updateRedPoint = (): void => {
    showRedPoint(this.nodeApply, playerData.teamData.getApply(TeamCopy).length > 0);
  };

  onCopyTeamMatchStatus = (): void => {
    // The search time counts from the moment this event arrives, and 0 stands for no search.
    this.startTime = this.isMatching ? getSecond() : 0;
    this.updateInfo();
  };

  /** How long the search takes. */
  updateTime(): void {
    // Cannot fall below zero, even if the server time is set back. Without a search startTime is
    // 0, which makes this a huge number, but then the plain caption is used instead.
    const waited = formatMinute(Math.max(0, getSecond() - this.startTime));
    this.txtBtnMatch.text = this.isMatching ? waited : '匹配队友';
  }

  #tick = (): void => {
    this.updateTime();
    this.#countDown();
  };

  /** A full team that is ready begins by itself, if its leader wants it so. */
  #countDown(): void {
    const own = playerData.getPlayerId();
    // The leader's own readiness is left out, since he has no button for it: btnReady is hidden
    // from him.
    const isOn =
      this.toggleAugoFight.checked &&
      this.isInTeam &&
      this.isLeader &&
      this.isFull &&
      !this.isInWar() &&
      this.memberList.every(({ id }) => id === own || this.#readyStatus(id));
    this.txtBtnChallenge.text = isOn ? `挑战(${this.autoStartCount})` : '挑战';
    // Compares first and lowers afterwards, so a count of 3 shows 3, 2, 1, 0 and the fight begins
    // on the tick that shows 0. While isOn is false the count is not touched, so it goes on from
    // the same number later.
    if (!isOn || this.autoStartCount-- > 0) return;
    // Should something be missing, the player is told, and decides himself.
    this.toggleAugoFight.checked = false;
    this.onFightClick();
  }

  // Buttons

  btnAssistClick(): void {
    // Hands over the number of tickets in the bag, and then redraws only the assists and the
    // seats, as nothing else depends on them.
    this.assists.toggle(playerData.bag.getAmount(this.#copy.item ?? 0));
    this.refreshAssist();
    this.updatePlayer();
  }

  onReadyClick(): void {
    const status = this.isReady ? 0 : 1;
    // Membership is asked for at the moment of sending, because the warning may stay open while
    // the team breaks up.
    const send = () => {
      if (this.isInTeam) gameApi.teamApi.reqReadyTeam(this.serverId, TeamCopy, status);
    };
    // Only getting ready while assisting brings the warning; taking it back is sent at once.
    if (status === 1 && this.assists.isOwn) afterWarning(send);
    else send();
  }

  btnTipsClick(): void {
    const { copyData } = playerData;
    // The end time lies in playerData, so the pause outlasts this screen. The last second is still
    // blocked: with an end at 1010, the next reminder can go out at 1011.
    if (copyData.copyTipsCDEndTime >= getSecond()) {
      viewManage.showTips('操作太频繁');
      return;
    }
    const { TeamCopyReadyCD, TeamCopyStartCD } = sysData.sysCopy.copyParamRef;
    const [text, pause] = this.isLeader
      ? (['ready', TeamCopyReadyCD] as const)
      : (['start', TeamCopyStartCD] as const);
    gameApi.teamApi.reqBroadcastTeam(this.serverId, TeamCopy, TeamBroadcastType.Channel, text, ({ code }) => {
      if (code !== MsgCode.OK) return;
      viewManage.showTips('已提醒');
      // The pause begins only after the server has accepted the reminder, so a failed one can be
      // repeated at once.
      copyData.copyTipsCDEndTime = getSecond() + pause;
    });
  }

  async btnMatchClick(): Promise<void> {
    if (!this.isLeader) viewManage.showTips('只有队长才能开启匹配');
    else if (this.isFull) viewManage.showTips('队伍已满');
    else {
      // The same button begins and ends the search, depending on the status last received. The
      // caption changes with the CopyTeamMatchStatus event, not with this reply.
      const isCancel = this.isMatching ? 1 : 0;
      const isAssist = Number(this.assists.isOwn);
      await new Promise(done =>
        gameApi.copyApi.copyTeamMatch(this.id, this.curLevel, isCancel, isAssist, done),
      );
    }
  }

  async btnRecruitClick(): Promise<void> {
    if (this.isFull) {
      viewManage.showTips('队伍已满');
      return;
    }
    const { id: type, curLevel: lv } = this;
    const { code } = await new Promise<ResultOf<'cross.crossTeamHandler.teamCopyInvite'>>(done =>
      gameApi.copyApi.copyTeamInvite(type, lv, 0, 0, done),
    );
    if (code !== MsgCode.OK) return;
    // Loads the team anew before its id and members are read, so that the message in the chat
    // carries the current ones.
    await playerData.teamData.reqSelfTeam(TeamCopy, this.serverId);
    const { id: teamId = 0, members = [] } = this.#team ?? {};
    const expireTime = getSecond() + INVITED_FOR;
    const data = { type, lv, teamId, num: members.length, maxNum: TEAM_SIZE, expireTime };
    sysData.sysChat.openShareModeChatView(ChatMsgType.COPY_INVITE, { data }, ChannelType.TEAM, () =>
      overallEventTarget.emit('CopyTeamRecruitSuccess'),
    );
  }

  btnHallClick(): void {
    viewManage.shortLoad(DRD.viewObject.teamHallView, view => {
      view.setData(TeamCopy);
      view.show();
    });
  }

  async btnCreateClick(): Promise<void> {
    const { code, data } = await new Promise<ResultOf<'cross.crossTeamHandler.teamCopyCreate'>>(done =>
      gameApi.copyApi.copyTeamCreate(this.id, this.curLevel, done),
    );
    // Only a failure is dealt with here; success shows through the CommonTeamOnCreate event, which
    // leads to #joined.
    if (code === MsgCode.ERROR) showErrorTips((data as { errorCode?: number }).errorCode);
  }

  btnDismissClick(): void {
    const { teamApi } = gameApi;
    if (this.isLeader) teamApi.reqDismissTeam(this.serverId, TeamCopy);
    else teamApi.reqExitTeam(this.serverId, TeamCopy);
  }

  btnApplyClick(): void {
    viewManage.shortLoad(DRD.viewObject.teamApplyView, view => {
      view.show();
      view.setData(TeamCopy);
    });
  }

  btnTicketClick(): void {
    viewManage.shortLoad('view/copyTeamTicketView', view => {
      // The ticket window may outlive this screen, so the cost is refreshed only while the
      // component is still there.
      view.setData(() => this.valid && this.refreshCost());
      view.show();
    });
  }

  onClickAutoAgree(): void {
    const approval = this.toggleAugoAgree.checked ? 0 : 1;
    gameApi.teamApi.reqApprovalSettingTeam(this.serverId, TeamCopy, approval);
  }

  onClickAutoFight(): void {
    // Each click on the switch sets the count back to its full length, so switching on never
    // begins a fight at once with an old rest.
    this.checkIsFull();
  }

  // The fight

  onFightClick(): unknown {
    if (this.isInWar()) return undefined;
    const { item = 0 } = this.#copy;
    const own = playerData.getPlayerId();
    const mates = this.memberList.map(({ id }) => ({
      ...{ isOwn: id === own, isReady: this.#readyStatus(id), isAssisting: this.assists.has(id) },
    }));
    const tickets = playerData.bag.getAmount(item);
    const name = sysData.sysItem.getItemCfg(item)?.name ?? '';
    // startOf weighs the readiness, the assists and the tickets. A fault ends the attempt with a
    // message, and comes before the question whether to go with a team that is not full. After
    // that question cbFight runs later, so this method returns undefined in that case.
    const { fault, isAsked } = startOf(mates, this.isInTeam, tickets, name);
    if (fault) viewManage.showTips(fault);
    else if (isAsked) confirmByTips(NOT_FULL, () => this.cbFight?.());
    else return this.cbFight?.();
    return undefined;
  }

  /** The leader leaves a fight that is on, and it ends for all. */
  exitFight(): void {
    // Only the leader of a real team may send this; isLeader alone would also let a lone player
    // through.
    if (!this.isInTeam || !this.isLeader) return;
    gameApi.teamApi.reqBroadcastTeam(this.serverId, TeamCopy, TeamBroadcastType.MemberCancel, 'leader');
  }
}
