/*
 * Turns each push about teams into an event for the screens, once the player's own team has taken
 * in what the push tells. Each row of the events table names the event of a push, and the types
 * derive the payloads from it. Most handlers come from one maker, which gives the team data a pure
 * change to apply and a callback that tells the event. Broadcasts go another way: chat is parsed,
 * kept and then told as an ordinary chat message too.
 */
import type { PushName, PushOf } from '#messages/pushes';
import { ChatRecord } from '#messages/records/chat';
import type { OwnTeam, TeamMemberInfo } from '#messages/records/team';
import { readAs } from '#state/chat-cards';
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
/**
 * Turns the table round: the key is the event, and its payload is one notice with the type of the
 * push. A new row above therefore types its event as well.
 */
type TeamEvents = { [Name in keyof Told as Told[Name]]: [notice: PushOf<Name>] };

declare module '#state/event-payloads' {
  interface EventPayloads extends TeamEvents {}
}

const copyTeamLevel = () => copyLevelOf(playerData.teamData.getTeam(CommonTeamType.TeamCopy) ?? {});

/**
 * The same `own` back means that the push itself changes nothing; undefined means that the player
 * has no such team any more.
 */
type Change<Name extends keyof Told> = (own: OwnTeam, body: PushOf<Name>) => OwnTeam | undefined;

/** Whoever hears of an event finds the team as it is now. `change` gives what the push itself tells of it. */
function storedAndTold<Name extends keyof Told>(name: Name, change: Change<Name> = own => own) {
  return (body: PushOf<Name>): void => {
    const { teamType = 0 } = body;
    // Must be read before the change is handed over, or there would be nothing to compare the new
    // level with.
    const before = copyTeamLevel();
    playerData.teamData.follow(
      teamType as CommonTeamType,
      own => change(own, body),
      () => {
        overallEventTarget.emit(events[name], body as never);
        if (copyTeamLevel() !== before) overallEventTarget.emit('TeamCopyLevel');
      },
    );
  };
}

/** The team with one member put in, or out. */
function withMember(own: OwnTeam, memberId: number, ...entered: TeamMemberInfo[]): OwnTeam {
  const { team } = own;
  if (!team) return own;
  // Filtering comes first also for somebody who enters, so a repeated push replaces his entry: 5
  // and 7 with 7 entering again stay two members. With nobody in `entered` it is an exit.
  const others = team.members?.filter(({ id }) => id !== memberId) ?? [];
  return { ...own, team: { ...team, members: [...others, ...entered] } };
}

/** What a member said, as any other chat message. */
function lineOf({ teamType = 0, broadcastData = '' }: PushOf<'onTeamBroadcast'>): ChatRecord | undefined {
  try {
    const line = readAs(ChatRecord, JSON.parse(broadcastData));
    // The channel comes from the kind of team in the push and overrides whatever type the sender
    // wrote.
    return line && { ...line, type: teamChannel(teamType) };
  } catch {
    // Not from this game: nothing to show.
    return undefined;
  }
}

export const teamPushes = {
  onTeamOnCreate: storedAndTold('onTeamOnCreate'),
  onTeamMemberEnter: storedAndTold('onTeamMemberEnter', (own, { memberInfo }) =>
    memberInfo ? withMember(own, memberInfo.id ?? 0, memberInfo) : own,
  ),
  onTeamMemberExit: storedAndTold('onTeamMemberExit', (own, { memberId = 0 }) =>
    memberId === playerData.getPlayerId() ? undefined : withMember(own, memberId),
  ),
  onTeamOnRelease: storedAndTold('onTeamOnRelease', () => undefined),
  onTeamApplyUpdate: storedAndTold('onTeamApplyUpdate'),
  onTeamLeaderChange: storedAndTold('onTeamLeaderChange'),
  onTeamMemberReady: storedAndTold('onTeamMemberReady', (own, { memberId = 0, memberReady = 0 }) => ({
    ...own,
    extras: { ...own.extras, [memberId]: { ...own.extras?.[memberId], readyStatus: memberReady } },
  })),
  onTeamApprovalUpdate: storedAndTold('onTeamApprovalUpdate'),
  onTeamBroadcast(news) {
    const line = news.broadcastType === TeamBroadcastType.Chat ? lineOf(news) : undefined;
    // Kept before either event goes out, so a listener that reads the chat already finds the line.
    // Broadcasts that are no chat, or cannot be read, skip this but are still told as
    // CommonTeamBroadcast.
    if (line) playerData.teamData.addChat(news.teamType ?? 0, line);
    overallEventTarget.emit('CommonTeamBroadcast', news);
    if (line) overallEventTarget.emit('ChatUpdate', line);
  },
} satisfies Feature['pushes'];
