import { ErrorCodes, showErrorTips } from '#startup/error-utils';
import { gameApi, outcomeOf } from '#startup/game-api';
import type { CommonTeamType } from '#state/public-def/cross-server';

/** Of teams of any kind. */
const refusals = {
  [ErrorCodes.common_team_not_exist]: '队伍已解散',
  [ErrorCodes.common_team_exist_apply]: '已申请加入队伍',
  [ErrorCodes.common_team_member_max]: '队伍已满员',
};

/** Answers an invitation. Who is refused is told why: `texts` are for codes of the kind. */
export async function joinTeam(
  serverId: number,
  teamType: CommonTeamType,
  teamId: number,
  texts: Readonly<Record<number, string>> = {},
): Promise<boolean> {
  const result = await gameApi.teamApi.reqApplyTeam(serverId, teamType, teamId, 1);
  const outcome = outcomeOf(result);
  if (outcome === 'refused') showErrorTips(result.data?.errorCode, '无法加入队伍', { ...refusals, ...texts });
  return outcome === 'done';
}
