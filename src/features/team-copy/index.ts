import { hasTicket } from '#features/copies/copy-data';
import type { TeamCopyWin } from '#messages/records/team-copy';
import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { FubenType } from '#state/public-def/copies';
import { Functions } from '#state/public-def/functions';

declare module '#state/event-payloads' {
  interface EventPayloads {
    onTeamCopyLeaderCheck: [record: TeamCopyWin];
  }
}

export default feature({
  dots: {
    [Functions.TEAM_COPY]: () =>
      hasTicket(FubenType.team) || playerData.copyData.getCopyTeamAddTicket().free > 0,
  },
  pushes: {
    onTeamCopyMatchingStatus({ matchStatus = 0, assistInfoList }) {
      const { copyData } = playerData;
      const hasChanged = copyData.copyTeamMatchStatus !== matchStatus;
      copyData.copyTeamMatchStatus = matchStatus;
      copyData.copyTeamAssistData = { assistInfoList };
      overallEventTarget.emit('TeamMemberAssist');
      if (hasChanged) overallEventTarget.emit('CopyTeamMatchStatus');
    },
    onTeamCopyLeaderCheck: record => overallEventTarget.emit('onTeamCopyLeaderCheck', record),
  },
});
