import type { World } from '#server/feature';
import { areasAround } from '#server/people/rankings';
import { type Resident, residentsOf } from '#server/people/residents';
import { isAbout } from '#server/people/townsfolk';
import { luckOf } from '#server/random';
import { timer } from '#server/timers';
import { duel, strike } from './blows';
import {
  type Boss,
  enter,
  type Fighter,
  findBoss,
  isDown,
  isPlayer,
  isVisited,
  leave,
  ownerOf,
  rowOf,
} from './bosses';

/** Seconds between two looks at a boss that players fight. */
const PACE = 3;
/** After so many a player whose connection has gone leaves it. */
const PATIENCE = 60;
/** Seconds for which the same ones are there. */
const STAY = 300;

/** How likely somebody does something at each look: hit the boss, attack its owner, come or go. */
const hits = 0.25;
const snatches = 0.006;
const comes = 0.1;
const goes = 0.01;

/** Most bosses are fought by some, small ones sometimes by all who fit. */
const CROWD = { least: 1, most: 8 };

/** How many residents are at a boss. */
export function crowdAt({ now }: World, boss: Boss): number {
  if (boss.backAt) return 0;
  const luck = luckOf('wild boss', boss.serverId, boss.id, Math.floor(now / STAY)).next();
  const most = Math.min(CROWD.most, rowOf(boss).upperLimit);
  return CROWD.least + Math.floor(luck * (most - CROWD.least + 1));
}

/** Those who are online and whom it suits best, in the same order for some minutes. */
function volunteers(world: World, boss: Boss): Resident[] {
  const { level } = rowOf(boss);
  const luck = ({ id }: Resident) => 10 * luckOf('wild boss', boss.id, id, boss.round).next();
  return areasAround(world, boss)
    .flatMap(serverId => residentsOf(world, serverId))
    .filter(({ id }) => isAbout(id, world.now))
    .map(resident => ({ resident, fit: Math.abs(resident.level - level) + luck(resident) }))
    .sort((a, b) => a.fit - b.fit)
    .map(({ resident }) => resident);
}

/** A player comes to a boss where nobody has looked until now: others have been fighting it for a while. */
export function gather(world: World, boss: Boss): void {
  const { now } = world;
  const { life } = rowOf(boss);
  const fighters = volunteers(world, boss)
    .slice(0, crowdAt(world, boss))
    .map(({ id }) => enter(world, boss, id));
  const share = (now - boss.since) / (boss.fallsAt - boss.since);
  boss.life = Math.max(1, Math.ceil(life * (1 - 0.8 * share)));
  const weights = fighters.map(({ id }) => 0.2 + luckOf('share', boss.id, id, boss.round).next());
  const sum = weights.reduce((total, weight) => total + weight, 0);
  for (const [i, fighter] of fighters.entries())
    fighter.totalDamage = Math.floor(((life - boss.life) * weights[i]!) / sum);
}

/** The last player has gone: the others go on unseen, as fast as it has been going. */
function disperse({ now }: World, boss: Boss): void {
  const share = 1 - boss.life / rowOf(boss).life;
  const pace = boss.fallsAt - boss.since;
  boss.since = Math.round(now - share * pace);
  boss.fallsAt = boss.since + Math.round(pace);
  boss.fighters = [];
  boss.log = [];
}

export function watch(world: World, boss: Boss): void {
  if (boss.isWatched) return;
  boss.isWatched = true;
  world.after(PACE, live, { serverId: boss.serverId, id: boss.id });
}

/** What happens at a boss as long as a player is there. */
const live = timer('wild boss', (world, { serverId, id }: { serverId: number; id: number }) => {
  const boss = findBoss(world, serverId, id);
  boss.isWatched = false;
  sendAwayGone(world, boss);
  if (!isVisited(boss)) return;
  for (const fighter of [...boss.fighters]) {
    // The boss may fall, and then nobody is there any more.
    if (!isPlayer(fighter) && boss.fighters.includes(fighter)) act(world, boss, fighter);
  }
  if (boss.backAt) return;
  if (boss.fighters.filter(each => !isPlayer(each)).length < crowdAt(world, boss)) join(world, boss);
  watch(world, boss);
});

function sendAwayGone(world: World, boss: Boss): void {
  for (const fighter of boss.fighters.filter(isPlayer)) {
    const player = world.players.find(fighter.id)!;
    if (world.isHere(player)) delete fighter.awaySince;
    else fighter.awaySince ??= world.now;
    if (world.now - (fighter.awaySince ?? world.now) < PATIENCE) continue;
    goOut(world, boss, fighter.id);
  }
}

/** A player leaves, and has to wait before he can come back. */
export function goOut(world: World, boss: Boss, id: number): void {
  leave(world, boss, id);
  const { wildBoss } = world.players.find(id)!;
  wildBoss!.left[boss.id] = world.now;
  if (!isVisited(boss)) disperse(world, boss);
}

function act(world: World, boss: Boss, fighter: Fighter): void {
  const { now, random } = world;
  if (isDown(fighter, now) || fighter.busyUntil > now) return;
  const owner = ownerOf(boss);
  const isOpen = owner && owner !== fighter && owner.busyUntil <= now && owner.fightEnd <= now;
  if (isOpen && random.next() < snatches) duel(world, boss, fighter, owner);
  else if (fighter.fightBossCD <= now && random.next() < hits) strike(world, boss, fighter);
  else if (fighter !== owner && random.next() < goes) leave(world, boss, fighter.id);
}

function join(world: World, boss: Boss): void {
  if (world.random.next() >= comes || boss.fighters.length >= rowOf(boss).upperLimit) return;
  const newcomer = volunteers(world, boss).find(({ id }) => !boss.fighters.some(each => each.id === id));
  if (newcomer) enter(world, boss, newcomer.id);
}
