import { joinableLevel, teamChannel, teamKinds } from '#features/teams/kinds';
import type { PushName, PushOf } from '#messages/pushes';
import type { ChatRecord } from '#messages/records/chat';
import type { OwnTeam, TeamRecord } from '#messages/records/team';
import { ErrorCodes } from '#startup/error-utils';
import { FubenType } from '#state/public-def/copies';
import { CommonTeamType, TeamBroadcastType, TeamExitReason } from '#state/public-def/cross-server';
import { contextOf } from '../context';
import { refuse, type World } from '../feature';
import { type Player, showOf } from '../players';
import { everywhere, shared } from '../shared';
import { withLastRecordings } from './chat';
import { isTownsman } from './townsfolk';

export interface Member {
  id: number;
  isReady: boolean;
  /** From 1. */
  seat: number;
  /** Server seconds at which he came. */
  since: number;
  /** A copy of the player, who knows nothing of it. */
  isMirror?: boolean;
}

/** What modes keep with their teams; the members are told of it. Features add their own. */
export interface TeamExtra {
  copyLevel: number;
}

export interface Team {
  readonly id: number;
  readonly type: CommonTeamType;
  /** 0 for teams across servers. */
  readonly serverId: number;
  leader: number;
  /** Server seconds since which he leads. */
  ledSince: number;
  /** 0: whoever applies is a member at once. */
  approval: number;
  /** What the mode keeps with the team; change it by `changeExtra`. */
  extra: TeamExtra;
  members: Member[];
  /** Server seconds at which somebody last left. */
  leftAt: number;
  /** Ids of players. */
  applies: number[];
  invited: number[];
  /** Whom the leader did not want; townsfolk know when to stay away. */
  unwanted: number[];
  /** Its townsfolk will do something soon. */
  isLively?: boolean;
  chats: ChatRecord[];
}

/** Lines of chat that a new member can read. */
const LINES = 30;

const halls = shared('teams', () => ({ list: [] as Team[], nextId: 1 }));

const homeOf = (type: CommonTeamType, player: Player) => (teamKinds[type].isCross ? everywhere : player);

/** All teams of a kind that the player could join. */
export function teamsFor(world: World, type: CommonTeamType, player: Player): Team[] {
  return halls(world, homeOf(type, player)).list.filter(team => team.type === type);
}

export function findTeam(world: World, home: { serverId: number }, id: number): Team | undefined {
  return halls(world, home).list.find(team => team.id === id);
}

export const memberOf = ({ members }: Team, id: number): Member | undefined =>
  members.find(member => member.id === id && !member.isMirror);

/** The team of that kind that the player is in. */
export function teamOf(world: World, type: CommonTeamType, player: Player): Team | undefined {
  return teamsFor(world, type, player).find(team => memberOf(team, player.id));
}

export const isFull = ({ members, type }: Team): boolean => members.length >= teamKinds[type].size;

/** Who gives his seat to a player: townsfolk only keep the teams of players company. */
function standIn(world: World, { leader, members }: Team, player: Player): Member | undefined {
  const isFolk = (id: number) => isTownsman(world.players.find(id)!);
  return isFolk(player.id) || isFolk(leader) ? undefined : members.findLast(({ id }) => isFolk(id));
}

export const hasRoom = (world: World, team: Team, player: Player): boolean =>
  !isFull(team) || !!standIn(world, team, player);

/** The members themselves, without copies. */
export function playersOf(world: World, team: Team): Player[] {
  return team.members.filter(({ isMirror }) => !isMirror).map(({ id }) => world.players.find(id)!);
}

/** With how strong he is: who applies is judged by it. */
function cardOf(world: World, id: number) {
  const player = world.players.find(id)!;
  return { ...showOf(player), fightScore: String(contextOf(player).totals().fightScore) };
}

/** As one of the players is told of it. */
export function recordOf(world: World, team: Team, player: Player): TeamRecord {
  const { id, leader, approval, extra } = team;
  const members = team.members.map(member => ({
    ...cardOf(world, member.id),
    friendType: player.friends?.includes(member.id) ? 1 : 0,
  }));
  return { id, leader, approval, members, extraInfo: JSON.stringify(extra) };
}

export function knownTo(world: World, team: Team, player: Player): OwnTeam {
  const { members, applies, leader } = team;
  return {
    team: recordOf(world, team, player),
    extras: Object.fromEntries(
      members.map(({ id, isReady, seat }) => [id, { readyStatus: Number(isReady), seatPos: seat }]),
    ),
    applies: leader === player.id ? applies.map(id => cardOf(world, id)) : [],
    mirrorIds: members.filter(({ isMirror }) => isMirror).map(({ id }) => id),
  };
}

type News = Extract<PushName, `onTeam${string}`>;

/** Every member hears of it; how the team is now, he asks. */
export function tell<N extends News>(
  world: World,
  team: Team,
  name: N,
  more: Omit<PushOf<N>, 'teamType'>,
): void {
  for (const player of playersOf(world, team))
    contextOf(player).push(name, { teamType: team.type, ...more } as PushOf<N>);
  for (const feature of world.features) feature.teamChanged?.(team, world);
}

export function openTeam(world: World, type: CommonTeamType, player: Player, copyLevel = 1): Team {
  if (teamOf(world, type, player)) refuse('in a team already', ErrorCodes.common_team_in_team);
  const { serverId } = homeOf(type, player);
  const hall = halls(world, { serverId });
  const team: Team = {
    id: hall.nextId++,
    type,
    serverId,
    leader: player.id,
    ledSince: world.now,
    approval: 0,
    extra: { copyLevel },
    members: [{ id: player.id, isReady: false, seat: 1, since: world.now }],
    leftAt: 0,
    applies: [],
    invited: [],
    unwanted: [],
    chats: [],
  };
  hall.list.push(team);
  withdraw(world, type, player);
  tell(world, team, 'onTeamOnCreate', {});
  return team;
}

/** Who is in a team applies for no other. */
export function withdraw(world: World, type: CommonTeamType, player: Player): void {
  for (const team of teamsFor(world, type, player)) {
    if (!team.applies.includes(player.id)) continue;
    dropApplies(world, team, [player.id]);
  }
}

export function dropApplies(world: World, team: Team, ids: readonly number[]): void {
  team.applies = team.applies.filter(id => !ids.includes(id));
  tell(world, team, 'onTeamApplyUpdate', {});
}

/** Why the player cannot come, whatever the leader says. */
export function entryFault(world: World, team: Team, player: Player): number | undefined {
  if (teamOf(world, team.type, player)) return ErrorCodes.common_team_in_team;
  if (!hasRoom(world, team, player)) return ErrorCodes.common_team_member_max;
  const cleared = player.info.copyLevel?.[FubenType.team];
  const isTooHard = team.type === CommonTeamType.TeamCopy && team.extra.copyLevel > joinableLevel(cleared);
  if (isTooHard) return ErrorCodes.cross_team_copy_level_not_enough;
  return world.features.flatMap(feature => feature.joinFault?.(player, team, world) ?? [])[0];
}

export function checkEntry(world: World, team: Team, player: Player): void {
  const fault = entryFault(world, team, player);
  if (fault) refuse('cannot come to this team', fault);
}

export function enterTeam(world: World, team: Team, player: Player, isMirror = false): void {
  const mate = isFull(team) && standIn(world, team, player);
  if (mate) {
    if (!mate.isMirror) say(world, team, world.players.find(mate.id)!, '位子让给新朋友，你们玩得开心！');
    leaveTeam(world, team, mate.id);
  }
  const { members } = team;
  const taken = new Set(members.map(({ seat }) => seat));
  const seat = [1, 2, 3, 4, 5].find(each => !taken.has(each))!;
  const copy = isMirror ? { isMirror } : {};
  members.push({ id: player.id, isReady: isMirror, seat, since: world.now, ...copy });
  if (!isMirror) withdraw(world, team.type, player);
  tell(world, team, 'onTeamMemberEnter', { memberInfo: cardOf(world, player.id) });
}

export function leaveTeam(
  world: World,
  team: Team,
  memberId: number,
  exitReason: TeamExitReason = TeamExitReason.Exit,
): void {
  const gone = memberOf(team, memberId);
  team.members = team.members.filter(({ id }) => id !== memberId);
  team.leftAt = world.now;
  const notice = { memberId, exitReason };
  if (gone) {
    const player = world.players.find(memberId)!;
    contextOf(player).push('onTeamMemberExit', { teamType: team.type, ...notice });
  }
  const [heir] = [...playersOf(world, team)].sort((a, b) => Number(isTownsman(a)) - Number(isTownsman(b)));
  if (!heir) {
    remove(world, team);
    return;
  }
  const isLed = team.leader !== memberId;
  if (!isLed) Object.assign(team, { leader: heir.id, ledSince: world.now });
  tell(world, team, 'onTeamMemberExit', notice);
  if (!isLed) tell(world, team, 'onTeamLeaderChange', {});
}

export function lead(world: World, team: Team, memberId: number): void {
  Object.assign(team, { leader: memberId, ledSince: world.now });
  tell(world, team, 'onTeamLeaderChange', {});
}

export function setReady(world: World, team: Team, member: Member, isReady: boolean): void {
  member.isReady = isReady;
  tell(world, team, 'onTeamMemberReady', { memberId: member.id, memberReady: Number(isReady) });
}

/** What the mode keeps with the team, such as another difficulty. */
export function changeExtra(world: World, team: Team, changes: Partial<Team['extra']>): void {
  Object.assign(team.extra, changes);
  tell(world, team, 'onTeamApprovalUpdate', {});
}

export function dismissTeam(world: World, team: Team): void {
  const members = playersOf(world, team);
  remove(world, team);
  for (const player of members) contextOf(player).push('onTeamOnRelease', { teamType: team.type });
}

function remove(world: World, team: Team): void {
  const hall = halls(world, team);
  hall.list = hall.list.filter(each => each !== team);
  const { type: teamType, id: teamId } = team;
  for (const id of team.applies)
    contextOf(world.players.find(id)!).push('onTeamApplyRefuse', { teamType, teamId });
}

/** To all members, the sender among them: he finds his own lines when he opens the chat again. */
export function broadcast(
  world: World,
  team: Team,
  broadcastType: TeamBroadcastType,
  broadcastData: string,
): void {
  for (const player of playersOf(world, team))
    contextOf(player).push('onTeamBroadcast', { teamType: team.type, broadcastType, broadcastData });
}

export function say(world: World, team: Team, player: Player, content: string, voice?: string): void {
  const line: ChatRecord = {
    type: teamChannel(team.type),
    content,
    ...(voice ? { voice } : {}),
    dtMill: world.now,
    fromId: player.id,
    showInfo: showOf(player),
  };
  team.chats = withLastRecordings([...team.chats, line].slice(-LINES));
  broadcast(world, team, TeamBroadcastType.Chat, JSON.stringify(line));
}
