import { Component } from '#engine/component';
import { teamKinds } from '#features/teams/kinds';
import type { PushOf } from '#messages/pushes';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { CommonTeamType, TeamBroadcastType } from '#state/public-def/cross-server';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';
import { getTipsDataById } from '#ui/common/windows/reminders';
import { viewManage } from '#ui/views/view-manage';
import { confirmByTips } from '#ui/widgets/confirm';
import { CHALLENGE_ACTIVITY } from '../numbers';
import type { ActivityTeamChallengeView } from './team-challenge-view';
import type { ActivityTCTeamView } from './team-view';

/** Rows of the window-tips table, by the word that one member sends to the others. */
const reminders: Readonly<Record<string, number>> = { ready: 80_008, start: 80_009 };
const TIMED = 80_006;
/** Seconds for which the player may do something else before he is reminded of his team. */
const PATIENCE = 30;

/** Where the team of that kind meets, if the player is there. */
function roomOf(teamType: CommonTeamType): ActivityTCTeamView | undefined {
  const room = viewManage.getViewByName<ActivityTCTeamView>('ActivityTCTeamView');
  // One that opens does not know its team at first.
  return room?._view?.teamType === teamType ? room : undefined;
}

/** Back to the team, wherever the player is. */
function goToChallenge(teamType: CommonTeamType): void {
  const isCross = teamType === CommonTeamType.CrossTeamChallenge;
  const name = isCross ? 'ActivityTCCrossServerView' : 'ActivityTeamChallengeView';
  const view = viewManage.getViewByName<ActivityTeamChallengeView>(name);
  const room = roomOf(teamType);
  if (view && room) room.onclickReady();
  else if (view) void view.checkTCSelfTeam();
  else if (isCross) sysData.sysFuncOpen.goHome(Functions.CROSS_TEAM_CHALLENGE);
  else void playerData.activityData.activityListView?.gotoActivity(CHALLENGE_ACTIVITY);
}

/** Reminds the player of his team for the challenge as long as the home screen lives. */
export class ActivityTCTeamSubscribeCom extends Component {
  teamType: CommonTeamType = CommonTeamType.TeamChallenge;
  /** Reminders that wait for their time. */
  startTips: { endTime: number; tips: string }[] = [];
  #isAsking = false;

  override start(): void {
    const on = overallEventTarget.onFor(this);
    on('CommonTeamBroadcast', this.onCommonTeamBroadcast);
    on('CommonTeamMemberEnter', ({ teamType }) => {
      const { size } = teamKinds[this.teamType];
      const members = playerData.teamData.getTeam(this.teamType)?.members ?? [];
      if (teamType === this.teamType && members.length >= size)
        this.#remindLater('队伍已满员，快去开始挑战吧！');
    });
    on('CommonTeamApplyUpdate', ({ teamType }) => {
      if (teamType === this.teamType && playerData.teamData.getApply(teamType).length > 0)
        this.#remindLater('有玩家申请加入你的极限挑战队伍。');
    });
    const forget = ({ teamType }: { teamType?: number }) => {
      if (teamType === this.teamType) this.startTips = [];
    };
    for (const event of ['CommonTeamOnCreate', 'CommonTeamOnRelease', 'CommonTeamMemberExit'] as const)
      on(event, forget);
    this.schedule(this.updateTime, 1);
  }

  get #isLeader(): boolean {
    return playerData.teamData.isLeader(this.teamType);
  }

  get #isReady(): boolean {
    return playerData.teamData.getExtraInfo(this.teamType, playerData.getPlayerId())?.readyStatus === 1;
  }

  onCommonTeamBroadcast = ({
    teamType,
    broadcastType,
    broadcastData = '',
  }: PushOf<'onTeamBroadcast'>): void => {
    if (teamType !== this.teamType || broadcastType !== TeamBroadcastType.Channel) return;
    const tipsId = reminders[broadcastData];
    const isForMe = broadcastData === 'ready' ? !this.#isLeader && !this.#isReady : this.#isLeader;
    if (tipsId && isForMe) this.#ask(tipsId);
  };

  #remindLater(tips: string): void {
    if (this.#isLeader && !roomOf(this.teamType))
      this.startTips.push({ endTime: getSecond() + PATIENCE, tips });
  }

  /** Once a second. One reminder stands for all that wait. */
  updateTime = (): void => {
    if (roomOf(this.teamType)) this.startTips = [];
    const due = this.startTips.find(({ endTime }) => endTime <= getSecond());
    if (!due || this.#isAsking) return;
    this.startTips = [];
    this.#ask(TIMED, due.tips);
  };

  /** Who does not want to be reminded is not taken there either. */
  #ask(tipsId: number, ...values: string[]): void {
    if (this.#isAsking || getTipsDataById(tipsId)) return;
    this.#isAsking = true;
    const closed = () => {
      this.#isAsking = false;
    };
    confirmByTips(tipsId, () => goToChallenge(this.teamType), { values, closed });
  }
}

/** The same for the challenge across servers. */
export class ActivityTCCrossServerSubCom extends ActivityTCTeamSubscribeCom {
  override start(): void {
    this.teamType = CommonTeamType.CrossTeamChallenge;
    super.start();
  }
}
