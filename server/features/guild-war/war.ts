import { GradeLevel } from '#features/guild-war/kinds';
import { WarPoints } from '#features/guild-war/rows';
import {
  LEAST_MEMBERS,
  lastCounted,
  ROUNDS,
  rewardGroup,
  roundTimes,
  SEASON_WEEKS,
  seasonOf,
  timesOf,
} from '#features/guild-war/timetable';
import { serverDay } from '#server/areas';
import type { World } from '#server/feature';
import { findGuild, type Guild, guildsOf, playersIn } from '#server/features/guild/guilds';
import { beats } from '#server/fight-records';
import type { Cost } from '#server/items';
import { sendMail } from '#server/people/mail';
import { areasAround } from '#server/people/rankings';
import { residentsOf } from '#server/people/residents';
import { luckOf } from '#server/random';
import { shared } from '#server/shared';
import { tables } from '#server/tables';
import { weekNumber } from '#startup/game-calendar';
import { campOf, type DayResult } from './camp';
import { fightRoads, killsOf, type Road, strengthOf } from './fights';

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
interface War {
  week: number;
  /** So many steps of the week are done. */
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

/** Texts of `mailRef`: the day by its status, then the week and the season. */
const dayMails = [1601, 1602, 1603];
const PLACE_MAIL = 1604;
const SCORE_MAIL = 1605;
const SEASON_MAIL = 1606;

/** Weeks of which the best fighters are remembered. */
const REMEMBERED = 10;
const MVPS = 3;

interface Place {
  serverId: number;
}

const keyOf = (world: World, place: Place): number => Math.min(...areasAround(world, place));

/** When the oldest of the areas opened. */
const firstWeek = (world: World, place: Place): number => {
  const areas = areasAround(world, place);
  return Math.min(
    ...world.areas.filter(({ serverId }) => areas.includes(serverId)).map(({ openDt }) => weekNumber(openDt)),
  );
};

export const seasonNow = (world: World, place: Place, week = weekNumber(world.now)) =>
  seasonOf(week, firstWeek(world, place));

const wars = shared('guild war', (world, place): War => {
  const week = weekNumber(world.now);
  const legends = Array.from({ length: REMEMBERED }, (_, i) => week - 1 - i)
    .filter(each => each >= firstWeek(world, place))
    .map(each => legendOf(world, place, each));
  return { week, steps: 0, fightAt: 0, battles: [], scores: {}, season: {}, legends };
});

/** One of the strongest, for weeks that nobody has seen. */
function legendOf(world: World, place: Place, week: number): Legend {
  const luck = luckOf('war legend', place.serverId, week);
  const strongest = areasAround(world, place)
    .flatMap(serverId => residentsOf(world, serverId))
    .sort((a, b) => b.fightScore - a.fightScore)
    .slice(0, 3 * REMEMBERED);
  const { id: uid, fightScore: fight } = luck.pick(strongest)!;
  return { week, uid, fight, score: 300 + 10 * luck.below(20) };
}

/** With all that was due until now. */
export function warOf(world: World, place: Place): War {
  const area = { serverId: keyOf(world, place) };
  const war = wars(world, area);
  const week = weekNumber(world.now);
  if (war.week !== week) {
    goOn(world, area, war, Number.POSITIVE_INFINITY);
    const isNewSeason = seasonNow(world, area, week).season !== seasonNow(world, area, war.week).season;
    Object.assign(war, { week, steps: 0, battles: [], scores: {} });
    if (isNewSeason) war.season = {};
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

/** Nobody may have looked for days: then all of it happens as it would have at its time. */
const worldAt = (world: World, now: number): World => Object.create(world, { now: { value: now } });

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

/** Guilds that have done equally well meet, the strong ones first. */
function draw(world: World, area: Place, war: War): void {
  const waiting = allGuilds(world, area)
    .filter(isLargeEnough)
    .map(guild => ({ guild, score: war.scores[guild.gid] ?? 0, power: powerOf(world, guild) }))
    .sort((a, b) => b.score - a.score || b.power - a.power)
    .map(({ guild }) => guild);
  war.battles = [];
  for (let first = waiting.shift(); first; first = waiting.shift()) {
    const { serverId, gid } = first;
    const place = waiting.findIndex(other => other.serverId !== serverId);
    const [other] = place < 0 ? [] : waiting.splice(place, 1);
    war.battles.push({ guilds: [gid, other?.gid ?? 0] });
  }
}

function fight(world: World, _area: Place, war: War, at: number): void {
  war.fightAt = at;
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
      const roads = battle.roads?.filter(({ winSide }) => winSide === side).length ?? (status === 1 ? 2 : 0);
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
    sendMail(player, dayMails[status - 1]!, [opponent, String(won)], dayRewards[status - 1]);
  }
  camp.result = { round, status, best, own };
}

// The week

/** All guilds that have some score, the best first. */
export const ranking = (war: War, scores: 'scores' | 'season' = 'scores'): { gid: number; score: number }[] =>
  Object.entries(war[scores])
    .map(([gid, score]) => ({ gid: Number(gid), score }))
    .sort((a, b) => b.score - a.score || a.gid - b.gid);

export const gradeOf = (score: number): number =>
  tables.guildWarRanksRef.findLast(row => score >= row.score)?.grade ?? 1;

function closeWeek(world: World, area: Place, war: War, at: number): void {
  const places = ranking(war);
  const { season, round } = seasonNow(world, area, war.week);
  let legend = legendOf(world, area, war.week);
  for (const [i, { gid }] of places.entries()) {
    const guild = findGuild(world, gid);
    const scores = guild?.war?.week === war.week ? guild.war.scores : {};
    for (const [id, score] of Object.entries(scores)) {
      const player = world.players.find(Number(id));
      if (!player) continue;
      const group = rewardGroup(serverDay(player, { now: at, areas: world.areas }), at);
      const isOf = ({ day: [from, to] }: { day: readonly [number, number] }) => from <= group && group < to;
      const forPlace = tables.guildWarRewardsRef.find(
        row => isOf(row) && row.section[0] <= i + 1 && i + 1 <= row.section[1],
      );
      const forScore = tables.guildWarPersonalRewardsRef.findLast(row => isOf(row) && row.score <= score);
      mailPrize(player, PLACE_MAIL, [String(i + 1)], forPlace?.reward);
      mailPrize(player, SCORE_MAIL, [String(score)], forScore?.reward);
      if (round === SEASON_WEEKS) {
        const grade = gradeOf(war.season[gid] ?? 0);
        const row = tables.guildWarRanksRef.find(each => each.grade === grade);
        mailPrize(player, SEASON_MAIL, [String(season), GradeLevel[grade - 1]!], row?.reward);
      }
      if (score > legend.score)
        legend = { week: war.week, uid: player.id, fight: strengthOf(world, player.id), score };
    }
  }
  war.legends = [legend, ...war.legends].slice(0, REMEMBERED);
}

function mailPrize(
  player: Parameters<typeof sendMail>[0],
  mail: number,
  words: string[],
  prize: readonly Cost[] | undefined,
): void {
  if (prize) sendMail(player, mail, words, prize);
}

/** The round whose result can be seen, as far as the guild has one. */
export const resultOf = (world: World, guild: Guild): DayResult | undefined => {
  const last = lastCounted(timesOf(weekNumber(world.now)), world.now);
  const { result } = campOf(world, guild);
  return result && result.round === last ? result : undefined;
};
