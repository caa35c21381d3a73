import { ACTION_LIMIT, ACTION_STEP, troopRules } from '#features/guild-map/effects';
import { GvgObjectType } from '#features/guild-map/kinds';
import type { MapPlaceRow } from '#features/guild-map/rows';
import type { Season } from '#features/guild-map/timetable';
import type { TacticRecord, TacticUse } from '#messages/records/guild-map';
import type { World } from '#server/feature';
import { findGuild, type Guild, guildsOf } from '#server/features/guild/guilds';
import { tables } from '#server/tables';

/** A player's troop, and what he has on the map. Residents have none: `folk` says how strong theirs are. */
export interface Troop {
  gid: number;
  /** Where it stands, or has set out. */
  cityId: number;
  military: number;
  score: number;
  source: number;
  action: number;
  /** Server seconds from which the next action points count. */
  actionAt: number;
  /** To be claimed. */
  merit: number;
  /** Troops that are on their way back, all at once. */
  wait: number;
  waitEnd: number;
}

/** A city, as far as it is not as in the beginning. */
export interface Holding {
  gid: number;
  guard: number;
  /** When its guards are complete again. */
  resetDt: number;
  protectDt: number;
  giveupDt: number;
  /** Name of the guild that was there first. */
  first: string;
  garrison: number[];
}

export interface Alliance {
  score: number;
  source: number;
  targets: number[];
  friends: number[];
  applies: number[];
  technologys: Record<number, number>;
  tactics: { id: number; dt: number; cityId: number }[];
  used: Record<number, number>;
}

export interface March {
  id: number;
  gid: number;
  route: number[];
  seconds: number[];
  startDt: number;
  endDt: number;
  /** In a mine. */
  pos: number;
}

export interface Miner {
  id: number;
  gid: number;
  pos: number;
  dug: number;
}

export interface Beast {
  life: number;
  lifeMax: number;
  resetDt: number;
  hurts: Record<number, number>;
}

/** Strengths with which two came, and what was left. The winner is the one who has some left. */
export interface Clash {
  cityId: number;
  dt: number;
  /** 0 for the guards of a city. */
  ids: [attacker: number, defender: number];
  came: [number, number];
  left: [number, number];
}

/** All that happens on a map in one season. */
export interface Realm extends Season {
  serverIds: number[];
  /** Its rewards have been sent. */
  isClosed: boolean;
  /** Server seconds until which five minutes after the other have been counted. */
  countedAt: number;
  cities: Record<number, Holding>;
  guilds: Record<number, Alliance>;
  troops: Record<number, Troop>;
  folk: Record<number, number>;
  marches: March[];
  mines: Record<number, Miner[]>;
  beasts: Record<number, Beast>;
  /** The latest first. */
  tacticLog: Required<TacticRecord>[];
  clashes: Clash[];
}

export const rules = tables.crossGVGParameterRef;
const rows = new Map(tables.crossGVGArchitectureRef.map(row => [row.id, row]));

export const newRealm = (season: Season, serverIds: number[]): Realm => ({
  ...season,
  serverIds,
  isClosed: false,
  countedAt: season.startDt,
  cities: {},
  guilds: {},
  troops: {},
  folk: {},
  marches: [],
  mines: {},
  beasts: {},
  tacticLog: [],
  clashes: [],
});

// Places

export const placeRow = (id: number): MapPlaceRow | undefined => rows.get(id);

export const placesOf = ({ mapId }: Realm, type: number): MapPlaceRow[] =>
  [...rows.values()].filter(row => row.mapId === mapId && row.type === type);

export function cityOf(realm: Realm, id: number): Holding {
  realm.cities[id] ??= {
    gid: 0,
    guard: placeRow(id)!.guardNumber,
    resetDt: 0,
    protectDt: 0,
    giveupDt: 0,
    first: '',
    garrison: [],
  };
  return realm.cities[id]!;
}

export const heldBy = ({ cities }: Realm, gid: number): number[] =>
  Object.entries(cities)
    .filter(([, city]) => city.gid === gid)
    .map(([id]) => Number(id));

export const isOpen = ({ startDt }: Realm, { openTime }: MapPlaceRow, at: number): boolean =>
  at >= startDt + openTime;

// Guilds

const FIRST_SUPPLIES = 300;

export const allianceOf = ({ guilds }: Realm, gid: number): Alliance => {
  guilds[gid] ??= {
    score: 0,
    source: FIRST_SUPPLIES,
    targets: [],
    friends: [],
    applies: [],
    technologys: {},
    tactics: [],
    used: {},
  };
  return guilds[gid]!;
};

export const takesPart = ({ level, members }: Guild): boolean =>
  level >= rules.registrationRequirements[0] && members.length >= rules.registrationRequirements[1];

export const guildsIn = (world: World, { serverIds }: Realm): Guild[] =>
  serverIds.flatMap(serverId => guildsOf(world, { serverId }).filter(takesPart));

/** Several guilds may share the place from which they set out. */
export function birthOf(realm: Realm, gid: number): number {
  const borns = placesOf(realm, GvgObjectType.BORN);
  return borns[gid % borns.length]!.id;
}

export const nameOf = (world: World, gid: number): string => findGuild(world, gid)?.name ?? '';

export const tacticIn = (
  { tactics }: Alliance,
  id: number,
  at: number,
  cityId = 0,
): Required<TacticUse> | undefined =>
  tactics.find(use => use.id === id && use.dt > at && (!cityId || use.cityId === cityId));

// Troops

const FIRST_SOURCE = 1000;

export const limitsOf = (realm: Realm, gid: number) =>
  troopRules(rules, tables.crossGVGTechnologyLevelRef, allianceOf(realm, gid).technologys);

/** Of a player; whoever has changed his guild begins anew at its place, with the score that he has. */
export function troopOf(realm: Realm, id: number, gid: number, at: number): Troop {
  const known = realm.troops[id];
  if (known?.gid !== gid) {
    if (known) leavePlace(realm, id);
    realm.marches = realm.marches.filter(march => march.id !== id);
    realm.troops[id] = {
      gid,
      cityId: birthOf(realm, gid),
      military: rules.initialMilitaryStrength,
      score: known?.score ?? 0,
      source: known?.source ?? FIRST_SOURCE,
      merit: known?.merit ?? 0,
      action: known?.action ?? ACTION_LIMIT,
      actionAt: at,
      wait: 0,
      waitEnd: 0,
    };
  }
  return recovered(realm, realm.troops[id]!, at);
}

/** With the troops and action points that have come back until then. */
export function recovered(realm: Realm, troop: Troop, at: number): Troop {
  const { military, actionMinutes } = limitsOf(realm, troop.gid);
  if (troop.waitEnd && troop.waitEnd <= at) {
    troop.military = Math.min(military, troop.military + troop.wait);
    Object.assign(troop, { wait: 0, waitEnd: 0 });
  }
  const times = Math.floor((at - troop.actionAt) / (60 * actionMinutes));
  if (times > 0) {
    troop.action = Math.max(troop.action, Math.min(ACTION_LIMIT, troop.action + times * ACTION_STEP));
    troop.actionAt += times * 60 * actionMinutes;
  }
  return troop;
}

/** Of residents, as strong as players who have lost nothing yet. */
export const militaryOf = ({ troops, folk }: Realm, id: number): number =>
  troops[id]?.military ?? folk[id] ?? rules.initialMilitaryStrength;

export function setMilitary(realm: Realm, id: number, military: number): void {
  const troop = realm.troops[id];
  if (troop) troop.military = military;
  else if (military > 0) realm.folk[id] = military;
  else delete realm.folk[id];
}

/** He is in no garrison and in no mine any more. Answers the places that this changes. */
export function leavePlace(realm: Realm, id: number): number[] {
  const left = Object.entries(realm.cities)
    .filter(([, { garrison }]) => garrison.includes(id))
    .map(([place]) => Number(place));
  for (const place of left) {
    const city = cityOf(realm, place);
    city.garrison = city.garrison.filter(each => each !== id);
  }
  for (const [place, miners] of Object.entries(realm.mines))
    if (miners.some(miner => miner.id === id))
      realm.mines[Number(place)] = miners.filter(miner => miner.id !== id);
  return left;
}

export function goHome(realm: Realm, id: number): void {
  leavePlace(realm, id);
  const troop = realm.troops[id];
  if (troop) troop.cityId = birthOf(realm, troop.gid);
}
