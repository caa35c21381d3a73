import { GRADE_SIZE, ROBOTS, SEASON_BEGIN } from '#features/cross-arena/numbers';
import type { RankEntry } from '#messages/records/player-show';
import { contextOf } from '#server/context';
import { type Context, refuse, type World } from '#server/feature';
import { rows } from '#server/features/arena/ladder';
import { monsterFighter, powerOf } from '#server/fight-records';
import { areasAround, type Place, timesOf } from '#server/people/rankings';
import { type Resident, residentsOf } from '#server/people/residents';
import { type Player, showOf } from '#server/players';
import { luckOf } from '#server/random';
import { tables } from '#server/tables';
import { DAY, weekStart } from '#startup/game-calendar';
import { WHOLE } from '#state/utils/number-texts';
import { isRanked, seasonState } from './seasons';

const grades = rows.crossDanGradingRef.length;

export const isRobot = (id: number): boolean => id >= 1 && id <= ROBOTS;

/** The residents of a grade, who are as strong as its number says. They are the same all season. */
function residentsIn(player: { serverId: number }, grade: number, season: number, world: World): Resident[] {
  const all = areasAround(world, player).flatMap(id => residentsOf(world, id));
  all.sort((a, b) => a.fightScore - b.fightScore);
  const [from, to] = [grade - 1, grade].map(each => Math.floor((each * all.length) / grades));
  const luck = ({ id }: Resident) => luckOf('cross arena', season, id).next();
  return all
    .slice(from, to)
    .sort((a, b) => luck(a) - luck(b))
    .slice(0, GRADE_SIZE - ROBOTS);
}

/** What the weakest robot of a grade is worth, as a share of its average resident, and what the strongest has more. */
const WEAKEST = 0.5;
const RANGE = 0.5;

/** How often the keenest fight on a day, and the points that they win. */
const KEENEST = 7;
const POINTS = 12;

export interface Grade {
  /** The best first. */
  places: Place[];
  robots: Map<number, RankEntry>;
}

/** All who fight for the places of the player's grade. */
export function gradeOf(player: Player, grade: number, world: World): Grade {
  const { season, gains } = seasonState(world);
  const residents = residentsIn(player, grade, season, world);
  const passed = Math.min(world.now - weekStart(season), 6 * DAY);
  const pointsOf = (id: number, keenest: number) =>
    Math.max(
      1,
      SEASON_BEGIN + POINTS * timesOf(id, `cross arena ${season}`, keenest, passed) + (gains[id] ?? 0),
    );
  const areas = areasAround(world, player);
  const players = world.players.list.filter(
    other => areas.includes(other.serverId) && isRanked(other, season) && other.crossArena.grade === grade,
  );
  const robots = Array.from({ length: ROBOTS }, (_, i) => i + 1);
  const places = [
    ...players.map(({ id, crossArena }) => ({ id, value: crossArena.points })),
    ...residents.map(({ id }) => ({ id, value: pointsOf(id, KEENEST) })),
    ...robots.map(id => ({ id, value: pointsOf(id + 100 * grade, 2) })),
  ].sort((a, b) => b.value - a.value);
  const usual = residents.reduce((sum, { fightScore }) => sum + fightScore, 0) / residents.length;
  const strengthOf = (id: number) => usual * (WEAKEST + (RANGE * id) / ROBOTS);
  return { places, robots: new Map(robots.map(id => [id, robot(id, grade, strengthOf(id))])) };
}

const names = ['天枢', '天璇', '天玑', '天权', '玉衡', '开阳', '摇光', '紫微', '太微', '天市'];
const FAMILIES = 3;

/** `valueStr` makes the monster of the grade as strong as that. */
function robot(id: number, grade: number, strength: number): RankEntry {
  const { camp } = rows.gradeRobotMap.get(grade)!;
  const [[monster, level] = [0, 0]] = tables.monsterCampRef![camp]!.Monstercamp!;
  const body = powerOf(monsterFighter(monster, level) ?? refuse('no such monster'));
  return {
    id,
    serverId: 0,
    name: `机关·${names[id - 1]}`,
    head: '1',
    role_type: 1 + (id % FAMILIES),
    skins: {},
    level,
    fightScore: String(Math.floor(strength)),
    valueStr: String(Math.round((WHOLE * strength) / body)),
  };
}

/** Whom the player meets in the next grading fight: one of the grade that his victories would lead to. */
export function gradingRobot(player: Player, context: Context): RankEntry {
  const { wins, fights } = player.crossArena;
  const { rankId: grade } = rows.winFieldRobotMap.get(wins) ?? refuse('no such robot');
  const { valueStr = '', ...show } = gradeOf(player, grade, context).robots.get(1 + (fights % ROBOTS))!;
  return { ...show, value: Number(valueStr) };
}

export function entryOf({ id, value }: Place, { robots }: Grade, { players, areas }: World): RankEntry {
  const robot = robots.get(id);
  if (robot) return { ...robot, value };
  const other = players.find(id)!;
  const serverName = areas.find(({ serverId }) => serverId === other.serverId)?.name;
  return { ...showOf(other), fightScore: String(contextOf(other).totals().fightScore), serverName, value };
}
