import { contextOf } from '#server/context';
import { refuse, type World } from '#server/feature';
import { meanwhile } from '#server/people/meanwhile';
import { livesThere } from '#server/people/townsfolk';
import type { Player } from '#server/players';
import { shared } from '#server/shared';
import { tables } from '#server/tables';
import { ErrorCodes } from '#startup/error-utils';
import { dayNumber } from '#startup/game-calendar';
import { __GuildPosType, GUILD_DEF_CONST, GuildFarewell, type GuildPower } from '#state/public-def/guild';
import { TaskConditionType } from '#state/public-def/tasks';
import { firstGuilds } from './townsfolk-guilds';

/** One of `__GuildPosType`. */
export type Post = __GuildPosType;

export interface Member {
  id: number;
  pos: Post;
  /** Server seconds at which he came. */
  since: number;
  /** Experience that he has brought his guild: ever, and on the last day on which he gave. */
  given: number;
  today: number;
  day: number;
}

/** A line of its diary, as clients read it. */
export interface GuildLog {
  event: number;
  lv?: number;
  name?: string;
  time: number;
}

export interface Guild {
  /** Never that of a guild before it: the rooms of the chat hang on it. */
  readonly gid: number;
  readonly serverId: number;
  name: string;
  level: number;
  /** Towards the next level. */
  exp: number;
  notice: string;
  flag1: number;
  flag2: number;
  /** 1: whoever has the level is a member at once. */
  autoapply: number;
  autoapplyLevel: number;
  members: Member[];
  applicants: { id: number; since: number }[];
  events: GuildLog[];
  comings: GuildLog[];
  looks?: Record<string, number>;
}

/** What a new guild is made of. */
export type Founding = Pick<
  Guild,
  'name' | 'level' | 'exp' | 'notice' | 'flag1' | 'flag2' | 'autoapply' | 'autoapplyLevel'
> & { members: readonly { id: number; pos: Post }[] };

const { MEMBER_LOG_MAX, EVENT_LOG_MAX, APPLY_MAX, APPLY_MAX_TIME } = GUILD_DEF_CONST;
const { guildLevelRef, guildPositionRef } = tables;

interface Area {
  serverId: number;
}

/** Ids count by areas. */
const AN_AREA = 10_000;

const halls = shared('guilds', (world, area) => {
  const hall: Hall = { list: [], count: 0 };
  // They have been together since their area opened, however late somebody looks.
  const since = world.areas.find(({ serverId }) => serverId === area.serverId)?.openDt ?? world.now;
  for (const founding of firstGuilds(world, area))
    for (const member of found(world, hall, area, founding).members) member.since = since;
  return hall;
});

interface Hall {
  list: Guild[];
  /** Guilds that there have ever been. */
  count: number;
}

function found({ now }: World, hall: Hall, { serverId }: Area, founding: Founding): Guild {
  hall.count++;
  const gid = serverId * AN_AREA + hall.count;
  const members = founding.members.map(({ id, pos }) => newMember(id, pos, now));
  // What townsfolk do for it counts from now on, however late somebody looks.
  const looks = { [giftsTo(gid)]: now, [visitsTo(gid)]: now };
  const guild: Guild = {
    gid,
    serverId,
    ...founding,
    members,
    applicants: [],
    events: [],
    comings: [],
    looks,
  };
  hall.list.push(guild);
  return guild;
}

// Finding them

/** All guilds of an area. */
export const guildsOf = (world: World, area: Area): readonly Guild[] => halls(world, area).list;

export const areaOfGuild = (gid: number): number => Math.floor(gid / AN_AREA);

/** Of any area. */
export function findGuild(world: World, gid: number): Guild | undefined {
  const serverId = areaOfGuild(gid);
  if (!world.areas.some(area => area.serverId === serverId)) return undefined;
  return guildsOf(world, { serverId }).find(guild => guild.gid === gid);
}

/** Of a player or of a resident, by his id. */
export const guildWith = (world: World, area: Area, id: number): Guild | undefined =>
  guildsOf(world, area).find(({ members }) => members.some(member => member.id === id));

export const guildOf = (world: World, { guildId }: Player): Guild | undefined =>
  guildId ? findGuild(world, guildId) : undefined;

export const memberOf = ({ members }: Guild, id: number): Member | undefined =>
  members.find(member => member.id === id);

/** His guild and what he is there; refuses who has none. */
export function asMember(world: World, player: Player): { guild: Guild; member: Member } {
  const guild = guildOf(world, player);
  const member = guild && memberOf(guild, player.id);
  return member ? { guild, member } : refuse('in no guild', ErrorCodes.not_in_guild);
}

export const postRow = (pos: Post) => guildPositionRef.find(({ id }) => id === pos)!;

/** The same for who wants to do something that only some posts may. */
export function withPower(world: World, player: Player, power: GuildPower): { guild: Guild; member: Member } {
  const found = asMember(world, player);
  if (!postRow(found.member.pos).powerList.includes(power)) refuse('his post does not allow it');
  return found;
}

/** Members with an account, here or not. */
export const playersIn = ({ players }: World, { gid }: Guild): Player[] =>
  players.list.filter(({ guildId }) => guildId === gid);

export const levelRow = ({ level }: Guild) => guildLevelRef[level - 1]!;
export const isFull = (guild: Guild): boolean => guild.members.length >= levelRow(guild).membernum;

export const leaderOf = ({ members }: Guild): Member => members.find(({ pos }) => pos === __GuildPosType.hz)!;

// Coming and going

export function openGuild(world: World, player: Player, founding: Founding): Guild {
  const guild = found(world, halls(world, player), player, founding);
  forgetApplications(world, player);
  belongTo(player, guild);
  return guild;
}

const newMember = (id: number, pos: Post, since: number): Member => ({
  id,
  pos,
  since,
  given: 0,
  today: 0,
  day: 0,
});

/** The guild must have room. His applications to others end. */
export function admit(world: World, guild: Guild, player: Player): void {
  forgetApplications(world, player);
  guild.members.push(newMember(player.id, __GuildPosType.cy, world.now));
  belongTo(player, guild);
  noteComing(world, guild, 1, player);
  tellAll(world, guild);
}

export function part(world: World, guild: Guild, player: Player, reason: GuildFarewell): void {
  guild.members = guild.members.filter(({ id }) => id !== player.id);
  noteComing(world, guild, reason === GuildFarewell.removed ? 3 : 2, player);
  sendAway(player, reason);
  tellAll(world, guild);
}

export function dissolve(world: World, guild: Guild): void {
  const hall = halls(world, guild);
  hall.list = hall.list.filter(each => each !== guild);
  for (const player of playersIn(world, guild)) sendAway(player, GuildFarewell.dissolved);
}

function sendAway(player: Player, reason: GuildFarewell): void {
  delete player.guildId;
  contextOf(player).reach(TaskConditionType.value_guildLevel, 0);
  contextOf(player).push('onUpdateGuildInfo', { reason });
}

function belongTo(player: Player, guild: Guild): void {
  player.guildId = guild.gid;
  contextOf(player).reach(TaskConditionType.value_guildLevel, guild.level);
}

/** 1: came, 2: left, 3: removed. */
function noteComing({ now }: World, guild: Guild, event: number, { info }: Player): void {
  guild.comings = [{ event, name: info.name, time: now }, ...guild.comings].slice(0, MEMBER_LOG_MAX);
}

// Applications

/** Who has waited for two days looks elsewhere. */
export function applicantsOf({ now }: World, guild: Guild): number[] {
  guild.applicants = guild.applicants.filter(({ since }) => now - since < APPLY_MAX_TIME);
  return guild.applicants.map(({ id }) => id);
}

export function apply(world: World, guild: Guild, id: number): void {
  if (applicantsOf(world, guild).length >= APPLY_MAX) refuse('too many applications');
  guild.applicants.push({ id, since: world.now });
  tellAll(world, guild);
}

export function dropApplication(guild: Guild, id: number): void {
  guild.applicants = guild.applicants.filter(applicant => applicant.id !== id);
}

function forgetApplications(world: World, player: Player): void {
  for (const guild of guildsOf(world, player)) dropApplication(guild, player.id);
}

// What members are told

/** As lists and news show it. */
export function headOf({ players }: World, guild: Guild) {
  const { gid, name, level, exp, notice, flag1, flag2, autoapply, autoapplyLevel, members } = guild;
  const leader = players.find(leaderOf(guild).id)?.info.name;
  return {
    gid,
    name,
    level,
    exp,
    notice,
    flag1,
    flag2,
    autoapply,
    autoapplyLevel,
    leader,
    memberNum: members.length,
  };
}

/** All members learn how their guild is now. */
export function tellAll(world: World, guild: Guild): void {
  const info = headOf(world, guild);
  for (const player of playersIn(world, guild)) {
    const { pos, since } = memberOf(guild, player.id)!;
    contextOf(player).push('onUpdateGuildInfo', { info, pos, joinGuildTime: since });
  }
}

// Growing

/** Names by which `meanwhile` knows what townsfolk do for a guild. */
const giftsTo = (gid: number): string => `gifts ${gid}`;
export const visitsTo = (gid: number): string => `visits ${gid}`;

/** Experience that a member brings his guild. The caller tells the others. */
export function earn(world: World, guild: Guild, member: Member, exp: number, at = world.now): void {
  const day = dayNumber(at);
  if (member.day !== day) Object.assign(member, { day, today: 0 });
  member.today += exp;
  member.given += exp;
  guild.exp += exp;
  const before = guild.level;
  while (guild.level < guildLevelRef.length && guild.exp >= levelRow(guild).experience) {
    guild.exp -= levelRow(guild).experience;
    guild.level++;
    guild.events = [{ event: 1, lv: guild.level, time: at }, ...guild.events].slice(0, EVENT_LOG_MAX);
  }
  if (guild.level === before) return;
  for (const player of playersIn(world, guild))
    contextOf(player).reach(TaskConditionType.value_guildLevel, guild.level);
}

/** Donations that one of the townsfolk makes a day, and what each brings: few give gems. */
const GIFTS_A_DAY = 1;
const gifts = [
  { exp: 10, weight: 60 },
  { exp: 30, weight: 30 },
  { exp: 70, weight: 10 },
] as const;

/** Townsfolk give, too, also while nobody looks. */
export function growBySelf(world: World, guild: Guild): void {
  const folk = guild.members.filter(({ id }) => livesThere(id));
  if (folk.length === 0) return;
  let given = 0;
  meanwhile(world, guild, giftsTo(guild.gid), folk.length * GIFTS_A_DAY, (at, luck) => {
    const { exp } = luck.weighted(gifts, ({ weight }) => weight)!;
    earn(world, guild, luck.pick(folk)!, exp, at);
    given += exp;
  });
  if (given > 0) tellAll(world, guild);
}
