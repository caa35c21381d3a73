/*
 * Draws one place of the team as a member, an open place or nothing. CopyTeamMatchCom first calls
 * setData, then setAssist; taps open the friend list or ask the server to remove the member.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { TeamSeat } from '#features/teams/team-seat';
import type { PlayerShow } from '#messages/records/player-show';
import { gameApi } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { CommonTeamType } from '#state/public-def/cross-server';
import { viewManage } from '#ui/views/view-manage';

const { TeamCopy } = CommonTeamType;

/** A place in the team that goes to the copy. */
export class CopyTeamSeat extends TeamSeat {
  nodeAssist = ref(Node);
  btnKick = ref(Node);

  setData(member: PlayerShow | undefined, isInTeam: boolean): void {
    const { teamData } = playerData;
    const { id = 0 } = member ?? {};
    const isLeader = !!member && teamData.getTeam(TeamCopy)?.leader === id;
    // An empty place shows only in a team, where somebody can be invited into it.
    this.node.active = !!member || isInTeam;
    // Only the leader sees it, and not on his own seat.
    this.btnKick.active = !!member && teamData.isLeader(TeamCopy) && id !== playerData.getPlayerId();
    this.show(member, isLeader);
    if (!member) return;
    // The leader counts as ready whatever his readyStatus says.
    const isReady = isLeader || teamData.getExtraInfo(TeamCopy, id)?.readyStatus === 1;
    this.stone.state = !isInTeam || isReady ? 'ready' : 'waiting';
    this.nodeReady.active = isInTeam && isReady;
    this.nodeWaiting.active = isInTeam && !isReady;
  }

  setAssist(isAssisting: boolean): void {
    this.nodeAssist.active = isAssisting;
  }

  onClickInvite(): void {
    viewManage.open('view/team_copy/friend_invite', view => view.setData(playerData.copyData.copyTeamLv));
  }

  onClickKick(): void {
    gameApi.teamApi.reqKickTeam(playerData.teamData.serverOf(TeamCopy), TeamCopy, this.data?.id ?? 0);
  }
}
