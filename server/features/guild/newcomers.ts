import type { World } from '#server/feature';
import { meanwhile } from '#server/people/meanwhile';
import { type Resident, residentsOf } from '#server/people/residents';
import { livesThere } from '#server/people/townsfolk';
import { openingLevel } from '#server/people/usual-progress';
import type { Player } from '#server/players';
import type { Random } from '#server/random';
import { timer } from '#server/timers';
import { Functions } from '#state/public-def/functions';
import {
  admit,
  applicantsOf,
  apply,
  findGuild,
  type Guild,
  guildOf,
  guildWith,
  isFull,
  leaderOf,
  levelRow,
  visitsTo,
} from './guilds';

/** Seconds in which a president of the town answers. */
const ANSWER = 5;

/** Seconds after which the first ones hear of a new guild; each of the next takes longer. */
const FIRST_VISIT = 12;
const LONGER = 1.4;
const VISITS = 8;

/** So many come to a guild each day, as long as there are enough for the others. */
const VISITORS_A_DAY = 6;
const ENOUGH = 15;

/** Places that guilds of the town keep for players. */
const KEPT = 2;

/** Who is old enough for a guild and has none. */
function freeFolk(world: World, area: { serverId: number }): Resident[] {
  const level = openingLevel(Functions.GUILD);
  return residentsOf(world, area.serverId).filter(
    resident => resident.level >= level && !guildWith(world, area, resident.id),
  );
}

function visit(world: World, guild: Guild, luck: Random): void {
  const applicants = applicantsOf(world, guild);
  const guests = freeFolk(world, guild).filter(
    ({ id, level }) => level >= guild.autoapplyLevel && !applicants.includes(id),
  );
  // Those whom players come to know live at the first places.
  const guest = guests[luck.below(Math.min(guests.length, 6))];
  if (!guest || isFull(guild)) return;
  if (guild.autoapply === 1) admit(world, guild, world.players.find(guest.id)!);
  else if (applicants.length < ENOUGH) apply(world, guild, guest.id);
}

const isTheirs = (guild: Guild) => livesThere(leaderOf(guild).id);

/** Townsfolk look for guilds, also while nobody looks. */
export function visitBySelf(world: World, guild: Guild): void {
  meanwhile(world, guild, visitsTo(guild.gid), VISITORS_A_DAY, (_, luck) => {
    const hasKept = guild.members.length < levelRow(guild).membernum - KEPT;
    if (isTheirs(guild) ? hasKept && freeFolk(world, guild).length > ENOUGH : true) visit(world, guild, luck);
  });
}

const opening = timer('a new guild is seen', (world, { gid, visits }: { gid: number; visits: number }) => {
  const guild = findGuild(world, gid);
  if (!guild) return;
  visit(world, guild, world.random);
  if (visits < VISITS) world.after(FIRST_VISIT * LONGER ** visits, opening, { gid, visits: visits + 1 });
});

/** Nobody stays alone in a guild that he has founded. */
export function awaitVisitors(world: World, { gid }: Guild): void {
  world.after(FIRST_VISIT, opening, { gid, visits: 1 });
}

const answer = timer('a president answers', (world, { gid, id }: Record<'gid' | 'id', number>) => {
  const guild = findGuild(world, gid);
  const player = world.players.find(id);
  if (!guild || !player || !isTheirs(guild) || !applicantsOf(world, guild).includes(id)) return;
  if (!isFull(guild) && !guildOf(world, player)) admit(world, guild, player);
});

export function awaitAnswer(world: World, guild: Guild, player: Player): void {
  if (isTheirs(guild)) world.after(ANSWER, answer, { gid: guild.gid, id: player.id });
}
