/*
 * Stands before the war requests: a player becomes his guild, its war and its camp, or the request
 * ends with a refusal. The choice between the two guilds of a day goes through the same entry
 * check, while the checks of phase and road stand alone.
 */
import { LEAST_MEMBERS } from '#features/guild-war/timetable';
import { type Context, refuse, type World } from '#server/feature';
import { asMember, type Guild } from '#server/features/guild/guilds';
import type { Player } from '#server/players';
import { ErrorCodes } from '#startup/error-utils';
import { campOf, periodOf } from './camp';
import { opponentOf, takesPart, warOf } from './war';

/** The war of the player's guild, which must take part. */
export function enter(player: Player, context: Context) {
  const { guild, member } = asMember(context, player);
  const war = warOf(context, player);
  if (!takesPart(war, guild)) refuse(`fewer than ${LEAST_MEMBERS} members`, ErrorCodes.fail);
  return { guild, member, war, camp: campOf(context, guild) };
}

export const needPhase = (context: World, ...phases: readonly number[]): void => {
  if (!phases.includes(periodOf(context)[0])) refuse('not in this phase');
};

/**
 * Roads count from 1 in requests and from 0 in `roads`: 3 becomes 2, while 0 and 4 are refused.
 */
export const indexOf = (road: number): number => (road >= 1 && road <= 3 ? road - 1 : refuse('no such road'));

/** The player's guild, or its opponent of the day. */
export function guildIn(player: Player, guildId: number, context: Context): { guild: Guild; isOwn: boolean } {
  const { guild, war } = enter(player, context);
  if (guild.gid === guildId) return { guild, isOwn: true };
  const other = opponentOf(context, war, guild);
  // On a day without an opponent just the own guild can be asked for.
  return other?.gid === guildId ? { guild: other, isOwn: false } : refuse('neither of the two guilds');
}
