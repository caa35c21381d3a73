/*
 * Serves the requests with which players form small teams: listing, opening, applying, inviting,
 * chatting, handing over and leaving. Each handler first finds the kind of team and the player's
 * place in it, refuses what does not fit, and then lets the shared team functions change the team
 * and tell its members. Apart from clearing applications, every request is answered alike under
 * the area's and the cross server's names. Logging out starts a timer that gives up the seat
 * unless the player has come back, and some requests bring in townsfolk to fill the lists or the
 * seats.
 */
import { teamKinds } from '#features/teams/kinds';
import type { ChatRecord } from '#messages/records/chat';
import { contextOf } from '#server/context';
import { type Context, type Feature, refuse, type Service, serve } from '#server/feature';
import { talkWith } from '#server/people/chat';
import { enliven, fillHall } from '#server/people/team-mates';
import {
  broadcast,
  checkEntry,
  dismissTeam,
  dropApplies,
  enterTeam,
  entryFault,
  isFull,
  knownTo,
  lead,
  leaveTeam,
  memberOf,
  openTeam,
  recordOf,
  say,
  setReady,
  type Team,
  teamOf,
  teamsFor,
  tell,
  withdraw,
} from '#server/people/teams';
import { townsfolkOf } from '#server/people/townsfolk';
import { type Player, showOf } from '#server/players';
import { timer } from '#server/timers';
import { ErrorCodes } from '#startup/error-utils';
import { cardOf, cardText } from '#state/chat-cards';
import { isRecording } from '#state/chat-voice';
import { ChannelType, ChatMsgType } from '#state/public-def/chat';
import { FubenType } from '#state/public-def/copies';
import { CommonTeamType, TeamBroadcastType, TeamExitReason } from '#state/public-def/cross-server';

/** Seconds for which a seat waits for a member whose connection is lost. */
const SEAT_KEPT = 300;
/** Seconds for which an invitation in the chat is good. */
const INVITED_FOR = 300;
/** Of what a member says, and of the words that modes send. */
const LONGEST = 200;

/**
 * A player can be in one team of each kind, so whatever concerns him as a whole walks through this
 * list.
 */
const types = Object.values(CommonTeamType);

/**
 * Turns the bare number from a client into a known kind. As refuse does not return, callers can
 * rely on the result.
 */
function typeOf({ teamType }: { teamType: number }): CommonTeamType {
  return types.find(type => type === teamType) ?? refuse('no such kind of team', ErrorCodes.invalid_input);
}

type Asked = { teamType: number };

function ownTeam(player: Player, body: Asked, context: Context): Team {
  return teamOf(context, typeOf(body), player) ?? refuse('in no such team', ErrorCodes.common_team_not_exist);
}

/**
 * Guards what only the leader may do. Being in no such team is refused first, with a code of its
 * own.
 */
function ledTeam(player: Player, body: Asked, context: Context): Team {
  const team = ownTeam(player, body, context);
  return team.leader === player.id ? team : refuse('only the leader can do that');
}

/**
 * Entry is checked before anything is changed, so a refused player leaves no trace. With approval
 * at 0, or for an invited player, he is in at once; otherwise his id waits in applies for the
 * leader.
 */
function apply(player: Player, team: Team, isInvited: boolean, context: Context): void {
  checkEntry(context, team, player);
  if (team.approval === 0 || isInvited) {
    enterTeam(context, team, player);
    return;
  }
  if (team.applies.includes(player.id)) refuse('applied already', ErrorCodes.common_team_exist_apply);
  team.applies.push(player.id);
  tell(context, team, 'onTeamApplyUpdate', {});
  enliven(context, team);
}

/** Called by a member's card in their private chat, or as the leader's request had it. */
function isInvited(team: Team, player: Player, { now }: Context): boolean {
  if (team.invited.includes(player.id)) return true;
  // Only lines that a member wrote himself count, and only while they are fresh: with now at 1300,
  // a card from 1000 is still good and one from 999 is not. A line without a time counts as
  // written at 0.
  const calls = team.members.flatMap(({ id }) =>
    (talkWith(player, id)?.said ?? []).filter(
      ({ fromId, dtMill = 0 }) => fromId === id && dtMill + INVITED_FOR >= now,
    ),
  );
  return calls.some(({ content }) => {
    const card = cardOf(content);
    // From the chat, only a fishing card for this very team lets somebody in; other invitations
    // have to stand in team.invited.
    const isToFish = card?.type === ChatMsgType.FISHING && team.type === CommonTeamType.CrossFishPlay;
    return isToFish && card.fishingData?.teamId === team.id;
  });
}

/** A text or a voice of the chat record that a client sends, whole as the others get it. */
function lineIn(data: string, speaker: Player): { content: string; voice?: string } {
  // The client can send any JSON, so each field stays unknown until it is checked, and the whole
  // may be null.
  let line: Partial<Record<keyof ChatRecord, unknown>> | null = null;
  try {
    line = JSON.parse(data);
  } catch {
    refuse('no JSON');
  }
  // JSON such as null or 7 is valid but has no fields. Everything is then undefined, and the check
  // of the speaker below refuses it.
  const { content, voice, fromId, dtMill, showInfo } = line ?? {};
  const { id, name } = (showInfo ?? {}) as { id?: unknown; name?: unknown };
  // The id stands in the record twice and the name once; all three must be the speaker's, or one
  // member could speak as another.
  const isOwn = fromId === speaker.id && id === speaker.id && name === speaker.info.name;
  if (!isOwn || typeof dtMill !== 'number') refuse('does not tell who speaks');
  // A voice wins over any text, which is dropped. An empty voice counts as none, while an empty
  // array does not and is refused as no recording.
  if (voice)
    return typeof voice === 'string' && isRecording(voice) ? { content: '', voice } : refuse('no recording');
  // A text of 200 characters passes and one of 201 does not. Blank text is refused, but spaces
  // around a real one are kept.
  if (typeof content !== 'string' || content.trim() === '' || content.length > LONGEST) refuse('no text');
  return isCard(content) ? refuse('cards are for other channels') : { content };
}

/**
 * A card is JSON with a numeric type. Ordinary text mostly fails to parse and so is no card; a
 * plain 7 parses but has no type.
 */
function isCard(content: string): boolean {
  try {
    return typeof JSON.parse(content)?.type === 'number';
  } catch {
    return false;
  }
}

const lostSeat = timer('a seat in a team is given up', (world, lost: { id: number; leftTime: number }) => {
  // The time of leaving tells which absence this timer belongs to. Who leaves at 0, returns at 200
  // and leaves again at 250 is passed over at 300, and loses his seat at 550 by the second timer.
  const player = world.players.find(lost.id)!;
  // He may have come back, and even have left again.
  if (world.isHere(player) || player.leftTime !== lost.leftTime) return;
  for (const type of types) {
    const team = teamOf(world, type, player);
    if (team) leaveTeam(world, team, player.id, TeamExitReason.Offline);
    else withdraw(world, type, player);
  }
});

/**
 * Runs through all kinds, since the player may have mates in several teams at once. Kinds in which
 * he has no team are skipped.
 */
function tellMates(player: Player, name: 'onTeamMemberLogin' | 'onTeamMemberLogout', context: Context): void {
  for (const type of types) {
    const team = teamOf(context, type, player);
    if (team) tell(context, team, name, {});
  }
}

/**
 * The method names are taken from the area's routes, so a misspelt one does not compile. Those
 * that begin with teamChallenge are left out and cannot be passed to both.
 */
type Method =
  Extract<Service['route'], `area.teamHandler.${string}`> extends `area.teamHandler.${infer M}`
    ? Exclude<M, `teamChallenge${string}`>
    : never;

/** The cross server and that of the area do the same: where a team lives hangs on its kind alone. */
function both<M extends Method>(
  method: M,
  answer: Parameters<typeof serve<`area.teamHandler.${M}`>>[1],
): Service[] {
  return [
    serve(`area.teamHandler.${method}`, answer),
    serve(`cross.crossTeamHandler.${method}`, answer as never),
  ];
}

/** Townsfolk tell in the chat of a team that everybody can join. */
function invitation(player: Player, context: Context): string | undefined {
  const type = CommonTeamType.TeamCopy;
  // The hall is filled before it is searched, so that there can be a team to invite to. If none is
  // open with a free seat, there is no invitation.
  fillHall(context, type, player);
  const team = teamsFor(context, type, player).find(each => each.approval === 0 && !isFull(each));
  if (!team) return undefined;
  const { id: teamId, members, extra } = team;
  const places = { num: members.length, maxNum: teamKinds[type].size };
  const expireTime = context.now + INVITED_FOR;
  const data = { type: FubenType.team, lv: extra.copyLevel, teamId, ...places, expireTime };
  return cardText(ChatMsgType.COPY_INVITE, { data });
}

/** Small teams for all modes that are played together. */
export default {
  entered: (player, context) => tellMates(player, 'onTeamMemberLogin', context),
  leave(player, context) {
    // The time of leaving must already be set when this runs, because the timer later compares it
    // with the player's.
    const { id, leftTime } = player;
    tellMates(player, 'onTeamMemberLogout', context);
    // Also for who is in no team: a leader may still accept his application.
    context.after(SEAT_KEPT, lostSeat, { id, leftTime });
  },
  answered(player, context) {
    for (const type of types) {
      const team = teamOf(context, type, player);
      if (team) enliven(context, team);
    }
  },
  gossip: [{ channel: ChannelType.TEAM, text: invitation }],
  services: [
    ...both('getTeamList', (player, body, context) => {
      const type = typeOf(body);
      fillHall(context, type, player);
      return { teamList: teamsFor(context, type, player).map(team => recordOf(context, team, player)) };
    }),
    ...both('getSelfTeamList', (player, body, context) => {
      // Being in no team is an ordinary answer here, an empty reply, and not a refusal as in
      // ownTeam.
      const team = teamOf(context, typeOf(body), player);
      return team ? { own: knownTo(context, team, player), chats: team.chats } : {};
    }),
    ...both('createTeam', (player, body, context) => {
      openTeam(context, typeOf(body), player);
      return {};
    }),
    ...both('applyTeam', (player, body, context) => {
      // Searched only among the teams meant for this player, so any other id looks to him like a
      // team that does not exist.
      const team = teamsFor(context, typeOf(body), player).find(({ id }) => id === body.teamId);
      if (!team) refuse('no such team', ErrorCodes.common_team_not_exist);
      // The client's word that he was invited is not enough. Without a matching invitation he
      // applies like everybody else.
      apply(player, team, body.fromInvite === 1 && isInvited(team, player, context), context);
      return {};
    }),
    ...both('quickApplyTeam', (player, body, context) => {
      const type = typeOf(body);
      fillHall(context, type, player);
      // entryFault only reports what stands in the way, so unsuitable teams can be skipped where
      // checkEntry would refuse the whole request.
      const open = teamsFor(context, type, player).filter(team => !entryFault(context, team, player));
      // Where nobody has to agree first.
      const [team] = open.sort((a, b) => a.approval - b.approval);
      if (!team) refuse('no team has room', ErrorCodes.common_team_not_exist);
      apply(player, team, false, context);
      return {};
    }),
    ...both('auditTeam', (player, body, context) => {
      const team = ledTeam(player, body, context);
      const { applyId, auditPass } = body;
      if (!team.applies.includes(applyId)) refuse('has not applied');
      const applicant = context.players.find(applyId)!;
      if (auditPass === 1) {
        // Checked again, because the team may have filled up or changed since he applied.
        checkEntry(context, team, applicant);
        enterTeam(context, team, applicant);
        return {};
      }
      team.unwanted.push(applyId);
      dropApplies(context, team, [applyId]);
      return {};
    }),
    ...both('exitTeam', (player, body, context) => {
      leaveTeam(context, ownTeam(player, body, context), player.id);
      return {};
    }),
    ...both('kickTeam', (player, body, context) => {
      const team = ledTeam(player, body, context);
      const { kickId } = body;
      // The leader cannot throw himself out; for that there is exitTeam.
      if (kickId === player.id || !team.members.some(({ id }) => id === kickId)) refuse('no such member');
      team.unwanted.push(kickId);
      leaveTeam(context, team, kickId, TeamExitReason.KickTeam);
      return {};
    }),
    ...both('transferLeader', (player, body, context) => {
      const team = ledTeam(player, body, context);
      if (!memberOf(team, body.newLeaderId)) refuse('no such member');
      lead(context, team, body.newLeaderId);
      return {};
    }),
    ...both('inviteTeam', (player, body, context) => {
      const team = ownTeam(player, body, context);
      const target = context.players.find(body.targetId);
      // The target must be somebody for whom this team is on offer at all, or he could not find it
      // when he applies.
      if (!target || !teamsFor(context, team.type, target).includes(team)) refuse('nobody to invite');
      team.invited.push(target.id);
      const { type: teamType, id: teamId } = team;
      contextOf(target).push('onTeamMemberInvite', { teamType, teamId, inviter: showOf(player) });
      return {};
    }),
    ...both('readyTeam', (player, body, context) => {
      const team = ownTeam(player, body, context);
      // Any status but 1 means not ready. The member is surely found, since ownTeam has just found
      // the team by him.
      setReady(context, team, memberOf(team, player.id)!, body.readyStatus === 1);
      return {};
    }),
    ...both('approvalSettingTeam', (player, body, context) => {
      const team = ledTeam(player, body, context);
      // Whatever the client sends is brought down to 0 or 1, on which the order in quickApplyTeam
      // relies.
      team.approval = body.approval === 0 ? 0 : 1;
      tell(context, team, 'onTeamApprovalUpdate', {});
      return {};
    }),
    ...both('dismissTeam', (player, body, context) => {
      dismissTeam(context, ledTeam(player, body, context));
      return {};
    }),
    ...both('robotTeam', (player, body, context) => {
      const team = ledTeam(player, body, context);
      const others = townsfolkOf(context, player).filter(
        ({ id }) => !team.members.some(member => member.id === id),
      );
      if (isFull(team)) refuse('no free seat', ErrorCodes.common_team_member_max);
      // Stops when the team is full or no townsfolk are left, so it may end with free seats. Those
      // already in the team were taken out above, so nobody enters twice.
      while (!isFull(team) && others.length > 0) enterTeam(context, team, others.shift()!, true);
      return {};
    }),
    ...both('broadcastTeam', (player, body, context) => {
      const team = ownTeam(player, body, context);
      const { broadcastType: kind, broadcastData: data } = body;
      // Chat goes its own way: lineIn limits the text inside the record, so the limit for raw data
      // below does not apply to it.
      if (kind === TeamBroadcastType.Chat) {
        const { content, voice } = lineIn(data, player);
        say(context, team, player, content, voice);
        return {};
      }
      if (data.length > LONGEST) refuse('too long');
      // Called only for its refusal: a member who does not lead cannot send this kind.
      if (kind === TeamBroadcastType.MemberCancel) ledTeam(player, body, context);
      else if (kind !== TeamBroadcastType.Channel) refuse('no such broadcast', ErrorCodes.invalid_input);
      broadcast(context, team, kind as TeamBroadcastType, data);
      return {};
    }),
    serve('cross.crossTeamHandler.clearApply', (player, body, context) => {
      // Served under the cross server's name alone, unlike the requests above.
      const team = ledTeam(player, body, context);
      dropApplies(context, team, team.applies);
      return {};
    }),
  ],
} satisfies Feature;
