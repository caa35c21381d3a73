import { list, record, string, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { ChatRecord } from '#messages/records/chat';
import { OwnTeam, TeamRecord } from '#messages/records/team';

export const crossTeamHandler = handler('cross.crossTeamHandler', {
  // `serverId` is 0 for teams across servers: the same in every route.
  getTeamList: route({ serverId: uint32(1), teamType: uint32(2) }, { teamList: list(1, TeamRecord) }),
  // Without `own` the player is in no team of that kind. `chats` is what its members said last.
  getSelfTeamList: route(
    { serverId: uint32(1), teamType: uint32(2) },
    { own: record(1, OwnTeam), chats: list(2, ChatRecord) },
  ),
  createTeam: route({ serverId: uint32(1), teamType: uint32(2) }),
  robotTeam: route({ serverId: uint32(1), teamType: uint32(2) }),
  applyTeam: route({ serverId: uint32(1), teamType: uint32(2), teamId: uint32(3), fromInvite: uint32(4) }),
  quickApplyTeam: route({ serverId: uint32(1), teamType: uint32(2) }),
  auditTeam: route({ serverId: uint32(1), teamType: uint32(2), applyId: uint32(3), auditPass: uint32(4) }),
  exitTeam: route({ serverId: uint32(1), teamType: uint32(2) }),
  kickTeam: route({ serverId: uint32(1), teamType: uint32(2), kickId: uint32(3) }),
  transferLeader: route({ serverId: uint32(1), teamType: uint32(2), newLeaderId: uint32(3) }),
  inviteTeam: route({ serverId: uint32(1), teamType: uint32(2), targetId: uint32(3), targetSid: uint32(4) }),
  readyTeam: route({ serverId: uint32(1), teamType: uint32(2), readyStatus: uint32(3) }),
  approvalSettingTeam: route({ serverId: uint32(1), teamType: uint32(2), approval: uint32(3) }),
  dismissTeam: route({ serverId: uint32(1), teamType: uint32(2) }),
  clearApply: route({ serverId: uint32(1), teamType: uint32(2) }),
  // `broadcastData` is a word or the JSON text of a chat record.
  broadcastTeam: route({
    serverId: uint32(1),
    teamType: uint32(2),
    broadcastType: uint32(3),
    broadcastData: string(4),
  }),
  teamChallengeRecruit: route({ copyLevel: uint32(1) }),
  teamChallengeExit: route({ activityId: uint32(1) }),
  teamCopyMatch: route({
    copyType: uint32(1),
    copyLevel: uint32(2),
    isCancel: uint32(3),
    isAssist: uint32(4),
  }),
  teamCopyCreate: route({ copyType: uint32(1), copyLevel: uint32(2) }),
  teamCopyInvite: route({
    copyType: uint32(1),
    copyLevel: uint32(2),
    targetId: uint32(3),
    targetServerId: uint32(4),
  }),
  teamCopyRecruit: route({ copyType: uint32(1), copyLevel: uint32(2) }),
  teamCopyChangeAssist: route({ status: uint32(1) }),
  // `isCheck` 1 only asks who could not follow: ids of players.
  teamCopyChangeCopyLevel: route(
    { copyLevel: uint32(1), isCheck: uint32(2) },
    { quickMemberList: list(1, uint32), copyLevel: uint32(2) },
  ),
});
