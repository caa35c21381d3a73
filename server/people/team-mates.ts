import { joinableLevel, teamKinds } from '#features/teams/kinds';
import { FubenType } from '#state/public-def/copies';
import { CommonTeamType, TeamBroadcastType, TeamExitReason } from '#state/public-def/cross-server';
import type { World } from '../feature';
import type { Player } from '../players';
import { timer } from '../timers';
import {
  broadcast,
  enterTeam,
  findTeam,
  isFull,
  lead,
  leaveTeam,
  memberOf,
  openTeam,
  playersOf,
  say,
  setReady,
  type Team,
  teamOf,
  teamsFor,
  tell,
} from './teams';
import { isTownsman, townsfolkOf } from './townsfolk';

/** Teams that townsfolk always have open: easier or harder than what the player can just do. */
const stands = [
  { harder: -1, approval: 0, isFull: false },
  { harder: 0, approval: 0, isFull: true },
  { harder: 0, approval: 1, isFull: false },
  { harder: 2, approval: 0, isFull: false },
] as const;

/** Difficulties of modes that have only a few. */
const highest: { readonly [Type in CommonTeamType]?: number } = {
  [CommonTeamType.TeamChallenge]: 4,
  [CommonTeamType.CrossTeamChallenge]: 4,
};

const greetings = ['来啦，请多关照！', '你好呀，一起加油！', '终于等到队友了！'] as const;
const answers = ['好的！', '没问题，听你的。', '哈哈，说得对！', '我准备好了，随时出发。'] as const;

/** Seconds between two things that townsfolk do in a team. */
const PACE = 3;
/** So long after the last change they come to a team of somebody else: its leader may want a seat for a friend. */
const VISIT = 12;
/** A leader asks who is not ready, and does not wait for ever. */
const REMIND = 30;
const KICK = 120;
/** So long they stay. */
const STAY = 600;

const hasPlayers = (world: World, team: Team) => playersOf(world, team).some(player => !isTownsman(player));

/** Whoever leads a team on the cross server comes from next door, so that his own neighbours can visit the player. */
const strangersTo = ({ serverId }: Player, type: CommonTeamType) => ({
  serverId: teamKinds[type].isCross ? serverId - 1 || 2 : serverId,
});

/** Nobody ever finds an empty hall. */
export function fillHall(world: World, type: CommonTeamType, player: Player): void {
  const own = joinableLevel(player.info.copyLevel?.[FubenType.team]);
  const folk = townsfolkOf(world, strangersTo(player, type));
  const theirs = teamsFor(world, type, player).filter(team => !hasPlayers(world, team));
  const free = folk.filter(each => !teamOf(world, type, each));
  for (const { harder, approval, isFull: fills } of stands) {
    const index = theirs.findIndex(team => team.approval === approval && isFull(team) === fills);
    const [known] = index < 0 ? [] : theirs.splice(index, 1);
    const founder = known ? undefined : free.shift();
    const team = known ?? (founder && openTeam(world, type, founder));
    if (!team) return;
    team.approval = approval;
    team.extra.copyLevel = Math.min(own + harder, highest[type] ?? Number.POSITIVE_INFINITY);
    while (fills && !isFull(team) && free.length > 0) enterTeam(world, team, free.shift()!);
  }
}

/** What the townsfolk in a team do next, as long as there is a player to do it for. */
const live = timer('townsfolk in a team', (world, { serverId, id }: { serverId: number; id: number }) => {
  const team = findTeam(world, { serverId }, id);
  if (!team) return;
  team.isLively = false;
  act(world, team);
  enliven(world, team);
});

export function enliven(world: World, team: Team): void {
  const { serverId, id, applies } = team;
  const isWatched = hasPlayers(world, team) || applies.some(each => !isTownsman(world.players.find(each)!));
  if (team.isLively || !isWatched || !findTeam(world, team, id)) return;
  team.isLively = true;
  world.after(PACE, live, { serverId, id });
}

/** One thing at a time, as people do. */
function act(world: World, team: Team): void {
  const members = playersOf(world, team);
  const folk = members.filter(isTownsman);
  const player = members.find(each => !isTownsman(each));
  const leader = folk.find(({ id }) => id === team.leader);
  if (leader && admit(world, team)) return;
  if (!player) return;
  const isLate = folk.find(({ id }) => !memberOf(team, id)!.isReady);
  const [mate] = folk;
  if (isLate) {
    setReady(world, team, memberOf(team, isLate.id)!, true);
    say(world, team, isLate, world.random.pick(greetings));
  } else if (mate && team.chats.at(-1)?.fromId === player.id)
    say(world, team, mate, world.random.pick(answers));
  else if (leader) guide(world, team, leader, player);
  else if (mate && world.now - memberOf(team, mate.id)!.since > STAY) {
    say(world, team, mate, '我先下线啦，下次再一起玩！');
    leaveTeam(world, team, mate.id);
  } else visit(world, team);
}

function admit(world: World, team: Team): boolean {
  const applicant = world.players.find(team.applies[0] ?? 0);
  if (!applicant || isFull(team)) return false;
  enterTeam(world, team, applicant);
  return true;
}

/** Only players can begin a fight: who is ready becomes the leader. */
function guide(world: World, team: Team, leader: Player, player: Player): void {
  if (world.features.some(feature => feature.leadsTeam?.(team, world))) return;
  const { isReady, since } = memberOf(team, player.id)!;
  const waited = world.now - Math.max(since, team.ledSince);
  if (isReady) {
    say(world, team, leader, '你来当队长吧，我跟着你！');
    lead(world, team, player.id);
  } else if (waited >= KICK) leaveTeam(world, team, player.id, TeamExitReason.KickTeam);
  else if (waited >= REMIND && waited < REMIND + PACE)
    broadcast(world, team, TeamBroadcastType.Channel, 'ready');
}

/** One of the townsfolk who has time for the team; he leaves his own. */
export function guestFor(world: World, { type, leader: leaderId, unwanted }: Team): Player | undefined {
  const leader = world.players.find(leaderId)!;
  const isBusy = (each: Player) => {
    const own = teamOf(world, type, each);
    return own && hasPlayers(world, own);
  };
  const guest = townsfolkOf(world, leader).find(each => !isBusy(each) && !unwanted.includes(each.id));
  const own = guest && teamOf(world, type, guest);
  if (own) leaveTeam(world, own, guest.id);
  return guest;
}

/** Somebody comes to the player's team, or asks to. */
function visit(world: World, team: Team): void {
  const { applies, members, leftAt } = team;
  const latest = Math.max(leftAt, ...members.map(({ since }) => since));
  if (isFull(team) || applies.length > 0 || world.now - latest < VISIT) return;
  const guest = guestFor(world, team);
  if (!guest) return;
  if (team.approval === 0) enterTeam(world, team, guest);
  else {
    applies.push(guest.id);
    tell(world, team, 'onTeamApplyUpdate', {});
  }
}
