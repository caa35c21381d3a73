import { playerData } from '#state/player-data';
import { getSecond } from '#state/utils';
import type { ActivityTeamChallengeView } from './screen/team-challenge-view';

/** Seconds for which an invitation is good. */
const INVITED_FOR = 300;

/** What an invitation to the player's team says. */
export function invitation({ curDiff: diff, teamCreateData, actId, teamType }: ActivityTeamChallengeView) {
  const teamMember = playerData.teamData.getTeam(teamType)?.members?.length ?? 0;
  const teamData = teamCreateData ?? undefined;
  return { diff, teamData, actId, expireTime: getSecond() + INVITED_FOR, teamMember, teamType };
}
