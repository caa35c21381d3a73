import type { FishRow } from '#features/fishing/rows';
import { addFish, biteOf, isInHours, PullValue, WEIGHT_STEPS } from '#features/fishing/rules';
import type { FishInfo, FishingProcess, RoomEvent } from '#messages/records/fish';
import { systemUsed } from '#server/activities/system-use';
import { contextOf } from '#server/context';
import { refuse, type World } from '#server/feature';
import { playersOf, type Team, teamOf } from '#server/people/teams';
import { isTownsman } from '#server/people/townsfolk';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { SystemActiveType } from '#state/public-def/activities';
import { CommonTeamType } from '#state/public-def/cross-server';

/** A line in the water, and what is on its way to it. */
export interface Cast {
  fishId: number;
  fishWeight: number;
  fishTime: number;
  waitTime: number;
  /** Who goes to another team leaves it behind. */
  teamId: number;
}

declare module '#server/players' {
  interface Player {
    fishing: {
      /** Until then he may cast. */
      endTime: number;
      /** Tickets that he has handed in, and not begun. */
      waiting: number;
      /** 1 until the time is over. */
      bait: number;
      cast: Cast | null;
      bag: FishInfo[];
      /** The heaviest of each fish, and how many. */
      caught: FishInfo[];
      /** Kinds of which he has taken the reward. */
      books: number[];
      events: RoomEvent[];
      /** The number of the last one. */
      lastEvent: number;
      /** Until then a video lets him fish automatically. */
      autoEnd: number;
      /** When a townsman will do something next. */
      nextAt: number;
    };
  }
}

declare module '#server/people/teams' {
  interface Team {
    /** The leader has started: the team is at the pond. */
    isInPond?: boolean;
  }
}

export const { CrossFishPlay } = CommonTeamType;
export const parameters = tables.fishParameterRef;

/** Seconds by which an answer may come late, or the clock of the client be wrong. */
const GRACE = 2;
/** Seconds for which an event can be looked into, and how many wait. */
const EVENT_LASTS = 7200;
const EVENTS = 10;

export const fishRow = (id: number | undefined): FishRow | undefined =>
  tables.fishRef.find(row => row.id === id);

/** The player's team, which is at the pond. */
export function pondOf(world: World, player: Player): Team {
  const team = teamOf(world, CrossFishPlay, player);
  return team?.isInPond ? team : refuse('not at the pond');
}

export function processOf({ id, fishing: { cast, endTime } }: Player): FishingProcess {
  const { fishId = 0, fishTime = 0, waitTime = 0 } = cast ?? {};
  return { playerId: id, fishId, fishTime, waitTime, fisingEndTime: endTime };
}

function drawFish(world: World, isBaited: boolean): FishRow | undefined {
  const { random } = world;
  if (random.hits(parameters.noBite)) return undefined;
  return random.weighted(tables.fishRef, ({ chance, quality }) =>
    isBaited && quality < 3 ? chance / 2 : chance,
  );
}

export function cast(world: World, player: Player, team: Team): void {
  const { now, random } = world;
  const { fishing } = player;
  if (!isInHours(parameters, now)) refuse('the pond is closed');
  const isOut = fishing.cast?.teamId === team.id && now < biteOf(fishing.cast, parameters).end;
  if (isOut) refuse('the line is in the water already');
  if (fishing.endTime <= now) {
    if (fishing.waiting === 0) refuse('no time left');
    fishing.waiting--;
    Object.assign(fishing, { endTime: now + parameters.fishingDuration, bait: 0 });
  }
  const fish = drawFish(world, fishing.bait > 0);
  const [least, most] = fishing.bait > 0 ? parameters.waitWithBait : parameters.wait;
  fishing.cast = {
    fishId: fish?.id ?? 0,
    fishWeight: fish ? weightFor(fish, random.next()) : 0,
    fishTime: now,
    waitTime: least + random.below(most - least + 1),
    teamId: team.id,
  };
  for (const member of playersOf(world, team))
    contextOf(member).push('onFishingTeamPlayerFishing', { process: processOf(player) });
}

export function weightFor({ weight: [least, most] }: FishRow, share: number): number {
  const step = Math.min(WEIGHT_STEPS, Math.floor(share * (WEIGHT_STEPS + 1)));
  return Math.round(least + ((most - least) * step) / WEIGHT_STEPS);
}

/** Of its weight; the needle of the client says how well the rod was pulled. */
const kept: Readonly<Record<number, number>> = {
  [PullValue.Poor]: 0.5,
  [PullValue.Good]: 0.75,
  [PullValue.Perfect]: 1,
};

/** Ends the cast, with a fish or without. */
export function pull(world: World, player: Player, team: Team, value: number): void {
  const { now } = world;
  const { cast } = player.fishing;
  if (cast?.teamId !== team.id) refuse('nothing was cast');
  const { start, end } = biteOf(cast, parameters);
  if (now < start - GRACE) refuse('nothing bites yet');
  const fish = now <= end + GRACE && value in kept ? fishRow(cast.fishId) : undefined;
  if (!fish && now < end - GRACE && value !== PullValue.Missed) refuse('nothing bites');
  // As it was while the line was out.
  const process = processOf(player);
  player.fishing.cast = null;
  const share =
    fish && ((cast.fishWeight - fish.weight[0]) / (fish.weight[1] - fish.weight[0])) * kept[value]!;
  const fishInfo = fish && { fishId: fish.id, fishWeight: weightFor(fish, share!), fishCount: 1 };
  if (fishInfo) keep(player, fishInfo);
  for (const member of playersOf(world, team))
    contextOf(member).push('onFishingTeamPlayerPullFishing', { process, fishInfo });
  if (fishInfo) findEvent(world, player, team);
}

function keep(player: Player, fish: FishInfo): void {
  const { fishing } = player;
  fishing.bag = addFish(fishing.bag, fish);
  const best = fishing.caught.find(({ fishId }) => fishId === fish.fishId);
  if (best) {
    best.fishCount = (best.fishCount ?? 0) + 1;
    best.fishWeight = Math.max(best.fishWeight ?? 0, fish.fishWeight ?? 0);
  } else fishing.caught.push({ ...fish });
  systemUsed(player, SystemActiveType.fish);
}

/** All members can look into it. */
function findEvent(world: World, player: Player, team: Team): void {
  const members = playersOf(world, team);
  if (!world.random.hits(parameters.eventTriggerRate[members.length - 1] ?? 0)) return;
  const { id: eventId } = world.random.pick(tables.fishEventRef)!;
  for (const member of members) {
    const { fishing } = member;
    if (!isTownsman(member)) {
      const event = {
        id: ++fishing.lastEvent,
        eventId,
        playerId: player.id,
        endTime: world.now + EVENT_LASTS,
      };
      fishing.events = [...openEvents(member, world.now), event].slice(-EVENTS);
    }
    contextOf(member).push('onFishingTeamEventTrigger', { playerId: player.id, eventId });
  }
}

export const openEvents = ({ fishing }: Player, now: number): RoomEvent[] =>
  fishing.events.filter(({ endTime = 0 }) => endTime > now);
