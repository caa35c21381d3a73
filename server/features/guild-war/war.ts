import { WarPoints } from '#features/guild-war/rows';
import {
  LEAST_MEMBERS,
  lastCounted,
  ROUNDS,
  roundTimes,
  SEASON_WEEKS,
  timesOf,
} from '#features/guild-war/timetable';
import { contextOf } from '#server/context';
import type { World } from '#server/feature';
import { findGuild, type Guild, guildsOf, playersIn } from '#server/features/guild/guilds';
import { beats } from '#server/fight-records';
import { sayIn } from '#server/people/chat';
import { sendMail } from '#server/people/mail';
import { worldAt } from '#server/people/meanwhile';
import { areasAround } from '#server/people/rankings';
import { strengthOf } from '#server/people/strength';
import { luckOf } from '#server/random';
import { shared } from '#server/shared';
import { tables } from '#server/tables';
import { weekNumber } from '#startup/game-calendar';
import { cardText } from '#state/chat-cards';
import { ChannelType, ChatMsgType } from '#state/public-def/chat';
import { campOf, type DayResult } from './camp';
import { fightRoads, killsOf, type Road } from './fights';
import { closeWeek, firstWeek, legendOf, REMEMBERED, seasonNow } from './weeks';

/** Two guilds of different areas; the second is 0 for a bye. */
export interface Battle {
  guilds: [left: number, right: number];
  /** Once it has been fought. */
  winSide?: number;
  /** Only where players are in it: nobody else can see how it went. */
  roads?: Road[];
}

export interface Legend {
  week: number;
  uid: number;
  fight: number;
  score: number;
}

/** The war of all areas that meet. */
export interface War {
  week: number;
  /** How many steps of the week's timetable are done. */
  steps: number;
  /** Server seconds at which the fights of the present battles begin. */
  fightAt: number;
  battles: Battle[];
  /** Of guilds, this week and this season. */
  scores: Record<number, number>;
  season: Record<number, number>;
  /** The latest first. */
  legends: Legend[];
}

const { VictoryReward, FailureReward, SingleDayByeBonus } = tables.guildWarParametersRef;
const pointsFor = (id: number) => tables.battlePointsRef.find(row => row.id === id)!;
const dayRewards = [VictoryReward, FailureReward, SingleDayByeBonus];

/** By the status of a day. */
const endings = [
  '公会战胜利！奖励已通过邮件发放。',
  '公会战惜败，调整好阵容，明天再战！',
  '今天的公会战轮空，奖励已通过邮件发放。',
];

/** Texts of `mailRef`, by the status of a day. */
const dayMails = [1601, 1602, 1603];

const MVPS = 3;

export interface Place {
  serverId: number;
}

const keyOf = (world: World, place: Place): number => Math.min(...areasAround(world, place));

const wars = shared('guild war', (world, place): War => {
  const week = weekNumber(world.now);
  const legends = Array.from({ length: REMEMBERED }, (_, i) => week - 1 - i)
    .filter(each => each >= firstWeek(world, place))
    .map(each => legendOf(world, place, each));
  return { week, steps: 0, fightAt: 0, battles: [], scores: {}, season: {}, legends };
});

/** With all that was due until now. */
export function warOf(world: World, place: Place): War {
  const area = { serverId: keyOf(world, place) };
  const war = wars(world, area);
  const week = weekNumber(world.now);
  while (war.week < week) {
    goOn(world, area, war, Number.POSITIVE_INFINITY);
    // The season goes on to its end, where all are paid who have fought in it. Nobody has seen those after it.
    const isLast = seasonNow(world, area, war.week).round === SEASON_WEEKS;
    Object.assign(war, { week: isLast ? week : war.week + 1, steps: 0, battles: [], scores: {} });
    if (isLast) war.season = {};
  }
  goOn(world, area, war, world.now);
  return war;
}

function goOn(world: World, area: Place, war: War, until: number): void {
  const steps = stepsOf(war.week);
  while (war.steps < steps.length && steps[war.steps]!.at <= until) {
    const { run, at, round } = steps[war.steps]!;
    war.steps++;
    run(worldAt(world, at), area, war, at, round);
  }
}

type Step = (world: World, area: Place, war: War, at: number, round: number) => void;

const stepsOf = (week: number): { at: number; round: number; run: Step }[] =>
  ROUNDS.flatMap(round => {
    const { match, fight: begin, reward } = roundTimes(timesOf(week), round);
    const isLast = round === ROUNDS.at(-1);
    return [
      { at: match, round, run: draw },
      { at: begin, round, run: fight },
      { at: reward, round, run: count },
      ...(isLast ? [{ at: reward, round, run: closeWeek }] : []),
    ];
  });

// A war day

const allGuilds = (world: World, area: Place): Guild[] =>
  areasAround(world, area).flatMap(serverId => guildsOf(world, { serverId }));

const isLargeEnough = ({ members }: Guild): boolean => members.length >= LEAST_MEMBERS;

export const battleOf = ({ battles }: War, { gid }: Guild): Battle | undefined =>
  battles.find(({ guilds }) => guilds.includes(gid));

/** It takes part: today, or as soon as the next opponents are drawn. */
export const takesPart = (war: War, guild: Guild): boolean =>
  isLargeEnough(guild) || battleOf(war, guild) !== undefined;

export function opponentOf(world: World, war: War, { gid }: Guild): Guild | undefined {
  const other = battleOf(war, { gid } as Guild)?.guilds.find(each => each !== gid);
  return other ? findGuild(world, other) : undefined;
}

const powerOf = (world: World, { members }: Guild): number =>
  members.reduce((sum, { id }) => sum + strengthOf(world, id), 0);

/** Guilds that have done equally well meet, the strong ones first, but not in the same order each week. */
function draw(world: World, area: Place, war: War, at: number): void {
  const form = (guild: Guild) => 0.7 + 0.6 * luckOf('war draw', guild.gid, at).next();
  const waiting = allGuilds(world, area)
    .filter(isLargeEnough)
    .map(guild => ({
      guild,
      score: war.scores[guild.gid] ?? 0,
      power: powerOf(world, guild) * form(guild),
    }))
    .sort((a, b) => b.score - a.score || b.power - a.power)
    .map(({ guild }) => guild);
  war.battles = [];
  for (let first = waiting.shift(); first; first = waiting.shift()) {
    const { serverId, gid } = first;
    const place = waiting.findIndex(other => other.serverId !== serverId);
    const [other] = place < 0 ? [] : waiting.splice(place, 1);
    war.battles.push({ guilds: [gid, other?.gid ?? 0] });
  }
  for (const battle of war.battles) tellOpponents(world, battle);
}

/** Seconds in which news are news: nobody wants to read what he has missed days ago. */
const FRESH = 3600;

/** In the chat of a guild with players. */
function tell(world: World, guild: Guild, data: string): void {
  const [reader] = playersIn(world, guild);
  if (!reader || contextOf(reader).now - world.now > FRESH) return;
  const room = { serverId: guild.serverId, guildId: guild.gid };
  sayIn(world, ChannelType.FAMILY, room, cardText(ChatMsgType.GUILD_WAR, { data }));
}

function tellOpponents(world: World, { guilds }: Battle): void {
  const both = guilds.map(gid => (gid ? findGuild(world, gid) : undefined));
  for (const [side, guild] of both.entries()) {
    const other = both[1 - side];
    if (!guild) continue;
    const news = other
      ? `今天的对手是「${other.name}」，快去选择分路吧！`
      : '今天没有对手，好好准备明天的战斗吧！';
    tell(world, guild, news);
  }
}

function fight(world: World, area: Place, war: War, at: number): void {
  war.fightAt = at;
  // Whoever has grown large enough since the draw was told of a bye.
  for (const guild of allGuilds(world, area))
    if (isLargeEnough(guild) && !battleOf(war, guild)) war.battles.push({ guilds: [guild.gid, 0] });
  for (const battle of war.battles) {
    const [left, right] = battle.guilds.map(gid => (gid ? findGuild(world, gid) : undefined));
    if (!left || !right) {
      battle.winSide = left ? 0 : 1;
      continue;
    }
    const luck = luckOf('war', left.gid, at);
    if ([left, right].every(guild => playersIn(world, guild).length === 0)) {
      battle.winSide = beats(powerOf(world, left), powerOf(world, right), luck) ? 0 : 1;
      continue;
    }
    battle.roads = fightRoads(world, [left, right], at);
    battle.winSide = winnerOf(battle.roads);
    for (const guild of [left, right]) tell(world, guild, '公会战开始了！三路同时开战，快来为大家加油！');
  }
}

/** Two roads of three; where neither has them, more victories. */
function winnerOf(roads: readonly Road[]): number {
  const won = (side: number) => roads.filter(({ winSide }) => winSide === side).length;
  if (won(0) !== won(1)) return won(0) > won(1) ? 0 : 1;
  const kills = (side: number) => [...killsOf(roads, side).values()].reduce((sum, each) => sum + each, 0);
  return kills(0) >= kills(1) ? 0 : 1;
}

/** Score and rewards of a day. */
function count(world: World, _area: Place, war: War, _at: number, round: number): void {
  for (const battle of war.battles) {
    for (const [side, gid] of battle.guilds.entries()) {
      const guild = gid ? findGuild(world, gid) : undefined;
      if (!guild) continue;
      const hasOpponent = battle.guilds.every(Boolean);
      const status = !hasOpponent
        ? WarPoints.bye
        : battle.winSide === side
          ? WarPoints.victory
          : WarPoints.defeat;
      // Guilds without players don't fight on the roads: the stronger one counts as having won two.
      const unseen = status === WarPoints.victory ? 2 : 0;
      const roads = battle.roads?.filter(({ winSide }) => winSide === side).length ?? unseen;
      const score = pointsFor(status).guild + roads * pointsFor(WarPoints.road).guild;
      war.scores[gid] = (war.scores[gid] ?? 0) + score;
      war.season[gid] = (war.season[gid] ?? 0) + score;
      if (playersIn(world, guild).length > 0) reward(world, war, guild, { battle, side, round, status });
    }
  }
}

interface Outcome {
  battle: Battle;
  side: number;
  round: number;
  status: number;
}

/** For guilds with players: who did what, and mail for those who stood on a road. */
function reward(world: World, war: War, guild: Guild, { battle, side, round, status }: Outcome): void {
  const camp = campOf(world, guild);
  const standing = camp.roads.flat().map((id): [number, number] => [id, 0]);
  const kills = battle.roads ? killsOf(battle.roads, side) : new Map(standing);
  const best = [...kills]
    .map(([id, won]) => ({ id, kills: won, strength: strengthOf(world, id) }))
    .sort((a, b) => b.kills - a.kills || b.strength - a.strength)
    .slice(0, MVPS)
    .map(({ id, kills: won }) => ({ id, kills: won }));
  const own: DayResult['own'] = {};
  const opponent = opponentOf(world, war, guild)?.name ?? '';
  for (const player of world.players.list) {
    const won = kills.get(player.id);
    if (won === undefined) continue;
    const score = pointsFor(status).member + won * pointsFor(WarPoints.kill).member;
    own[player.id] = { kills: won, score };
    camp.scores[player.id] = (camp.scores[player.id] ?? 0) + score;
    player.warSeason = seasonNow(world, guild, war.week).season;
    sendMail(player, dayMails[status - 1]!, [opponent, String(won)], dayRewards[status - 1], world.now);
  }
  camp.result = { round, status, best, own };
  tell(world, guild, endings[status - 1]!);
}

/** The round whose result can be seen, as far as the guild has one. */
export const resultOf = (world: World, guild: Guild): DayResult | undefined => {
  const last = lastCounted(timesOf(weekNumber(world.now)), world.now);
  const { result } = campOf(world, guild);
  return result && result.round === last ? result : undefined;
};
