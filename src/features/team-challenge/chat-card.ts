/*
 * Draws a chat card that invites to a team challenge and handles its join button. A tap goes
 * through the checks in turn: expired card, boss nearby, already in a team, own invitation. Then
 * joinTeam asks the server, and goOn leads on if that succeeded. The type of the team decides
 * whether the way goes to an activity or to the function for challenges across servers.
 */
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { CardPanel } from '#features/chat/cards/card-panel';
import { leaveChatFor } from '#features/chat/cards/invitations';
import { joinTeam } from '#features/chat/cards/join-team';
import { ErrorCodes } from '#startup/error-utils';
import type { CardOf } from '#state/chat-cards';
import { playerData } from '#state/player-data';
import type { ChatMsgType } from '#state/public-def/chat';
import { CommonTeamType } from '#state/public-def/cross-server';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { bossIsNear, getSecond, setNodeGray } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { CHALLENGE_ACTIVITY } from './numbers';

const { TeamChallenge } = CommonTeamType;

const refusals = {
  [ErrorCodes.activity_start_fight]: '队伍已经进行战斗',
  [ErrorCodes.activity_level_not_open]: '前置难度未通关',
  [ErrorCodes.activity_not_team]: '队伍不存在',
  [ErrorCodes.activity_not_count]: '挑战次数不足',
};

const openActivity = (actId: number) =>
  leaveChatFor(() => void playerData.activityData.activityListView?.gotoActivity(actId));

/** Calls to a team that takes on a challenge. */
export class ChatTeamChallengeItem extends CardPanel<typeof ChatMsgType.TEAM_CHALLENGE> {
  desc = ref(Label);
  #card: CardOf<typeof ChatMsgType.TEAM_CHALLENGE> | undefined;

  draw(card: CardOf<typeof ChatMsgType.TEAM_CHALLENGE>): void {
    this.init(card);
  }

  init(card: CardOf<typeof ChatMsgType.TEAM_CHALLENGE>): void {
    this.#card = card;
    // `||` rather than `??`, so a difficulty of 0 also reads as 1.
    const name = sysData.sysActTeamChallenge.getDiffText(card.diff || 1);
    this.desc.text = `(${name})(${card.teamMember ?? 0}/2)`;
    // The gray is set when the card is drawn and not updated as time passes, so a tap checks the
    // expiry again.
    setNodeGray(this.node, this.#isOver());
  }

  #isOver(): boolean {
    // The second of expiry itself still counts as valid; without a card the time is 0 and it is
    // over.
    return (this.#card?.expireTime ?? 0) < getSecond();
  }

  async btnJoinClick(): Promise<void> {
    const { teamData: team, actId = 0 } = this.#card ?? {};
    if (!team || this.#isOver() || bossIsNear('接受邀请')) return;
    // Comes before the check for the leader, so that a leader who is in his team is led to the
    // activity instead of being ignored.
    if (playerData.teamData.isInTeam(TeamChallenge)) {
      openActivity(CHALLENGE_ACTIVITY);
      return;
    }
    if (team.leaderId === playerData.getPlayerId()) return;
    // Team and activity are read before the wait, so goOn gets those that were asked for even if
    // init sets another card meanwhile.
    const { serverId = 0, teamType = TeamChallenge, teamId = 0 } = team;
    if (await joinTeam(serverId, teamType as CommonTeamType, teamId, refusals)) goOn(teamType, actId);
  }
}

/** To where the team fights. */
function goOn(teamType: number, actId: number): void {
  // By now the player has joined; where the target is closed he gets a tip and the chat is not
  // left.
  const { sysFuncOpen } = sysData;
  if (teamType === TeamChallenge) {
    if (playerData.activityData.activityMap.has(actId)) openActivity(actId);
    else viewManage.showTips('组队挑战活动已结束');
  } else if (sysFuncOpen.isFuncOpenHomeEnter(Functions.CROSS_TEAM_CHALLENGE))
    leaveChatFor(() => sysFuncOpen.goHome(Functions.CROSS_TEAM_CHALLENGE));
  else viewManage.showTips('组队挑战活动未开放');
}
