import type { PushName, PushOf } from '#messages/pushes';
import type { ChatRecord } from '#messages/records/chat';
import type { OwnTeam } from '#messages/records/team';
import type { Feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { CommonTeamType, TeamBroadcastType } from '#state/public-def/cross-server';
import { copyLevelOf, teamChannel } from './kinds';

/** Which push is told by which event. */
const events = {
  onTeamOnCreate: 'CommonTeamOnCreate',
  onTeamMemberEnter: 'CommonTeamMemberEnter',
  onTeamMemberExit: 'CommonTeamMemberExit',
  onTeamOnRelease: 'CommonTeamOnRelease',
  onTeamApplyUpdate: 'CommonTeamApplyUpdate',
  onTeamLeaderChange: 'CommonTeamLeaderChange',
  onTeamMemberReady: 'CommonTeamMemberReady',
  onTeamApprovalUpdate: 'CommonTeamApprovalUpdate',
  onTeamBroadcast: 'CommonTeamBroadcast',
} as const satisfies Partial<Record<PushName, string>>;

type Told = typeof events;
type TeamEvents = { [Name in keyof Told as Told[Name]]: [notice: PushOf<Name>] };

declare module '#state/event-payloads' {
  interface EventPayloads extends TeamEvents {}
}

interface News {
  teamType?: number;
  own?: OwnTeam;
}

const copyTeamLevel = () => copyLevelOf(playerData.teamData.getTeam(CommonTeamType.TeamCopy) ?? {});

/** Stored first: whoever hears of an event finds the team as it is now. */
function storedAndTold<Name extends keyof Told>(name: Name) {
  return (body: PushOf<Name>): void => {
    const { teamType = 0, own }: News = body;
    const before = copyTeamLevel();
    playerData.teamData.take(teamType, own);
    overallEventTarget.emit(events[name], body as never);
    if (copyTeamLevel() !== before) overallEventTarget.emit('TeamCopyLevel');
  };
}

const stored = ({ teamType = 0, own }: News): void => playerData.teamData.take(teamType, own);

/** What a member said, as any other chat message. */
function lineOf({ teamType = 0, broadcastData = '' }: PushOf<'onTeamBroadcast'>): ChatRecord | undefined {
  try {
    const line: unknown = JSON.parse(broadcastData);
    if (typeof line === 'object' && line) return { ...line, type: teamChannel(teamType) };
  } catch {
    // Not from this game: nothing to show.
  }
  return undefined;
}

export const teamPushes = {
  onTeamOnCreate: storedAndTold('onTeamOnCreate'),
  onTeamMemberEnter: storedAndTold('onTeamMemberEnter'),
  onTeamMemberExit: storedAndTold('onTeamMemberExit'),
  onTeamOnRelease: storedAndTold('onTeamOnRelease'),
  onTeamApplyUpdate: storedAndTold('onTeamApplyUpdate'),
  onTeamLeaderChange: storedAndTold('onTeamLeaderChange'),
  onTeamMemberReady: storedAndTold('onTeamMemberReady'),
  onTeamApprovalUpdate: storedAndTold('onTeamApprovalUpdate'),
  onTeamMemberLogout: stored,
  onTeamMemberLogin(news) {
    const { teamData } = playerData;
    const teamType = news.teamType as CommonTeamType;
    const isNew = !teamData.isInTeam(teamType);
    stored(news);
    if (news.memberId !== playerData.getPlayerId()) return;
    const memberInfo = news.own?.team?.members?.find(({ id }) => id === news.memberId);
    if (isNew) overallEventTarget.emit('CommonTeamMemberEnter', { teamType, memberInfo });
    // What was said meanwhile is missing.
    void teamData.reqSelfTeam(teamType, teamData.serverOf(teamType));
  },
  onTeamBroadcast(news) {
    const line = news.broadcastType === TeamBroadcastType.Chat ? lineOf(news) : undefined;
    if (line) playerData.teamData.addChat(news.teamType ?? 0, line);
    overallEventTarget.emit('CommonTeamBroadcast', news);
    if (line) overallEventTarget.emit('ChatUpdate', line);
  },
} satisfies Feature['pushes'];
