import type { WildBossRow } from '#features/wild-boss/rows';
import { SysWildBoss } from '#features/wild-boss/sys-wild-boss';
import type { PushName, PushOf } from '#messages/pushes';
import type { WildBossPlayer } from '#messages/records/wild-boss';
import { contextOf } from '#server/context';
import type { World } from '#server/feature';
import { areasAround } from '#server/people/rankings';
import { strengthOf } from '#server/people/strength';
import { FIRST_ID, type Player, showOf } from '#server/players';
import { luckOf, type Random } from '#server/random';
import { shared } from '#server/shared';
import { tables } from '#server/tables';
import { WHOLE } from '#state/utils/number-texts';

export const sys = new SysWildBoss(tables);
export const rules = sys.wildBossMainConfig;

/** Somebody who fights a boss. Times are server seconds. */
export interface Fighter {
  id: number;
  totalDamage: number;
  fightBossCD: number;
  fightEnd: number;
  /** What is left of his health, in units of 100,000. */
  life: number;
  reviveTimes: number;
  /** He lies on the ground until then. */
  reviveEnd: number;
  /** Somebody fights him until then. */
  busyUntil: number;
  /** His connection has been gone since. */
  awaySince?: number;
}

/** A blow, or a fight between two players. */
export interface Deed {
  dt: number;
  by: number;
  /** Nobody for the boss. */
  on?: number;
  /** Shares of health: of whom he has hit, and his own. */
  lost: number;
  own: number;
  hasFallen: boolean;
}

/** One that roams the areas which belong together. */
export interface Boss {
  id: number;
  /** The area by which its group is known. */
  serverId: number;
  life: number;
  /** When it came last, and how often it has. */
  since: number;
  round: number;
  /** When others will have felled it, as long as no player is there. */
  fallsAt: number;
  /** 0 while it is there. */
  backAt: number;
  fighters: Fighter[];
  log: Deed[];
  /** Its timer runs. */
  isWatched: boolean;
}

const MINUTE = 60;
/** Minutes in which the people of the areas fell a boss by themselves. */
const FELLED = { least: 8, most: 25 };
const LONGEST_LOG = 50;

const between = (luck: Random, least: number, most: number): number =>
  Math.round((least + (most - least) * luck.next()) * MINUTE);

const groups = shared('wild bosses', () => ({ bosses: {} as Record<number, Boss> }));

export const rowOf = ({ id }: { id: number }): WildBossRow => sys.getWildBossConfigById(id)!;

/** Not one of the residents, who are there by themselves. */
export const isPlayer = ({ id }: { id: number }): boolean => id >= FIRST_ID;

export const isVisited = ({ fighters }: Boss): boolean => fighters.some(isPlayer);

/** It is back, with all its strength. */
function rise(boss: Boss, at: number): void {
  const luck = luckOf('wild boss', boss.serverId, boss.id, ++boss.round);
  Object.assign(boss, {
    life: rowOf(boss).life,
    since: at,
    backAt: 0,
    fallsAt: at + between(luck, FELLED.least, FELLED.most),
    fighters: [],
    log: [],
  });
}

/** It comes back after some minutes. */
export function lieDown(boss: Boss, at: number): void {
  const [least, most] = rowOf(boss).back;
  boss.life = 0;
  boss.backAt = at + between(luckOf('back', boss.serverId, boss.id, boss.round), least, most);
  boss.fighters = [];
  boss.log = [];
}

/** What has become of it since somebody looked last: it falls and rises without the players, too. */
function passTime(world: World, boss: Boss): void {
  const { now } = world;
  // Nobody asks about what is long past.
  if (boss.since < now - 86_400 && !isVisited(boss)) rise(boss, now);
  for (;;) {
    if (boss.backAt > now) return;
    if (boss.backAt) rise(boss, boss.backAt);
    if (isVisited(boss) || boss.fallsAt > now) return;
    lieDown(boss, boss.fallsAt);
  }
}

/** Areas that meet are known by the first of them. */
export const groupOf = (world: World, player: { serverId: number }): number =>
  Math.min(player.serverId, ...areasAround(world, player));

/** As it is now. */
export function findBoss(world: World, serverId: number, id: number): Boss {
  const { bosses } = groups(world, { serverId });
  let boss = bosses[id];
  if (!boss) {
    boss = { id, serverId, round: 0, isWatched: false } as Boss;
    rise(boss, world.now);
    bosses[id] = boss;
  }
  passTime(world, boss);
  return boss;
}

export const bossFor = (world: World, player: Player, id: number): Boss =>
  findBoss(world, groupOf(world, player), id);

/** Where the player fights now. */
export function placeOf(world: World, player: Player): { boss: Boss; own: Fighter } | undefined {
  for (const boss of Object.values(groups(world, { serverId: groupOf(world, player) }).bosses)) {
    const own = boss.fighters.find(({ id }) => id === player.id);
    if (own) return { boss, own };
  }
  return undefined;
}

// Those who fight it

/** The first one owns the boss, if he has hit it. */
export const ranking = ({ fighters }: Boss): Fighter[] =>
  fighters.toSorted((a, b) => b.totalDamage - a.totalDamage || a.fightBossCD - b.fightBossCD);

export const ownerOf = (boss: Boss): Fighter | undefined =>
  ranking(boss).find(({ totalDamage }) => totalDamage > 0);

export const isDown = ({ reviveEnd }: Fighter, now: number): boolean => reviveEnd > now;

/** What everybody there is told of him. */
export function entryOf(world: World, fighter: Fighter): WildBossPlayer {
  const player = world.players.find(fighter.id)!;
  const { totalDamage, fightBossCD, fightEnd, life, reviveTimes, reviveEnd } = fighter;
  return {
    showInfo: { ...showOf(player), fightScore: String(strengthOf(world, fighter.id)) },
    totalDamage,
    fightBossCD,
    fightEnd,
    reviveTimes,
    reviveEnd,
    life: isDown(fighter, world.now) ? 0 : life,
    lifeTot: WHOLE,
  };
}

/** To all players at the boss, or all but one. */
export function tell<N extends PushName>(
  world: World,
  boss: Boss,
  name: N,
  body: PushOf<N>,
  but?: number,
): void {
  for (const fighter of boss.fighters) {
    if (fighter.id === but || !isPlayer(fighter)) continue;
    const player = world.players.find(fighter.id)!;
    contextOf(player).push(name, body);
  }
}

export function note(boss: Boss, deed: Deed): void {
  boss.log = [deed, ...boss.log].slice(0, LONGEST_LOG);
}

export function enter(world: World, boss: Boss, id: number): Fighter {
  const fighter: Fighter = {
    id,
    totalDamage: 0,
    fightBossCD: 0,
    fightEnd: 0,
    life: WHOLE,
    reviveTimes: 0,
    reviveEnd: 0,
    busyUntil: 0,
  };
  boss.fighters.push(fighter);
  tell(world, boss, 'onWildBossEnter', entryOf(world, fighter), id);
  return fighter;
}

/** What he has dealt is forgotten, but the boss does not recover. */
export function leave(world: World, boss: Boss, id: number): void {
  tell(world, boss, 'onWildBossQuit', { playerId: id }, id);
  boss.fighters = boss.fighters.filter(fighter => fighter.id !== id);
}
