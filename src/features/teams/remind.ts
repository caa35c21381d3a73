import { gameApi, MsgCode } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { ports } from '#state/ports';
import { type CommonTeamType, TeamBroadcastType } from '#state/public-def/cross-server';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';

/** The leader asks the others to be ready, a member asks him to begin. All teams of the player share one pause. */
export function remind(teamType: CommonTeamType): void {
  const { copyData, teamData } = playerData;
  if (copyData.copyTipsCDEndTime >= getSecond()) {
    ports.viewManage.showTips('操作太频繁');
    return;
  }
  const { TeamCopyReadyCD, TeamCopyStartCD } = sysData.sysCopy.copyParamRef;
  const [word, pause] = teamData.isLeader(teamType) ? ['ready', TeamCopyReadyCD] : ['start', TeamCopyStartCD];
  const told = ({ code }: { code: MsgCode }) => {
    if (code !== MsgCode.OK) return;
    ports.viewManage.showTips('已提醒');
    copyData.copyTipsCDEndTime = getSecond() + pause;
  };
  const serverId = teamData.serverOf(teamType);
  gameApi.teamApi.reqBroadcastTeam(serverId, teamType, TeamBroadcastType.Channel, word, told);
}
