import { GuildWarStateEnum } from '#features/guild-war/kinds';
import { mostDamage } from '#server/copies/damage';
import { type Context, refuse, type World } from '#server/feature';
import type { Guild } from '#server/features/guild/guilds';
import { giveAll } from '#server/items';
import { findResident, type Resident } from '#server/people/residents';
import type { Player } from '#server/players';
import { luckOf } from '#server/random';
import { tables } from '#server/tables';
import { periodOf, roundNow } from './camp';

declare module '#server/players' {
  interface Player {
    /** His fights against the boss of the last war day on which he had some. */
    warBoss?: {
      /** When the day began. */
      match: number;
      count: number;
      maxHurt: number;
      /** Server seconds at which he went in, while he fights. */
      since?: number;
    };
  }
}

const { BossFightTime, BossTimes, BossReward } = tables.guildWarParametersRef;

/** Seconds that a fight may take longer: loading, and a slow line. */
const SLACK = 120;

/** Seconds in which somebody deals as much damage as his fight score. */
const USUAL_TIME = 80;

const recordOf = (player: Player, world: World) => {
  const match = roundNow(world)?.match ?? 0;
  if (player.warBoss?.match !== match) player.warBoss = { match, count: 0, maxHurt: 0 };
  return player.warBoss!;
};

export function bossInfo(player: Player, world: World) {
  const { count, maxHurt } = recordOf(player, world);
  return { count, maxHurt };
}

export function enterBoss(player: Player, world: World) {
  if (periodOf(world)[0] !== GuildWarStateEnum.Adjust) refuse('no boss is there');
  const record = recordOf(player, world);
  if (record.count >= BossTimes) refuse('has fought enough');
  record.since = world.now;
  return bossInfo(player, world);
}

/** What he has dealt in the fight that he has begun. Only now it counts: others may have been cut off. */
export function reportHurt(player: Player, hurt: number, context: Context) {
  const record = recordOf(player, context);
  if (record.since === undefined) refuse('fights against no boss');
  const seconds = context.now - record.since;
  if (seconds > BossFightTime + SLACK) refuse('too late');
  if (hurt > mostDamage(player, Math.min(BossFightTime, seconds + 1))) refuse(`nobody deals ${hurt}`);
  delete record.since;
  record.count++;
  record.maxHurt = Math.max(record.maxHurt, hurt);
  return { ...bossInfo(player, context), rewards: giveAll(player, BossReward) };
}

// What others have dealt

export const hurtOfResident = ({ id, fightScore }: Resident): number =>
  Math.floor((fightScore * BossFightTime * (0.6 + 0.8 * luckOf('war boss', id).next())) / USUAL_TIME);

export interface Hurt {
  id: number;
  value: number;
}

/** The most that each member has dealt on this war day, the best first. */
export function hurtsOf(world: World, { members }: Guild): Hurt[] {
  const today = roundNow(world);
  if (!today) return [];
  const { match, wait } = today;
  return members
    .map(({ id }) => {
      const resident = findResident(world, id);
      if (!resident) return { id, value: playerHurt(world.players.find(id), match) };
      const at = match + luckOf('fights the war boss', id, match).next() * (wait - match);
      return { id, value: at <= world.now ? hurtOfResident(resident) : 0 };
    })
    .filter(({ value }) => value > 0)
    .sort((a, b) => b.value - a.value);
}

const playerHurt = (player: Player | undefined, match: number): number =>
  player?.warBoss?.match === match ? player.warBoss.maxHurt : 0;

export const hurtSum = (world: World, guild: Guild): number =>
  hurtsOf(world, guild).reduce((sum, { value }) => sum + value, 0);
