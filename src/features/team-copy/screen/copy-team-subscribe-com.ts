/*
 * Keeps up with the player's team even when its screen is closed. It resets the team data when he
 * leaves or the team is dissolved, fetches his rewards after the leader's win, and turns the
 * members' broadcasts into reminders. It also asks the server to fill a team that has stayed open:
 * team events arm a wait through #armRobots, and checkMatchRobot counts it down once a second. The
 * level it compares comes from the panel by CopyTeamCurrentLevel.
 */
import { Component } from '#engine/component';
import { clearedLevel } from '#features/copies/copy-data';
import { teamKinds } from '#features/teams/kinds';
import type { PushOf } from '#messages/pushes';
import type { TeamCopyWin } from '#messages/records/team-copy';
import { uint64ToNumber } from '#messages/uint64';
import { showErrorTips } from '#startup/error-utils';
import { gameApi, MsgCode, replyOf } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { CommonTeamType, TeamBroadcastType } from '#state/public-def/cross-server';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { between } from '#state/utils';
import { getTipsDataById } from '#ui/common/windows/reminders';
import { viewManage } from '#ui/views/view-manage';
import { confirmByTips } from '#ui/widgets/confirm';
import { isReady } from '../own-team';
import { closeOldRewardView, showTeamRewards } from '../team-rewards';
import { CopyTeamView } from './copy-team-view';

const { TeamCopy } = CommonTeamType;

/** Rows of the window-tips table, by the word that one member sends to the others. */
const reminders: Readonly<Record<string, number>> = { ready: 80_008, start: 80_009 };

const openScreen = (): CopyTeamView | null => {
  // Null when the screen is not open, so callers use it with an optional call.
  const view = viewManage.getViewByName('CopyTeamView');
  return view instanceof CopyTeamView ? view : null;
};

/** Hears of the player's team wherever he is: as long as the home screen lives. */
export class CopyTeamSubscribeCom extends Component {
  /** Seconds after which a team that nobody joins is filled with copies of players, up to that level. */
  matchRobotRange = [30, 30] as const;
  matchRobotLimitLevel = 10;
  matchRobotTime = 0;
  matchRobotCount = 0;
  /** The level that the panel shows. */
  curLevel = 1;

  override onLoad(): void {
    const on = overallEventTarget.onFor(this);
    on('onTeamCopyLeaderCheck', record => void this.onTeamCopyLeaderCheck(record));
    on('CommonTeamBroadcast', this.onCommonTeamBroadcast);
    on('CommonTeamMemberExit', ({ teamType, memberId }) => {
      if (teamType === TeamCopy && memberId === playerData.getPlayerId()) playerData.copyData.resetCopyTeam();
    });
    on('CommonTeamOnRelease', ({ teamType }) => {
      if (teamType === TeamCopy) playerData.copyData.resetCopyTeam();
    });
    on('CopyTeamCurrentLevel', level => {
      this.curLevel = level;
    });
    for (const event of ['CommonTeamOnCreate', 'CommonTeamMemberEnter', 'CommonTeamMemberExit'] as const)
      on(event, this.#armRobots);
    for (const event of ['CommonTeamLeaderChange', 'CommonTeamOnRelease', 'CopyTeamRecruitSuccess'] as const)
      on(event, this.#armRobots);
    this.schedule(this.checkMatchRobot, 1);
  }

  override start(): void {
    playerData.copyData.initCopyTeamNewLevel();
  }

  // The player's team

  get isLeader(): boolean {
    // Asks the team data directly, without the rule of isLeading that a player alone leads.
    return playerData.teamData.isLeader(TeamCopy);
  }

  get isAssisting(): boolean {
    const list = playerData.copyData.copyTeamAssistData?.assistInfoList ?? [];
    return list.some(
      ({ memberId, assistStatus }) => memberId === playerData.getPlayerId() && assistStatus === 1,
    );
  }

  /** The leader has won. Each member fetches his own rewards, wherever he is. */
  async onTeamCopyLeaderCheck(record: TeamCopyWin): Promise<void> {
    const { copyType = 0, copyLevel = 0, scoreLevel = 0, fightTime = 0, memberFightInfo = [] } = record;
    closeOldRewardView();
    // Read before the request, since the answer may raise it. With 4 before and maxLevel 5 in the
    // answer, the level counts as new.
    const before = clearedLevel(copyType);
    const reply = replyOf(await gameApi.copyApi.copyEnd(copyType, copyLevel, scoreLevel, 0));
    // Without an answer no rewards are shown, and the old reward view is already closed.
    if (!reply) return;
    showTeamRewards(reply, {
      fightTime,
      fightList: memberFightInfo.map(({ playerInfo, hurtDamage = 0 }) => ({
        ...playerInfo,
        fightScore: String(uint64ToNumber(hurtDamage)),
      })),
      memberList: playerData.teamData.getTeam(TeamCopy)?.members ?? [],
      isNewLevel: (reply.maxLevel ?? 0) > before,
    });
    openScreen()?.refreshMatchUI();
  }

  // What members tell each other

  onCommonTeamBroadcast = ({
    teamType,
    broadcastType,
    broadcastData = '',
  }: PushOf<'onTeamBroadcast'>): void => {
    if (teamType !== TeamCopy || broadcastType !== TeamBroadcastType.Channel) return;
    // This word has no row in the reminders, so the method ends just below after passing it on.
    if (broadcastData === 'startFight') overallEventTarget.emit('TeamMemberEnterFight');
    const tipsId = reminders[broadcastData];
    // One question at a time: while a confirm window is open, the reminder is dropped and not kept
    // for later.
    if (!tipsId || viewManage.getViewByName('ConfirmWindow')) return;
    // 'ready' is meant for members who are not ready yet, 'start' for the leader.
    const isForMe = broadcastData === 'ready' ? !this.isLeader && !isReady() : this.isLeader;
    // Who does not want to be reminded is not taken to the screen either.
    if (isForMe && !getTipsDataById(tipsId))
      confirmByTips(tipsId, () => sysData.sysFuncOpen.goHome(Functions.TEAM_COPY));
  };

  // Copies of players

  #armRobots = (): void => {
    // Each of the team events above restarts the wait from the beginning.
    this.matchRobotCount = 0;
    this.matchRobotTime = between(...this.matchRobotRange);
  };

  /** Once a second. */
  checkMatchRobot = async (): Promise<void> => {
    const team = playerData.teamData.getTeam(TeamCopy);
    // Filling needs a leader who lets applicants in without asking and is not there as a helper
    // himself.
    const isOpen = this.isLeader && team?.approval === 0 && !this.isAssisting;
    const hasRoom = (team?.members?.length ?? 0) < teamKinds[TeamCopy].size;
    const isPossible = this.matchRobotTime > 0 && this.curLevel <= this.matchRobotLimitLevel;
    // A second that does not qualify is skipped, but the count is kept and goes on later.
    if (!isPossible || !isOpen || !hasRoom || openScreen()?.isInWar) return;
    this.matchRobotCount++;
    // With a wait of 30, the thirtieth second that qualifies sends the request.
    if (this.matchRobotCount < this.matchRobotTime) return;
    this.matchRobotCount = 0;
    // Disarmed before the request, so further ticks send nothing until a team event sets a new
    // wait.
    this.matchRobotTime = 0;
    const { code, data } = await gameApi.teamApi.reqRobotTeam(playerData.copyData.copyTeamServerId, TeamCopy);
    if (code === MsgCode.ERROR) showErrorTips((data as { errorCode?: number }).errorCode);
  };
}
