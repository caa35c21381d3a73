import { joinableLevel, teamKinds } from '#features/teams/kinds';
import type { FighterRecord } from '#messages/records/fight-record';
import type { TeamCopyWin } from '#messages/records/team-copy';
import { uint64ToNumber } from '#messages/uint64';
import { contextOf } from '#server/context';
import { clearedOf, gradeOf, type Level, levelOf, levelsOf, type Visit, type Way } from '#server/copies';
import { cardsOf, dealCards } from '#server/copies/reward-cards';
import { type Context, type Feature, refuse, serve, type World } from '#server/feature';
import { fighterOf } from '#server/fight-records';
import { type Cost, giveAll, held } from '#server/items';
import { guestFor } from '#server/people/team-mates';
import {
  changeExtra,
  enterTeam,
  findTeam,
  hasRoom,
  isFull,
  leaveTeam,
  type Member,
  memberOf,
  openTeam,
  playersOf,
  type Team,
  teamOf,
  teamsFor,
} from '#server/people/teams';
import { isTownsman } from '#server/people/townsfolk';
import type { Player } from '#server/players';
import { everywhere } from '#server/shared';
import { tables } from '#server/tables';
import { timer } from '#server/timers';
import { ErrorCodes } from '#startup/error-utils';
import { CopyType } from '#state/public-def/copies';
import { CycleOperType } from '#state/public-def/counters';
import { CommonTeamType, TeamBroadcastType, TeamExitReason } from '#state/public-def/cross-server';
import { Functions } from '#state/public-def/functions';

const { CopyTypeTeam } = CopyType;
const { TeamCopy } = CommonTeamType;
const { Day0_Team_Assist } = CycleOperType;

declare module '#server/people/teams' {
  interface Team {
    /** The leader looks for further members. */
    isMatching?: boolean;
    /** The timer of that runs. */
    isSearching?: boolean;
    /** What all members fight; `since` in server seconds. */
    fight?: { level: number; since: number; fightList: FighterRecord[] };
  }
  interface Member {
    /** Comes only to help: without a ticket, and for a reward of its own. */
    isHelper?: boolean;
    /** He had a ticket when he last did something. */
    hadTicket?: boolean;
  }
}

declare module '#server/copies' {
  interface Visit {
    /** How his team has won; he is told until he has fetched his rewards. */
    win?: TeamCopyWin;
    /** Members beside him. */
    mates?: number;
    /** He knows of the fight. */
    hasCome?: boolean;
  }
}

const ownTeam = (player: Player, world: World): Team =>
  teamOf(world, TeamCopy, player) ?? refuse('in no such team', ErrorCodes.common_team_not_exist);

function ledTeam(player: Player, world: World): Team {
  const team = ownTeam(player, world);
  return team.leader === player.id ? team : refuse('only the leader can do that');
}

function create(player: Player, level: number, world: World): Team {
  levelOf(player, CopyTypeTeam, level);
  return openTeam(world, TeamCopy, player, level);
}

/** Who has no ticket sees that he only helps. A leader needs somebody who can be helped; else he has to get one. */
function tellStatus(world: World, { isMatching, members, leader }: Team, player: Player): void {
  const isPaid = members.some(member => member.id !== leader && !helps(world, member));
  const isHelping = (member: Member) =>
    member.id === leader && !isPaid ? !!member.isHelper : helps(world, member);
  contextOf(player).push('onTeamCopyMatchingStatus', {
    matchStatus: Number(!!isMatching),
    assistInfoList: members.map(member => ({
      memberId: member.id,
      assistStatus: Number(isHelping(member)),
    })),
  });
}

const tellAll = (world: World, team: Team): void => {
  for (const player of playersOf(world, team)) tellStatus(world, team, player);
};

// Finding each other

/** Seconds from one member that is found to the next. */
const SEARCH = 3;

function beginSearch(world: World, team: Team): void {
  if (team.isSearching) return;
  team.isSearching = true;
  world.after(SEARCH, search, { id: team.id });
}

const search = timer('a team looks for members', (world, { id }: { id: number }) => {
  const team = findTeam(world, everywhere, id);
  if (!team) return;
  team.isSearching = false;
  if (!team.isMatching || isFull(team)) return;
  const other = teamsFor(world, TeamCopy, world.players.find(team.leader)!).find(each => fits(team, each));
  if (other) {
    for (const player of playersOf(world, other)) {
      leaveTeam(world, other, player.id);
      enterTeam(world, team, player);
    }
  } else {
    const guest = guestFor(world, team);
    if (guest) enterTeam(world, team, guest);
  }
  beginSearch(world, team);
});

const fits = (team: Team, other: Team): boolean =>
  other !== team &&
  !!other.isMatching &&
  other.extra.copyLevel === team.extra.copyLevel &&
  other.members.every(({ isMirror }) => !isMirror) &&
  other.members.length + team.members.length <= teamKinds[TeamCopy].size;

/** Townsfolk follow an invitation; others find it in their chat. */
const follow = timer(
  'somebody follows an invitation',
  (world, { id, guestId }: Record<'id' | 'guestId', number>) => {
    const team = findTeam(world, everywhere, id);
    const guest = world.players.find(guestId)!;
    if (!team || isFull(team) || memberOf(team, guestId)) return;
    const own = teamOf(world, TeamCopy, guest);
    if (own) leaveTeam(world, own, guestId);
    enterTeam(world, team, guest);
  },
);

// Fighting

const copy = tables.copyRef.find(({ id }) => id === CopyTypeTeam)!;
const ticket = copy.item!;
/** Seconds of a fight. */
const longest = copy.Ttime!;

/** Victories of his teams for which he has yet to be paid. */
const winsOf = ({ teamVisits = [] }: Player): Visit[] => teamVisits.filter(({ win }) => win);

/** Those that he will still pay for are no longer his. */
const ticketsOf = (player: Player): number =>
  held(player, ticket) - winsOf(player).filter(({ isHelper }) => !isHelper).length;

/** Copies of players always help, and so does who has no ticket. Townsfolk never run out of them. */
const helps = (world: World, { id, isHelper, isMirror }: Member): boolean => {
  const player = world.players.find(id)!;
  return !!isMirror || !!isHelper || (!isTownsman(player) && ticketsOf(player) <= 0);
};

/** In a team a new player may begin with its second level, also when he comes to lead it. */
const checkLevel = (player: Player, level: number): void =>
  void levelOf(player, CopyTypeTeam, level, joinableLevel(clearedOf(player, CopyTypeTeam)));

/** One player alone is a team as well. */
function begin(player: Player, team: Team | undefined, level: number, context: Context): FighterRecord[] {
  if (team) checkLevel(player, level);
  else levelOf(player, CopyTypeTeam, level);
  const since = context.now;
  const members: Member[] = team?.members ?? [{ id: player.id, isReady: true, seat: 1, since }];
  if (team && team.extra.copyLevel !== level) refuse('the team has chosen another level');
  if (members.some(({ id, isReady }) => !isReady && id !== player.id)) refuse('somebody is not ready');
  if (members.every(member => helps(context, member)))
    refuse('nobody has a ticket', ErrorCodes.bag_item_not_enough);
  const fightList = members.map(({ id }) => fighterOf(id, context)!);
  if (team) Object.assign(team, { fight: { level, since, fightList }, isMatching: false });
  for (const member of members) {
    if (member.isMirror) continue;
    const mate = context.players.find(member.id)!;
    const visit: Visit = {
      copyType: CopyTypeTeam,
      level,
      since,
      kills: {},
      mates: members.length - 1,
      // The others have won when the leader says so.
      isPassed: member.id === player.id,
      isHelper: helps(context, member),
    };
    mate.teamVisits = [...winsOf(mate), visit];
  }
  return fightList;
}

/** His line was broken when the others were called to a fight that may still be on. */
function hasMissed({ id, teamVisits }: Player, { fight, leader }: Team, { now }: Context): boolean {
  const visit = teamVisits?.at(-1);
  const isOn = !!fight && now < fight.since + longest;
  return isOn && leader !== id && visit?.since === fight.since && !visit.hasCome;
}

/** The leader has won: all others may fetch their rewards. */
function tellWin(player: Player, { fightTime = 0, memberList = [] }: Way, context: Context): void {
  const team = teamOf(context, TeamCopy, player);
  const { fight } = team ?? {};
  if (team?.leader !== player.id || !fight) return;
  delete team.fight;
  const damageOf = (id?: number) =>
    uint64ToNumber(memberList.find(({ playerId }) => playerId === id)?.hurtDamage ?? 0);
  const win: TeamCopyWin = {
    copyType: CopyTypeTeam,
    copyLevel: fight.level,
    scoreLevel: player.info.copyScore![CopyTypeTeam],
    fightTime,
    memberFightInfo: fight.fightList.map(playerInfo => ({ playerInfo, hurtDamage: damageOf(playerInfo.id) })),
  };
  for (const mate of playersOf(context, team)) {
    const visit = mate.teamVisits?.at(-1);
    if (visit?.since !== fight.since || visit.isPassed || isTownsman(mate)) continue;
    Object.assign(visit, { isPassed: true, passedAt: context.now, win });
    contextOf(mate).push('onTeamCopyLeaderCheck', win);
  }
}

// Rewards

/** In units of 100,000: for each grade above the last, and for each member beside the player. */
const GRADE_BONUS = 5000;
const MATE_BONUS = 5000;
const LAST_GRADE = 6;
/** Of what may be won beside the base rewards, and of the special ones that drop from some level on. */
const LUCK = 50_000;
const SPECIAL_LUCK = 20_000;

function rewards({ player, copy, row, level, context, visit }: Level): Cost[] {
  delete player.cards;
  if (visit?.isHelper) return [];
  const lucky = (row.showReward ?? []).filter(() => context.random.hits(LUCK));
  if (level > clearedOf(player, CopyTypeTeam)) return [...row.award, ...lucky, ...(row.SPReward ?? [])];
  const special = levelsOf(CopyTypeTeam)
    .slice(0, level)
    .findLast(({ SPReward }) => SPReward)?.SPReward;
  const drops = context.random.hits(SPECIAL_LUCK) ? (special ?? []) : [];
  const grade = visit
    ? gradeOf(visit, copy, context.now)
    : (player.info.copyScore?.[CopyTypeTeam] ?? LAST_GRADE);
  const baseAdd = GRADE_BONUS * (LAST_GRADE - grade);
  const teamAdd = MATE_BONUS * (visit?.mates ?? 0);
  return [...dealCards(player, context, CopyTypeTeam, row.award, { baseAdd, teamAdd }), ...lucky, ...drops];
}

/** Helpers are paid a few times a day. */
function payHelper(player: Player) {
  const { TeamCopyHelpReward, TeamCopyHelpRewardMax } = tables.copyParamRef;
  const count = player.cycles[Day0_Team_Assist] ?? 0;
  if (count >= TeamCopyHelpRewardMax) return [];
  player.cycles[Day0_Team_Assist] = count + 1;
  return giveAll(player, TeamCopyHelpReward);
}

/** The copy that three players fight together, each on his own client. */
export default {
  entered(player, context) {
    const team = teamOf(context, TeamCopy, player);
    if (team) tellStatus(context, team, player);
    if (team && hasMissed(player, team, context)) {
      const { Channel: broadcastType } = TeamBroadcastType;
      context.push('onTeamBroadcast', { teamType: TeamCopy, broadcastType, broadcastData: 'startFight' });
    }
    let tickets = held(player, ticket);
    for (const visit of winsOf(player)) {
      // Who has spent his tickets elsewhere has only helped.
      visit.isHelper ||= tickets-- <= 0;
      context.push('onTeamCopyLeaderCheck', visit.win!);
    }
  },
  /** With his first ticket a helper becomes a fighter, and with the last one it is the other way round. */
  answered(player, context) {
    const team = teamOf(context, TeamCopy, player);
    const member = team && memberOf(team, player.id);
    const hasTicket = ticketsOf(player) > 0;
    if (!member || member.hadTicket === hasTicket) return;
    member.hadTicket = hasTicket;
    tellAll(context, team);
  },
  teamChanged(team, world) {
    if (team.type !== TeamCopy) return;
    if (isFull(team)) team.isMatching = false;
    tellAll(world, team);
  },
  copies: {
    [CopyTypeTeam]: {
      enter: () => refuse('teams have an entrance of their own'),
      price: ({ visit }) => (visit?.isHelper ? [] : [[ticket, 1]]),
      rewards,
      ended({ player, context, visit }, way, reply) {
        if (visit) tellWin(player, way, context);
        const assistRewards = visit?.isHelper ? payHelper(player) : undefined;
        const assistCount = player.cycles[Day0_Team_Assist] ?? 0;
        return { ...reply, ...cardsOf(player), assistRewards, assistCount };
      },
    },
  },
  needs: Functions.TEAM_COPY,
  services: [
    serve('connector.copyHandler.teamEnterCopy', (player, { copyType, copyLevel }, context) => {
      if (copyType !== CopyTypeTeam) refuse('no copy for teams');
      const team = teamOf(context, TeamCopy, player);
      if (!team || team.leader === player.id) return { fightList: begin(player, team, copyLevel, context) };
      if (team.fight?.level !== copyLevel) refuse('the leader has not begun');
      const visit = player.teamVisits?.at(-1);
      if (visit?.since === team.fight.since) visit.hasCome = true;
      return { fightList: team.fight.fightList };
    }),
    serve('cross.crossTeamHandler.teamCopyCreate', (player, { copyLevel }, context) => {
      create(player, copyLevel, context);
      return {};
    }),
    // Without a target the leader only wants to write an invitation into the chat.
    serve('cross.crossTeamHandler.teamCopyInvite', (player, { copyLevel, targetId }, context) => {
      const team = teamOf(context, TeamCopy, player) ?? create(player, copyLevel, context);
      const guest = targetId === 0 ? player : (context.players.find(targetId) ?? refuse('nobody to invite'));
      if (!hasRoom(context, team, guest)) refuse('the team is full', ErrorCodes.common_team_member_max);
      if (guest === player) return {};
      if (!team.invited.includes(guest.id)) team.invited.push(guest.id);
      if (isTownsman(guest)) context.after(SEARCH, follow, { id: team.id, guestId: guest.id });
      return {};
    }),
    serve('cross.crossTeamHandler.teamCopyMatch', (player, { isCancel }, context) => {
      const team = ledTeam(player, context);
      if (isFull(team)) refuse('the team is full', ErrorCodes.common_team_member_max);
      team.isMatching = isCancel !== 1;
      if (team.isMatching) beginSearch(context, team);
      tellAll(context, team);
      return {};
    }),
    serve('cross.crossTeamHandler.teamCopyChangeAssist', (player, { status }, context) => {
      const team = ownTeam(player, context);
      const others = team.members.filter(({ id }) => id !== player.id);
      if (status === 1 && others.every(member => helps(context, member))) refuse('somebody has to be helped');
      if (status !== 1 && held(player, ticket) === 0) refuse('no ticket', ErrorCodes.bag_item_not_enough);
      memberOf(team, player.id)!.isHelper = status === 1;
      tellAll(context, team);
      return {};
    }),
    // Who has not come so far has to leave the team; the leader can ask first who that would be.
    serve('cross.crossTeamHandler.teamCopyChangeCopyLevel', (player, { copyLevel, isCheck }, context) => {
      const team = ledTeam(player, context);
      checkLevel(player, copyLevel);
      if (team.isMatching) refuse('others are on their way for the old level');
      const left = playersOf(context, team).filter(
        mate =>
          mate !== player && !isTownsman(mate) && copyLevel > joinableLevel(clearedOf(mate, CopyTypeTeam)),
      );
      const quickMemberList = left.map(({ id }) => id);
      if (isCheck !== 1) {
        for (const id of quickMemberList) leaveTeam(context, team, id, TeamExitReason.KickTeam);
        changeExtra(context, team, { copyLevel });
      }
      return { quickMemberList, copyLevel };
    }),
  ],
} satisfies Feature;
