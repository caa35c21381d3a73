// A copy for teams. On the screen: 幽暗城池; in messages: guildHelper.

import { freeTickets, hasTicket } from '#features/copies/copy-data';
import type { TeamCopyWin } from '#messages/records/team-copy';
import { DRD } from '#state/drd';
import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { FbId, FubenType } from '#state/public-def/copies';
import { Functions } from '#state/public-def/functions';
import { getSecond } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { CopyTeamSubscribeCom } from './screen/copy-team-subscribe-com';

/**
 * Adds the events of this feature to the shared table of payloads, so that emitting and listening
 * are checked against the same types. An empty list means the event carries nothing, and listeners
 * read playerData instead.
 */
declare module '#state/event-payloads' {
  interface EventPayloads {
    onTeamCopyLeaderCheck: [record: TeamCopyWin];
    CopyTeamMatchStatus: [];
    CopyTeamRecruitSuccess: [];
    TeamMemberAssist: [];
    TeamMemberEnterFight: [];
    CopyTeamCurrentLevel: [level: number];
  }
}

export default feature({
  onHome: [CopyTeamSubscribeCom],
  opens: {
    [Functions.TEAM_COPY]() {
      // Leaves a view that is already there alone; opening it again would run init anew.
      if (viewManage.getViewByName('CopyTeamView')) return;
      viewManage.open(DRD.viewObject.copyTeamView, view => view.init(FubenType.team));
    },
  },
  dots: {
    // The dot shows for a ticket in hand as well as for a free one that can still be fetched.
    [Functions.TEAM_COPY]: () =>
      hasTicket(FubenType.team) || playerData.copyData.getCopyTeamAddTicket().free > 0,
  },
  hubModes: { [FbId.team]: { note: () => freeTickets(playerData.copyData.getCopyTeamAddTicket()) } },
  pushes: {
    onTeamCopyMatchingStatus({ matchStatus = 0, assistInfoList }) {
      const { copyData } = playerData;
      // Has to be compared before the next line overwrites the old status.
      const hasChanged = copyData.copyTeamMatchStatus !== matchStatus;
      copyData.copyTeamMatchStatus = matchStatus;
      copyData.copyTeamAssistData = { assistInfoList };
      // Goes out on each push, since the assists may change while the status stays the same. The
      // start time and the status event below are kept for real changes, so a repeated push does
      // not restart the search time.
      overallEventTarget.emit('TeamMemberAssist');
      if (!hasChanged) return;
      copyData.copyTeamMatchStart = getSecond();
      overallEventTarget.emit('CopyTeamMatchStatus');
    },
    onTeamCopyLeaderCheck: record => overallEventTarget.emit('onTeamCopyLeaderCheck', record),
  },
});
