/*
 * Shows the room in which a team gets ready, and hands over to the fight component on the same
 * node. The challenge view fills it through init, again whenever team or leader changes; after
 * that, team events keep the members up to date. Requests for readiness change nothing locally, as
 * the display follows the event that comes back. Seats and buttons are drawn from the member list
 * and the leader id, so both must be set before drawing.
 */
import { BattleResult } from '#battle/field/ff';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { ClickEvent } from '#engine/ui/pressable';
import { escapeRichText } from '#engine/ui/rich-text-parse';
import { Toggle } from '#engine/ui/toggle';
import { sendApproval } from '#features/teams/approval';
import { remind } from '#features/teams/remind';
import type { PushOf } from '#messages/pushes';
import type { PlayerShow } from '#messages/records/player-show';
import { gameApi } from '#startup/game-api';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ChannelType, ChatMsgType } from '#state/public-def/chat';
import { type CommonTeamType, TeamExitReason } from '#state/public-def/cross-server';
import { sysData } from '#state/sys-data';
import { showRedPoint } from '#state/utils';
import { ViewEvent, ViewObject } from '#ui/views/view-object';
import { confirmByTips } from '#ui/widgets/confirm';
import { invitation } from '../invitation';
import type { ChapterRow } from '../rows';
import { ActivityTCTeamFight } from '../team-fight';
import { showClgTime } from './challenge-board';
import type { ActivityTCInviteView } from './invite-view';
import type { ActivityTeamChallengeView } from './team-challenge-view';
import { ActivityTCTeamSeatItem } from './team-seat-item';

/** Row of the window-tips table. */
const LEAD = 80_007;

/**
 * One member as the room shows him. The seat decides his place on screen: seat 1 is the first item
 * of teamStateList.
 */
interface Mate {
  isReady: boolean;
  player: PlayerShow;
  /** From 1. */
  seat: number;
}

/** The team before its fight: who is ready, who else may come, and when it begins. */
export class ActivityTCTeamView extends ViewObject {
  teamStateList = refs(ActivityTCTeamSeatItem);
  diffTips = ref(Label);
  clgBtn = ref(Node);
  readyBtn = ref(Node);
  readyText = ref(Label);
  clgTime = ref(Label);
  autoAgree = ref(Toggle);
  leaderOnlyUI = refs(Node);
  applyListBtn = ref(Node);
  tipsText = ref(Label);
  _teamMember: Mate[] = [];
  _leaderId = 0;
  _chapterConfig: ChapterRow | null = null;
  /**
   * Set by init, which must have run before start: start may send the ready request, and that
   * reads the team type and the server through this view.
   */
  _view!: ActivityTeamChallengeView;
  _inviteView: ActivityTCInviteView | null = null;
  /**
   * Set when the room itself leaves the team, so that closing does not send a withdrawal of
   * readiness as well.
   */
  #hasLeft = false;

  override getViewName(): string {
    return 'ActivityTCTeamView';
  }

  get type(): CommonTeamType {
    return this._view.teamType;
  }

  get serverId(): number {
    return playerData.teamData.serverOf(this.type);
  }

  get isLeader(): boolean {
    return this._leaderId === playerData.getPlayerId();
  }

  get #fight(): ActivityTCTeamFight {
    return this.node.getComponent(ActivityTCTeamFight)!;
  }

  override start(): void {
    const on = overallEventTarget.onFor(this);
    on('CommonTeamMemberEnter', this.#memberCame);
    // Somebody else's exit only redraws the members. The player's own ends the room, with a
    // message if he was sent away.
    on('CommonTeamMemberExit', ({ teamType, memberId, exitReason }) => {
      if (teamType !== this.type) return;
      if (memberId !== playerData.getPlayerId()) {
        this.#refresh();
        return;
      }
      if (exitReason === TeamExitReason.KickTeam) this.viewManage.showTips('已被踢出队伍');
      this.#teamIsGone();
    });
    on('CommonTeamOnRelease', ({ teamType }) => teamType === this.type && this.#teamIsGone());
    on('CommonTeamMemberReady', this.onPlayerReady);
    on('CommonTeamApplyUpdate', this.#showApplies);
    on('CommonTeamRefreshApply', this.#showApplies);
    on('CommonTeamLeaderChange', ({ teamType }) => teamType === this.type && this.#refresh());
    // Being in the room counts as being ready, so the player is reported at once unless he already
    // is.
    if (!this.#isReady) this.#setReady(1);
  }

  init(row: ChapterRow, view: ActivityTeamChallengeView, members: readonly PlayerShow[]): void {
    this._view = view;
    this._chapterConfig = row;
    // The seat items compare each player with this id, and isLeader depends on it, so it has to be
    // set before any of the drawing below.
    this._leaderId = view.teamCreateData?.leaderId ?? 0;
    // Whoever comes back to the screen finds his team's difficulty.
    view.teamData.teamChallengeDiff = row.difficulty;
    this.#takeMembers(members);
    this.diffTips.text = sysData.sysActTeamChallenge.getDiffText(row.difficulty);
    this.updateTeamMember();
    this.#showClgTime();
    this.autoAgree.checked = view.teamCreateData?.approval === 0;
    for (const node of this.leaderOnlyUI) node.active = this.isLeader;
    this.#showApplies();
    this.#fight.init(view, this);
    this.tipsText.text = this.isLeader ? '提醒准备' : '提醒挑战';
  }

  // Members

  #takeMembers(members: readonly PlayerShow[]): void {
    // Members beyond the number of seat items are dropped. One without a seat position gets his
    // place in the list: the second member, at index 1, takes seat 2.
    this._teamMember = members.slice(0, this.teamStateList.length).map((player, i) => {
      const extra = playerData.teamData.getExtraInfo(this.type, player.id ?? 0);
      return { player, isReady: extra?.readyStatus === 1, seat: extra?.seatPos ?? i + 1 };
    });
  }

  #memberCame = ({ teamType }: PushOf<'onTeamMemberEnter'>): void => {
    if (teamType === this.type) this.#refresh();
  };

  #refresh(): void {
    const team = playerData.teamData.getTeam(this.type);
    // When the team data is already gone the room keeps what it shows; the events for exit and
    // release deal with closing it.
    if (!team) return;
    this._leaderId = team.leader ?? 0;
    for (const node of this.leaderOnlyUI) node.active = this.isLeader;
    this.tipsText.text = this.isLeader ? '提醒准备' : '提醒挑战';
    this.#takeMembers(team.members ?? []);
    this.updateTeamMember();
    this.#showApplies();
  }

  updateTeamMember(): void {
    this._teamMember.sort((a, b) => a.seat - b.seat);
    for (const [i, seat] of this.teamStateList.entries()) {
      // Found by seat number, not by index, so a gap stays visible: if only seat 2 is taken, the
      // first item is drawn empty.
      const mate = this._teamMember.find(each => each.seat === i + 1);
      seat.init(mate?.player, this);
      // Must follow init, which resets the item to not ready.
      if (mate) seat.setPlayerIsReady(mate.isReady);
    }
    this.updateTeamBtn();
  }

  onPlayerReady = ({ teamType, memberId, memberReady }: PushOf<'onTeamMemberReady'>): void => {
    const mate = this._teamMember.find(({ player }) => player.id === memberId);
    // News about another kind of team, or about somebody not listed here, is ignored.
    if (teamType !== this.type || !mate) return;
    mate.isReady = memberReady === 1;
    for (const [i, seat] of this.teamStateList.entries()) {
      const { player, isReady = false } = this._teamMember.find(each => each.seat === i + 1) ?? {};
      // For the leader the flag is passed as false. His item then shows neither the ready nor the
      // waiting mark, but still a ready stone.
      if (player) seat.setPlayerIsReady(isReady && player.id !== this._leaderId);
      else seat.init(undefined, this);
    }
    this.updateTeamBtn();
  };

  updateTeamBtn(): void {
    this.clgBtn.active = this.isLeader;
    this.readyBtn.active = !this.isLeader;
    this.readyText.text = this.#isReady ? '取消准备' : '准备';
  }

  /**
   * False as well when the player is not in the member list.
   */
  get #isReady(): boolean {
    return this._teamMember.some(({ player, isReady }) => isReady && player.id === playerData.getPlayerId());
  }

  #setReady(status: 0 | 1): void {
    gameApi.teamApi.reqReadyTeam(this.serverId, this.type, status);
  }

  transLeader({ id = 0, name = '' }: PlayerShow): void {
    const send = () => gameApi.teamApi.reqTransferLeader(this.serverId, this.type, id);
    // The name is chosen by a player and ends up in rich text, so it is escaped to keep its
    // characters from being read as markup.
    confirmByTips(LEAD, send, { values: [escapeRichText(name)] });
  }

  #showApplies = (): void => {
    showRedPoint(this.applyListBtn, playerData.teamData.getApply(this.type).length > 0);
  };

  #showClgTime(): void {
    showClgTime(this.clgTime, this._view.getCurrDiffClgTime());
  }

  /** The player is in it no longer, whoever wanted it so. A fight that is on goes to its end. */
  #teamIsGone(): void {
    this._view.teamData.resetTCDiff();
    // During a fight the room stays open, and fightComplete closes it through #leave.
    if (!this.#fight.isFight) this.close();
  }

  /** Whoever is not in the room would miss the fight, and lose a challenge by it. */
  override sendEvent(event: ViewEvent): void {
    super.sendEvent(event);
    // Three cases leave readiness alone: another event, a team already left, and a fight in
    // progress. Otherwise a ready player who closes the room but stays in the team is reported as
    // not ready.
    if (event !== ViewEvent.close || this.#hasLeft || this.#fight.isFight) return;
    if (this.#isReady && playerData.teamData.isInTeam(this.type)) this.#setReady(0);
  }

  // Buttons

  onclickBtn(_event: ClickEvent | null, id: string): unknown {
    const actions: Readonly<Record<string, () => unknown>> = {
      1: () => this.#begin(),
      2: () => this.#setReady(this.#isReady ? 0 : 1),
      3: () => this.invite(),
      4: () => this.#recruit(),
      // The purchase may finish after the room has closed, hence the check before drawing.
      5: () => this._view.teamChallengeBuyChallengeCount(() => this.valid && this.#showClgTime()),
      6: () => this.#openApplies(),
      7: () => this.#leave(),
    };
    // An id that is not in the table does nothing.
    return actions[id]?.();
  }

  async #begin(): Promise<void> {
    // The leader's own flag is not asked for: a leader who is not ready can begin with a ready
    // mate, but a single waiting mate stops him.
    if (this._teamMember.some(({ isReady, player }) => !isReady && player.id !== this._leaderId)) {
      this.viewManage.showTips('队伍未全部准备，无法开启挑战');
      return;
    }
    const { _view: view } = this;
    const hasBegun = await this.#fight.startFight(view.actId, view.getCurrDiffClgTime());
    const diff = sysData.sysActTeamChallenge.getDiffText(view.curDiff);
    // The others are told only after startFight has reported success.
    if (hasBegun) void playerData.teamData.sendTeamBroadcast(this.type, `队长已开启极限挑战${diff}的战斗`);
  }

  /** For who has followed a reminder: he does what he was asked for. */
  onclickReady(): void {
    if (this.isLeader) void this.#begin();
    else if (!this.#isReady) this.#setReady(1);
  }

  invite(): void {
    this.viewManage.shortLoad(DRD.viewObject.activityTCInviteView, view => {
      view.show();
      view.init(this._view);
      this._inviteView = view;
      // The reference is dropped only once the invite view's node has been taken from its parent;
      // other events of that view leave it in place.
      view.setEventCallback(() => {
        if (!view.node.parent) this._inviteView = null;
      });
    });
  }

  #recruit(): void {
    const isCross = playerData.teamData.isCrossServer(this.type);
    const channel = isCross ? ChannelType.TEAM_CHALLENGE : ChannelType.TEAM;
    sysData.sysChat.openShareModeChatView(ChatMsgType.TEAM_CHALLENGE, invitation(this._view), channel);
  }

  #openApplies(): void {
    this.viewManage.shortLoad(DRD.viewObject.teamApplyView, view => {
      view.show();
      view.setData(this.type);
    });
  }

  #leave(): void {
    // Has to be set before close, because sendEvent checks it when the room closes.
    this.#hasLeft = true;
    gameApi.teamApi.reqExitTeam(this.serverId, this.type);
    this._view.teamData.resetTCDiff();
    this.close();
  }

  onclickTips(): void {
    remind(this.type);
  }

  onclickAutoAgree(): void {
    void sendApproval(this.autoAgree, this.serverId, this.type);
  }

  // The fight

  /** After each run the team parts. What a loser can do better, the fight itself says. */
  fightComplete(result: BattleResult): void {
    if (result === BattleResult.win)
      this.viewManage.open(DRD.viewObject.commonPassSuccess, view => {
        view.initNoRewardView(
          `通关${sysData.sysActTeamChallenge.getDiffText(this._chapterConfig!.difficulty)}`,
        );
        view.hideNext();
      });
    // Runs after a win and after a loss alike. Leaving resets the stored team difficulty first,
    // and the reload then fetches the new record while the screen keeps its difficulty.
    this.#leave();
    if (this._view.valid) void this._view.load(false);
  }
}
