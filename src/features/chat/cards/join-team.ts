import { showErrorTips } from '#startup/error-utils';
import { gameApi, MsgCode } from '#startup/game-api';
import type { CommonTeamType } from '#state/public-def/cross-server';

/** Answers an invitation; false when the player is told why he cannot join. `texts` are for codes of the kind. */
export function joinTeam(
  serverId: number,
  teamType: CommonTeamType,
  teamId: number,
  texts: Readonly<Record<number, string>> = {},
): Promise<boolean> {
  return new Promise(resolve =>
    gameApi.teamApi.reqApplyTeam(serverId, teamType, teamId, 1, ({ code, data }) => {
      if (code !== MsgCode.OK) showErrorTips(data?.errorCode, '无法加入队伍', texts);
      resolve(code === MsgCode.OK);
    }),
  );
}
