import type { FightRecord } from '#messages/records/fight-record';
import type { ItemChange } from '#messages/records/item-change';
import { contextOf } from '#server/context';
import type { World } from '#server/feature';
import { decided, fighterOf, powerOf } from '#server/fight-records';
import { strengthOf } from '#server/people/strength';
import { timer } from '#server/timers';
import { WHOLE } from '#state/utils/number-texts';
import {
  type Boss,
  entryOf,
  type Fighter,
  findBoss,
  isDown,
  isPlayer,
  lieDown,
  note,
  ranking,
  rowOf,
  rules,
  tell,
} from './bosses';

declare module '#server/players' {
  interface Player {
    /** Nothing before he has done something there. */
    wildBoss?: {
      /** Bosses that tell him when they are back, and what he was told last. */
      follows: Record<number, number>;
      /** When he left them. */
      left: Record<number, number>;
      /** What he has yet to be rewarded for. */
      claims: Claim[];
      /** The boss that he was at last, while he was there. */
      hasFallen?: boolean;
      /** The last reward, for who asks again as its answer was lost. */
      won?: Reward;
      /** Of which his counts are. */
      day: number;
    };
  }
}

/** What somebody has done to a boss that has fallen. */
export interface Claim {
  bossId: number;
  /** By his damage; 0 for none. */
  rank: number;
  isKiller: boolean;
}

/** What bosses that have fallen bring. */
export interface Reward {
  /** Counts that it has used up. */
  consumeItems: ItemChange[];
  firstRewards: ItemChange[];
  rankRewards: ItemChange[];
  killRewards: ItemChange[];
}

/** Seconds: a fight between players takes about so long to be watched, and nobody joins it at its beginning. */
const WATCHING = 15;
const BUSY = 5;

/** A hero deals about as much as he is worth. */
const LUCK = { least: 0.8, most: 1.2 };

/** The boss has taken a blow. */
export function strike(world: World, boss: Boss, fighter: Fighter): void {
  const { now, random } = world;
  const worth = strengthOf(world, fighter.id) * (LUCK.least + (LUCK.most - LUCK.least) * random.next());
  const damage = Math.min(boss.life, Math.ceil(worth));
  boss.life -= damage;
  fighter.totalDamage += damage;
  fighter.fightBossCD = now + rules.wildBossChallengeTime;
  const { id: playerId, totalDamage: damageTot } = fighter;
  tell(world, boss, 'onWildBossFight', { playerId, damageTot, bossLife: boss.life });
  const lost = Math.round((damage / rowOf(boss).life) * WHOLE);
  note(boss, { dt: now, by: playerId, lost, own: 0, hasFallen: boss.life === 0 });
  if (boss.life === 0) fall(world, boss, fighter);
}

/** The server remembers who may claim something, and all others go. */
function fall(world: World, boss: Boss, killer: Fighter): void {
  for (const [i, fighter] of ranking(boss).entries()) {
    if (!isPlayer(fighter)) continue;
    const player = world.players.find(fighter.id)!;
    const rank = fighter.totalDamage > 0 ? i + 1 : 0;
    player.wildBoss!.claims.push({ bossId: boss.id, rank, isKiller: fighter === killer });
    player.wildBoss!.hasFallen = true;
  }
  lieDown(boss, world.now);
}

/** Tired heroes are worth less. */
const powerLeft = (power: number, { life }: Fighter): number => power * (0.4 + (0.6 * life) / WHOLE);

/** Whoever lay on the ground is up again, which all shall see. */
const getUp = timer('wild boss revival', (world, at: { serverId: number; id: number; fighterId: number }) => {
  const boss = findBoss(world, at.serverId, at.id);
  const fighter = boss.fighters.find(({ id }) => id === at.fighterId);
  if (fighter && !isDown(fighter, world.now))
    tell(world, boss, 'onWildBossUpdate', { list: [entryOf(world, fighter)] });
});

/** Who wins has what the other one had; the loser lies on the ground. */
export function duel(world: World, boss: Boss, attacker: Fighter, target: Fighter): FightRecord {
  const { now, random } = world;
  const context = contextOf(world.players.find(attacker.id)!);
  const sides = [attacker, target];
  const records = sides.map(({ id, life }) => ({ ...fighterOf(id, context)!, lifePercBef: life }));
  const powers = sides.map((side, i) => powerLeft(powerOf(records[i]!), side) * (1 + 0.2 * random.next()));
  const hasWon = powers[0]! >= powers[1]!;
  const [winner, loser] = hasWon ? [attacker, target] : [target, attacker];
  const effort = hasWon ? powers[1]! / powers[0]! : powers[0]! / powers[1]!;
  const lost = Math.floor(winner.life * effort * (0.3 + 0.5 * random.next()));
  note(boss, {
    dt: now,
    by: attacker.id,
    on: target.id,
    lost: hasWon ? target.life : lost,
    own: hasWon ? lost : attacker.life,
    hasFallen: hasWon,
  });
  winner.life = Math.max(1, winner.life - lost);
  const up = now + WATCHING + rules.wildBossReviveTime;
  Object.assign(loser, { life: WHOLE, reviveEnd: up, fightEnd: now + WATCHING + rules.wildBossProtectTime });
  world.after(up - now, getUp, { serverId: boss.serverId, id: boss.id, fighterId: loser.id });
  for (const side of sides) side.busyUntil = now + BUSY;
  if (hasWon) takeOver(attacker, target);
  const record = decided([records[0]!], [records[1]!], hasWon ? 0 : 1, random.below(2 ** 32));
  if (isPlayer(target)) contextOf(world.players.find(target.id)!).push('onWildBossBeFight', { record });
  tell(world, boss, 'onWildBossUpdate', { list: sides.map(side => entryOf(world, side)) });
  return record;
}

/** The boss changes its owner: they swap what they have dealt, so that it still adds up to what the boss has lost. */
function takeOver(attacker: Fighter, owner: Fighter): void {
  const [more, less] = [owner.totalDamage, attacker.totalDamage];
  const isEven = more === less;
  attacker.totalDamage = isEven ? more + 1 : more;
  owner.totalDamage = isEven ? less - 1 : less;
}
