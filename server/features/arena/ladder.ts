import { ARENA_BEGIN, CROSS_SERVER_DAY } from '#features/arena/numbers';
import { SysArena } from '#features/arena/sys-arena';
import type { ArenaEntry } from '#messages/records/arena';
import { serverDay } from '#server/areas';
import { contextOf } from '#server/context';
import type { Context, World } from '#server/feature';
import { sendMail } from '#server/people/mail';
import { areasAround, type Place, ranked, rankIn, rankingPage, timesOf } from '#server/people/rankings';
import { findResident, type Resident, residentsOf } from '#server/people/residents';
import { openingLevel } from '#server/people/usual-progress';
import type { Player } from '#server/players';
import { everywhere, shared } from '#server/shared';
import { tables } from '#server/tables';
import { timer } from '#server/timers';
import { dayNumber, dayStart, weekNumber, weekStart } from '#startup/game-calendar';
import { Functions } from '#state/public-def/functions';

export const rows = new SysArena(tables);

interface Week {
  week: number;
  /** What each has won or lost by fights with players. Players take part once they have looked at the ladder. */
  gains: Record<number, number>;
}

/** One for all areas. The first who asks sets the clock that pays each night. */
const ladder = shared('arena', (world): Week => {
  awaitMidnight(world);
  return { week: weekNumber(world.now), gains: {} };
});

const awaitMidnight = (world: World): void =>
  world.after(dayStart(dayNumber(world.now) + 1) - world.now, midnight, {});

/** Texts of `mailRef`, and the bands that they go by. */
const DAILY = { mail: 110_001, kind: 1 };
const WEEKLY = { mail: 110_002, kind: 2 };

const midnight = timer('the arena pays its places', (world: World) => {
  const state = ladder(world, everywhere);
  const isNewWeek = weekNumber(world.now) > state.week;
  const players = world.players.list.filter(({ id }) => id in state.gains);
  const ranks = players.map(player => rankIn(placesFor(player, world), player));
  for (const [i, player] of players.entries()) {
    for (const { mail, kind } of isNewWeek ? [DAILY, WEEKLY] : [DAILY])
      sendMail(player, mail, [String(ranks[i])], rows.getRewardByRank(ranks[i], kind).award);
  }
  if (isNewWeek) Object.assign(state, { week: weekNumber(world.now), gains: {} });
  awaitMidnight(world);
});

// Places

/** Whose players meet: those of all older areas around, or of the own one. */
function areasOf(player: Player, world: World): number[] {
  const isOld = (serverId: number) => serverDay({ serverId }, world) >= CROSS_SERVER_DAY;
  return isOld(player.serverId) ? areasAround(world, player).filter(isOld) : [player.serverId];
}

const firstLevel = openingLevel(Functions.ARENA);

/** Fights of the keenest residents in a day, and the points that the strongest win in each. */
const KEENEST = 7;
const POINTS = 14;
/** Points that the strongest begin the week with. */
const AHEAD = 60;

/** The best first. */
export function placesFor(player: Player, world: World): Place[] {
  const { week, gains } = ladder(world, everywhere);
  const passed = Math.min(world.now, weekStart(week + 1)) - weekStart(week);
  const areas = areasOf(player, world);
  const strongest = Math.max(
    ...areas.flatMap(id => residentsOf(world, id)).map(({ fightScore }) => fightScore),
  );
  const ofResident = ({ id, level, fightScore }: Resident) => {
    if (level < firstLevel) return 0;
    const share = Math.sqrt(fightScore / strongest);
    const won = Math.floor(share * (AHEAD + POINTS * timesOf(id, `arena ${week}`, KEENEST, passed)));
    return Math.max(1, ARENA_BEGIN + won + (gains[id] ?? 0));
  };
  return ranked(world, areas, ({ id }) => (id in gains ? ARENA_BEGIN + gains[id]! : 0), ofResident);
}

export function takePart({ id }: Player, world: World): void {
  const { gains } = ladder(world, everywhere);
  gains[id] ??= 0;
}

export const takesPart = ({ id }: Player, world: World): boolean => id in ladder(world, everywhere).gains;

/** Nobody falls below 1, as he would leave the ladder. */
export function changePoints(id: number, points: number, by: number, world: World): void {
  const { gains } = ladder(world, everywhere);
  gains[id] = (gains[id] ?? 0) + Math.max(by, 1 - points);
}

/** Places from the first to the last one, counted from 1. */
export function entriesOf(
  places: readonly Place[],
  player: Player,
  first: number,
  last: number,
  context: Context,
): { list: ArenaEntry[]; own: ArenaEntry } {
  const page = { startPos: Math.max(0, first - 1), endPos: last - 1 };
  const { list, selfInfo, selfRank } = rankingPage(context, places, player, page);
  const entry = (showInfo: (typeof list)[number], rank: number) => ({
    rank,
    score: showInfo.value,
    showInfo,
  });
  return {
    list: list.map((showInfo, i) => entry(showInfo, page.startPos + i + 1)),
    own: selfInfo ? entry(selfInfo, selfRank) : {},
  };
}

// Opponents

const scoreOf = (id: number, world: World): number => {
  const resident = findResident(world, id);
  return resident ? resident.fightScore : contextOf(world.players.find(id)!).totals().fightScore;
};

/** Out of so many with similar points, and how many of those offered are no stronger than the player. */
const AROUND = 12;
const WEAKER = 2;
const OFFERED = 5;

/** Somebody for each taste, the one with most points first. */
export function opponentsOf(player: Player, context: Context): Place[] {
  const places = placesFor(player, context);
  const { value: own = ARENA_BEGIN } = places.find(({ id }) => id === player.id) ?? {};
  const near = places
    .filter(({ id }) => id !== player.id)
    .sort((a, b) => Math.abs(a.value - own) - Math.abs(b.value - own));
  const { fightScore } = context.totals();
  const weaker = near.filter(({ id }) => scoreOf(id, context) <= fightScore).slice(0, AROUND / 2);
  const chosen = some(weaker, WEAKER, context);
  const others = near.slice(0, AROUND).filter(place => !chosen.includes(place));
  return [...chosen, ...some(others, OFFERED - chosen.length, context)].sort((a, b) => b.value - a.value);
}

function some<T>(list: readonly T[], count: number, { random }: Context): T[] {
  const left = [...list];
  return Array.from(
    { length: Math.min(count, left.length) },
    () => left.splice(random.below(left.length), 1)[0]!,
  );
}
