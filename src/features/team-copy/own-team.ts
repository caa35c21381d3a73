import { teamKinds } from '#features/teams/kinds';
import type { TeamMemberInfo } from '#messages/records/team';
import { playerData } from '#state/player-data';
import { CommonTeamType } from '#state/public-def/cross-server';

const { TeamCopy } = CommonTeamType;

// The player's team for the copy, as the server has last told of it.

export const isInTeam = (): boolean => playerData.teamData.isInTeam(TeamCopy);

/** So does who is alone. */
export const isLeading = (): boolean => !isInTeam() || playerData.teamData.isLeader(TeamCopy);

/** At least the player himself. */
export function membersOf(): readonly TeamMemberInfo[] {
  return playerData.teamData.getTeam(TeamCopy)?.members ?? [playerData.getPlayerShow()];
}

export const isFull = (): boolean => membersOf().length >= teamKinds[TeamCopy].size;

/** Of the player, or of another member. */
export const isReady = (id = playerData.getPlayerId()): boolean =>
  playerData.teamData.getExtraInfo(TeamCopy, id)?.readyStatus === 1;
