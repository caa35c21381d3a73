import { ErrorCodes, showErrorTips } from '#startup/error-utils';
import { gameApi, MsgCode } from '#startup/game-api';
import type { CommonTeamType } from '#state/public-def/cross-server';

/** Of teams of any kind. */
const refusals = {
  [ErrorCodes.common_team_not_exist]: '队伍已解散',
  [ErrorCodes.common_team_exist_apply]: '已申请加入队伍',
  [ErrorCodes.common_team_member_max]: '队伍已满员',
};

/** Answers an invitation; false when the player is told why he cannot join. `texts` are for codes of the kind. */
export function joinTeam(
  serverId: number,
  teamType: CommonTeamType,
  teamId: number,
  texts: Readonly<Record<number, string>> = {},
): Promise<boolean> {
  return new Promise(resolve =>
    gameApi.teamApi.reqApplyTeam(serverId, teamType, teamId, 1, ({ code, data }) => {
      if (code !== MsgCode.OK) showErrorTips(data?.errorCode, '无法加入队伍', { ...refusals, ...texts });
      resolve(code === MsgCode.OK);
    }),
  );
}
