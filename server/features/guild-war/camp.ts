import {
  lastCounted,
  periodAt,
  ROUNDS,
  type RoundTimes,
  roundTimes,
  timesOf,
} from '#features/guild-war/timetable';
import type { World } from '#server/feature';
import { type Guild, memberOf } from '#server/features/guild/guilds';
import { livesThere } from '#server/people/townsfolk';
import { luckOf } from '#server/random';
import { DAY, weekNumber, weekStart } from '#startup/game-calendar';
import { type Building, buildBySelf, newBuilding } from './building';

/** What a guild has in the war of a week. */
export interface Camp {
  week: number;
  /** Members on the top, middle and bottom road; who fights first stands first. */
  roads: [top: number[], middle: number[], bottom: number[]];
  building: Building;
  /** Artifacts of players: townsfolk need none kept. */
  placed: { uid: number; road: number; time: number }[];
  /** The last day that has been counted, for guilds with players. */
  result?: DayResult;
  /** Score of its players. */
  scores: Record<number, number>;
}

export interface DayResult {
  round: number;
  /** 1 won, 2 lost, 3 a bye. */
  status: number;
  best: { id: number; kills: number }[];
  /** Of players who stood on a road: opponents whom they beat, and their score of the day. */
  own: Record<number, { kills: number; score: number }>;
}

declare module '#server/features/guild/guilds' {
  interface Guild {
    war?: Camp;
  }
}

/** Townsfolk leave room for players. */
const FOLK_ON_ROAD = 12;

export const thisWeek = ({ now }: Pick<World, 'now'>) => timesOf(weekNumber(now));

export const periodOf = ({ now }: Pick<World, 'now'>) => periodAt(timesOf(weekNumber(now)), now);

/** The war day that it is, also until its result leaves the scene in the next morning. */
export function roundNow(world: Pick<World, 'now'>): RoundTimes | undefined {
  const times = thisWeek(world);
  return ROUNDS.map(round => roundTimes(times, round)).find(
    ({ match, next }) => match <= world.now && world.now < next,
  );
}

/** The latest moment at which members could join a road. */
function lastOpening(world: World): number {
  const { now } = world;
  const round = roundNow(world);
  if (round) return Math.min(now, round.wait);
  const last = lastCounted(thisWeek(world), now);
  return last ? roundTimes(thisWeek(world), last).wait : now;
}

export function campOf(world: World, guild: Guild): Camp {
  const week = weekNumber(world.now);
  if ((guild.war?.week ?? 0) < week) {
    const building = newBuilding(guild, weekStart(week));
    guild.war = { week, roads: [[], [], []], building, placed: [], scores: {} };
  }
  const camp = guild.war!;
  const left = (id: number) => !memberOf(guild, id);
  if (camp.roads.some(ids => ids.some(left)))
    camp.roads = camp.roads.map(ids => ids.filter(id => !left(id))) as Camp['roads'];
  gather(world, guild, camp);
  buildBySelf(world, guild, camp.building);
  return camp;
}

/** Members of the town come by themselves, most of them on the first day. */
function gather(world: World, { members }: Guild, { week, roads }: Camp): void {
  const until = lastOpening(world);
  const standing = new Set(roads.flat());
  const coming = members
    .filter(({ id }) => livesThere(id) && !standing.has(id))
    .map(({ id, since }) => {
      const luck = luckOf('war road', id, week);
      return { id, at: Math.max(since, weekStart(week) + luck.next() * DAY), road: luck.below(3) };
    })
    .filter(({ at }) => at <= until)
    .sort((a, b) => a.at - b.at);
  for (const { id, road } of coming) {
    const free = [road, (road + 1) % 3, (road + 2) % 3].find(
      each => roads[each]!.filter(livesThere).length < FOLK_ON_ROAD,
    );
    if (free !== undefined) roads[free]!.push(id);
  }
}

/** The road of a member, from 1; 0 without any. */
export const roadOf = ({ roads }: Pick<Camp, 'roads'>, id: number): number =>
  roads.findIndex(ids => ids.includes(id)) + 1;
