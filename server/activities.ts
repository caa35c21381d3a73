import type { ActivityRow } from '#features/activities/rows';
import type { ItemChange } from '#messages/records/item-change';
import { dayNumber, dayStart, HOUR, secondOf } from '#startup/game-calendar';
import type { Activity, RecordOf } from '#state/activities';
import type { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { TaskConditionType } from '#state/public-def/tasks';
import { conditionsOf } from '#state/tables/task-conditions';
import { serverDay } from './areas';
import { contextOf } from './context';
import { type Context, refuse, type World } from './feature';
import type { Cost } from './items';
import { ranked, timesOf } from './people/rankings';
import type { Resident } from './people/residents';
import type { Player } from './players';
import { tables } from './tables';
import { meets } from './tasks';

declare module './players' {
  interface Player {
    /** By activity. A record belongs to the run that began at this time. */
    activities: Record<number, { openTime: number; record: object }>;
  }
}

/** An activity that runs, for one player. */
export interface Run<Record = object> {
  player: Player;
  context: Context;
  row: ActivityRow;
  /** What its kind's own tables call it: the first of `clientData`. */
  group: number;
  times: Activity;
  /** 1 on the day on which it opened. */
  day: number;
  /** It has ended, and only what has been won can still be taken. */
  isOver: boolean;
  /** What is kept of the player until the activity ends. Change it as you like: he is told. */
  record: Record;
}

/** What a feature does for one kind of activity. Whoever asks takes part: it runs, and is open to him. */
export interface ActivityService<Record = object> {
  /** The record with which a player begins each run. */
  begin(run: Omit<Run, 'record'>): Record;
  /** Comes before everything else, for what changes with time, such as the days of a sign-in. */
  renew?(run: Run<Record>): void;
  /** What the client gets of the record, if not all. */
  info?(run: Run<Record>): object;
  /** The client asks for the record: the time for pushes that its page waits for. */
  asked?(run: Run<Record>): void;
  /** An operation. Only whole numbers from 0 up get here, lists of them, and texts, which can hold anything. */
  option?(
    run: Run<Record>,
    ask: Readonly<globalThis.Record<string, number>>,
    lists: Lists,
    texts: Readonly<globalThis.Record<string, string>>,
  ): object | undefined;
  /** Gives a reward, once. */
  reward?(run: Run<Record>, type: number, value: number): ItemChange[];
  /** Something waits for the player. */
  isRed?(run: Run<Record>): boolean;
  /** What the ranking of the activity goes by; who has nothing is not on it. */
  rankedBy?(record: Record): number;
  /**
   * What a resident has reached who has done so often what counts here, `MOST_TIMES` a day at most. With it residents are in
   * the ranking, too.
   */
  ofResidents?(times: number, group: number, resident: Resident): number;
  /** What a place in the ranking takes at least. */
  leastFor?(group: number, rank: number): number;
  /** What it brings when the activity ends, see `awaitPrizes`. */
  prizeFor?(group: number, rank: number): readonly Cost[] | undefined;
}

type Lists = Readonly<Record<string, readonly number[]>>;

export type ActivityServices = {
  [Kind in ACTIVITY_MODE_TYPE]?: ActivityService<RecordOf<Kind>>;
};

const ALWAYS_OPEN = 2;
const WEEK = 7 * 24;

const hoursOf = ({ hours = WEEK }: ActivityRow): number => hours;

/** By kind. Every answer to a player asks for all of them, so each list of features is looked through once. */
const servicesOf = new WeakMap<Context['features'], Map<number, ActivityService>>();

function gather(features: Context['features']): Map<number, ActivityService> {
  const services = new Map<number, ActivityService>();
  for (const { activities = {} } of features) {
    for (const [kind, service] of Object.entries(activities)) {
      if (services.has(Number(kind))) throw new Error(`two features serve activities of the kind ${kind}`);
      services.set(Number(kind), service as ActivityService);
    }
  }
  servicesOf.set(features, services);
  return services;
}

export function serviceOf(
  { features }: Pick<Context, 'features'>,
  { modelId }: Pick<ActivityRow, 'modelId'>,
): ActivityService | undefined {
  return (servicesOf.get(features) ?? gather(features)).get(modelId);
}

/** By the rules of the client, which else would ask again and again. */
function isOpenTo(player: Player, row: ActivityRow, today: number): boolean {
  const { startTimeType, serverOpenDay, openCondition, openConditions } = row;
  return (
    startTimeType === ALWAYS_OPEN ||
    (today >= serverOpenDay && conditionsOf(openCondition).every(condition => meets(player, condition))) ||
    conditionsOf(openConditions).some(condition => meets(player, condition))
  );
}

/** The present run or, in a pause, the next one. Runs begin at the same time for all players of an area. */
function datesOf(row: ActivityRow, opening: number, now: number): Omit<Activity, 'redPoint'> | undefined {
  const hours = hoursOf(row);
  const { id: actId, modelId: actType, everyHours = hours, claimHours = 0 } = row;
  const first = dayStart(dayNumber(opening) + row.serverOpenDay - 1);
  const every = everyHours * HOUR;
  const stays = (hours + claimHours) * HOUR;
  let openTime = first + (every && Math.max(0, Math.floor((now - first) / every)) * every);
  if (now >= openTime + stays) {
    if (!every) return undefined;
    openTime += every;
  }
  if (row.startTime && openTime < secondOf(row.startTime)) return undefined;
  if (row.endTime && openTime >= secondOf(row.endTime)) return undefined;
  const endTime = openTime + hours * HOUR;
  return {
    actId,
    actType,
    openTime,
    endTime,
    closeTime: openTime + stays,
    cycleTime: every && openTime + every,
  };
}

/** The same for all activities of a player. */
function momentOf(player: Player) {
  const context = contextOf(player);
  const area = context.areas.find(({ serverId }) => serverId === player.serverId);
  return { context, opening: area?.openDt ?? context.now, today: serverDay(player, context) };
}

/** All that the player is told of: also what opens later, but nothing that no feature serves. */
export function activitiesOf(player: Player): Run[] {
  const moment = momentOf(player);
  return (tables.ActivityCommon ?? []).flatMap(row => runOf(player, row, moment) ?? []);
}

const asksForActivity: ReadonlySet<number> = new Set([
  TaskConditionType.value_activity_active,
  TaskConditionType.value_activity_open,
]);

/** As `meets`, also where an activity has to run for the player. */
export function meetsNow(player: Player, condition: readonly number[]): boolean {
  const [kind = 0, activity] = condition;
  if (!asksForActivity.has(kind)) return meets(player, condition);
  return activitiesOf(player).some(
    ({ row, times, context, isOver }) => row.id === activity && times.openTime <= context.now && !isOver,
  );
}

/** Of rows that change with the age of the server, the `areaDay` that holds for the whole run. */
export function areaDayOf(
  { player, context, times, group }: Omit<Run, 'record'>,
  rows: readonly { group: number; areaDay: number }[] = [],
): number {
  const age = serverDay(player, { now: times.openTime, areas: context.areas });
  const days = rows.filter(row => row.group === group).map(({ areaDay }) => areaDay);
  return Math.max(0, ...days.filter(day => day <= age));
}

function runOf(player: Player, row: ActivityRow, moment = momentOf(player)): Run | undefined {
  const { context, opening, today } = moment;
  const { now } = context;
  const service = serviceOf(context, row);
  const isOpen = service && isOpenTo(player, row, today);
  const times = isOpen && datesOf(row, opening, now);
  if (!times) return undefined;
  const day = dayNumber(now) - dayNumber(times.openTime) + 1;
  const start = {
    player,
    context,
    row,
    group: row.clientData?.[0] ?? 0,
    times: { ...times, redPoint: 0 },
    day,
    isOver: now >= times.endTime,
  };
  player.activities ??= {};
  const known = player.activities[row.id];
  const isSame = known?.openTime === times.openTime;
  const record = isSame ? known.record : service.begin(start);
  const run: Run = { ...start, record };
  if (times.openTime > now) return run;
  player.activities[row.id] = { openTime: times.openTime, record };
  service.renew?.(run);
  run.times.redPoint = service.isRed?.(run) ? 1 : 0;
  return run;
}

/** Refuses what does not run, or is not open to the player. */
export function activityOf(player: Player, actId: number): { run: Run; service: ActivityService } {
  const row = tables.ActivityCommon?.find(({ id }) => id === actId);
  const run = row && runOf(player, row);
  if (!run || run.times.openTime > run.context.now) refuse('no such activity runs');
  return { run, service: serviceOf(run.context, run.row)! };
}

/**
 * The activities of one kind in which the player takes part, for what he does elsewhere in the game. What he did earlier,
 * in server seconds, counts only for runs that had begun by then.
 */
export function runsOf<Kind extends ACTIVITY_MODE_TYPE>(
  player: Player,
  kind: Kind,
  doneAt = Number.POSITIVE_INFINITY,
): Run<RecordOf<Kind>>[] {
  const rows = (tables.ActivityCommon ?? []).filter(({ modelId }) => modelId === kind);
  const moment = momentOf(player);
  const runs = rows.flatMap(row => runOf(player, row, moment) ?? []);
  return runs.filter(({ times, context }) => times.openTime <= Math.min(context.now, doneAt)) as Run<
    RecordOf<Kind>
  >[];
}

const isNothing = (value: unknown): boolean =>
  !value || (typeof value === 'object' && Object.keys(value).length === 0);

/** A record as the client gets it: the game servers leave out what is empty or 0. */
export const toldRecord = (record: object): object =>
  Object.fromEntries(Object.entries(record).filter(([, value]) => !isNothing(value)));

export const infoOf = (service: ActivityService, run: Run): string =>
  JSON.stringify(toldRecord(service.info?.(run) ?? run.record));

interface Ranked {
  id: number;
  value: number;
  /** From 1. Places that nobody has reached stay empty. */
  rank: number;
}

/** Some activities ask for something even for the last place: who has less has none. */
const PLACES = 1000;

/** One of so many residents takes part, others in each run. */
const ONE_OF = 6;
/** So often the keenest of them do each day what counts. */
export const MOST_TIMES = 100;

/** The people of an area by what they have reached in a run, the best first. */
export function rankingOf(
  world: World,
  { actId, openTime, serverId }: { actId: number; openTime: number; serverId: number },
): Ranked[] {
  const row = tables.ActivityCommon?.find(({ id }) => id === actId);
  const service = row && serviceOf(world, row);
  if (!row || !service?.rankedBy) return [];
  const { rankedBy, ofResidents, leastFor } = service;
  const group = row.clientData?.[0] ?? 0;
  const seconds = Math.min(world.now - openTime, hoursOf(row) * HOUR);
  const places = ranked(
    world,
    [serverId],
    ({ activities }) => {
      const known = activities?.[actId];
      return known?.openTime === openTime ? rankedBy(known.record) : 0;
    },
    resident => {
      if (!ofResidents || (resident.id + dayNumber(openTime)) % ONE_OF > 0) return 0;
      const times = timesOf(resident.id, `activity ${actId} ${openTime}`, MOST_TIMES, seconds);
      return ofResidents(times, group, resident);
    },
  );
  const least = (rank: number) => leastFor?.(group, rank) ?? 0;
  let rank = 0;
  return places.flatMap(place => {
    do rank++;
    while (rank <= PLACES && least(rank) > place.value);
    return rank <= PLACES ? [{ ...place, rank }] : [];
  });
}
