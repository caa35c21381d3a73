import { ClashSimulation, type MemberState } from '#features/guild-boss/simulation';
import type { BoxEvent, ClashFighter, ClashInfo } from '#messages/records/guild-boss';
import { contextOf } from '#server/context';
import type { World } from '#server/feature';
import { type Guild, memberOf } from '#server/features/guild/guilds';
import { fighterOf, powerOf } from '#server/fight-records';
import type { Cost } from '#server/items';
import { sayIn } from '#server/people/chat';
import { sendMail } from '#server/people/mail';
import { livesThere } from '#server/people/townsfolk';
import type { Player } from '#server/players';
import { luckOf } from '#server/random';
import { tables } from '#server/tables';
import { dayNumber, timeOn } from '#startup/game-calendar';
import { cardText } from '#state/chat-cards';
import { ChannelType, ChatMsgType } from '#state/public-def/chat';
import { GUILD_CHALLENGE } from '#state/public-def/guild';

/** The fight of one evening. */
interface Clash {
  day: number;
  /** Players who have signed up; townsfolk come by themselves. */
  applied: number[];
  /** All who take part, as they were when it began. */
  fighters?: ClashFighter[];
  /** Players who have seen it for a while. */
  seen: number[];
  /** The chat of the guild has called its members to it. */
  isCalled?: boolean;
}

declare module '#server/features/guild/guilds' {
  interface Guild {
    clash?: Clash;
    /** What the last fight has brought: levels felled, and by whom. */
    spoils?: { levels: number; events: BoxEvent[]; ranking: { uid: number; name: string; hurt: number }[] };
  }
}

declare module '#server/players' {
  interface Player {
    /** Evenings on which he has fought the boss of his guild. */
    clashes?: number;
    /** The last of them, as a day number. */
    clashDay?: number;
  }
}

const { WAIT_LENGTH, MAIL_RESULT } = GUILD_CHALLENGE;
const { ClashRankAward, ClashPartAward, ClashContriAward, ClashKillAward } = tables.guildParameterRef;

/** What the chat of the guild says of the result, as a text of the mail table. */
const TOLD_RESULT = 1009;

/** Of the activity calendar. */
const ROW = 3;
const { realTime: [opens = []] = [], closeTime: [closes = []] = [] } = tables.ActivitySchedule!.find(
  ({ id }) => id === ROW,
)!;

/** Each fifth level leaves a great box. */
export const GREAT_STEP = 5;

export const timesOn = (day: number) => ({ fightStart: timeOn(day, opens), fightEnd: timeOn(day, closes) });

export function isOn({ now }: World): boolean {
  const { fightStart, fightEnd } = timesOn(dayNumber(now));
  return now >= fightStart && now < fightEnd;
}

/** The next fight, or the one that is on. That of the evening before is settled first. */
export function clashOf(world: World, guild: Guild): Clash {
  const today = dayNumber(world.now);
  const day = world.now < timesOn(today).fightEnd ? today : today + 1;
  const { clash } = guild;
  if (clash?.day === day) return clash;
  guild.clash = { day, applied: [], seen: [] };
  if (clash) settle(world, guild, clash);
  return guild.clash;
}

/** The members hear in their chat that the fight has begun. */
export function callMembers(world: World, guild: Guild): void {
  const clash = clashOf(world, guild);
  if (clash.isCalled || !isOn(world)) return;
  clash.isCalled = true;
  tellMembers(world, guild, cardText(ChatMsgType.FAMILY_BOSS, {}));
}

function tellMembers(world: World, { serverId, gid: guildId }: Guild, card: string): void {
  sayIn(world, ChannelType.FAMILY, { serverId, guildId }, card);
}

/** Most of the townsfolk sign up, each at his hour. */
function folkIn({ now }: World, { members }: Guild, day: number): number[] {
  const from = timesOn(day - 1).fightEnd;
  const { fightStart } = timesOn(day);
  return members
    .filter(({ id }) => {
      const luck = luckOf('clash', id, day);
      return livesThere(id) && luck.next() < 0.8 && from + luck.next() * (fightStart - from) <= now;
    })
    .map(({ id }) => id);
}

export function infoFor(world: World, guild: Guild, player: Player): ClashInfo {
  const { day, applied } = clashOf(world, guild);
  return {
    playcount: player.clashes ?? 0,
    level: (guild.spoils?.levels ?? 0) + 1,
    count: applied.length + folkIn(world, guild, day).length,
    ...timesOn(dayNumber(world.now)),
    apply: Number(applied.includes(player.id)),
  };
}

/** The stronger hero deals more, and stands longer against the boss; his strength counts by its root. */
function fighterIn({ players }: World, id: number, day: number): ClashFighter {
  const player = players.find(id)!;
  const hero = fighterOf(id, contextOf(player))!;
  const { name, role_type: roleType, skins, skills } = hero;
  const power = Math.sqrt(powerOf(hero));
  return {
    uid: id,
    name,
    roleType,
    skins,
    skills: skills ?? [],
    hp: Math.round(60_000 + 400 * power),
    def: Math.round(power / 4),
    sceHurt: Math.ceil(power),
    sec: luckOf('late for the clash', id, day).below(WAIT_LENGTH),
  };
}

/** All who take part; whoever looks first settles how strong they are. */
export function fightersOf(world: World, guild: Guild, clash: Clash): ClashFighter[] {
  clash.fighters ??= [...clash.applied, ...folkIn(world, guild, clash.day)]
    .filter(id => memberOf(guild, id))
    .map(id => fighterIn(world, id, clash.day));
  return clash.fighters;
}

export const rankingOf = (sims: readonly MemberState[]) =>
  sims
    .map(({ player: { uid = 0, name = '' }, rhp }) => ({ uid, name, hurt: rhp }))
    .sort((a, b) => b.hurt - a.hurt);

/** How it goes, as far as it has come. */
export function simulate(world: World, guild: Guild, clash: Clash, events: BoxEvent[] = []) {
  const { fightStart, fightEnd } = timesOn(clash.day);
  const brought = (member: MemberState, level: number) =>
    note(events, member, (level + 1) % GREAT_STEP ? 1 : 2);
  const simulation = new ClashSimulation(fightersOf(world, guild, clash), tables.guildConquersRef, brought);
  return simulation.runTo(Math.min(world.now, fightEnd) - fightStart);
}

function note(events: BoxEvent[], { player: { name }, rhp }: MemberState, type: number): void {
  const known = events.find(event => event.name === name && event.type === type);
  if (known) Object.assign(known, { hurt: rhp, num: known.num! + 1 });
  else events.push({ name, hurt: rhp, type, num: 1 });
}

const times = (items: readonly Cost[], count: number): Cost[] =>
  count > 0 ? items.map(([itemId, amount]) => [itemId, amount * count]) : [];

const asItems = (items: readonly Cost[]) => items.map(([itemId, amount]) => ({ itemId, amount }));

/** Players are paid by mail, whether they are there or not. */
function settle(world: World, guild: Guild, clash: Clash): void {
  const events: BoxEvent[] = [];
  const { bossLevel: levels, sims } = simulate(world, guild, clash, events);
  const ranking = rankingOf(sims);
  guild.spoils = { levels, events, ranking };
  const isToday = dayNumber(world.now) === clash.day;
  const [first] = ranking;
  if (isToday && first) {
    const data = { msgId: TOLD_RESULT, strlist: [String(levels), first.name] };
    tellMembers(world, guild, cardText(ChatMsgType.NORMAL_MAIL, { data }));
  }
  for (const id of clash.applied) {
    const player = world.players.find(id);
    if (!player || !memberOf(guild, id)) continue;
    // Another guild may have paid him for the same evening.
    if ((player.clashDay ?? 0) >= clash.day) continue;
    player.clashDay = clash.day;
    const rank = ranking.findIndex(({ uid }) => uid === id) + 1;
    const awards = {
      rankAward: ClashRankAward,
      partAward: clash.seen.includes(id) ? ClashPartAward : [],
      contriAward: ClashContriAward[rank - 1] ?? ClashContriAward.at(-1)!,
      killAward: times(ClashKillAward, levels),
    };
    player.clashes = (player.clashes ?? 0) + 1;
    const words = [String(levels), String(rank)];
    sendMail(player, MAIL_RESULT, words, Object.values(awards).flat(), timesOn(clash.day).fightEnd);
    // Who comes back days later reads it in his mails.
    if (!isToday) continue;
    contextOf(player).push('onGuildChallengeResultNotify', {
      rank,
      rankAward: asItems(awards.rankAward),
      partAward: asItems(awards.partAward),
      contriAward: asItems(awards.contriAward),
      killAward: asItems(awards.killAward),
    });
  }
}
