import type { RoomBuff } from '#features/practice/rows';
import { FLOOR_POINTS, feeOf, LONGEST, POINTS } from '#features/practice/rules';
import { SysPractice } from '#features/practice/sys-practice';
import type { PracticeDecoration } from '#messages/records/practice';
import { contextOf } from '#server/context';
import { refuse, type World } from '#server/feature';
import { give } from '#server/items';
import { isOpenTo } from '#server/open-functions';
import { meanwhile } from '#server/people/meanwhile';
import { residentsOf } from '#server/people/residents';
import { isTownsman } from '#server/people/townsfolk';
import { FIRST_ID, type Player } from '#server/players';
import { everywhere, shared } from '#server/shared';
import { tables } from '#server/tables';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { PracticeEvent, remember } from './news';

/** A halo at a point. Times are server seconds. */
export interface Practising {
  pos: number;
  mid: number;
  /** Whose it is. */
  pid: number;
  time: number;
  /** Percent of its health. */
  hp: number;
  /** What it earns in a minute, and how much luck it has. */
  money: number;
  experience: number;
  luck: number;
  /** Seconds that it had practised on that day before. */
  before: number;
  /** Its master has been paid, and guards it. */
  isPaid?: boolean;
  /** Somebody fights with it at least until then. */
  fightUntil?: number;
}

interface Room {
  points: Practising[];
  looks?: Record<string, number>;
}

/** A player's room, or a floor that an area has in common. */
export type Place = { master: number; rid?: undefined } | { master?: undefined; rid: number; area: number };

/** Whom a master asks for money: everybody, his guild, his friends, or friends of his guild. */
export interface Manager {
  open: number;
  limit: number;
  rate: number;
}

declare module '#server/players' {
  interface Player {
    practice: {
      manager: Manager;
      /** Decorations by their ids. */
      decorations: Record<number, Omit<PracticeDecoration, 'id'>>;
      /** Those on the four fixed places. */
      fixed: number[];
      /** The halo that he shows. */
      mount: number;
      /** Where his own halos practise. */
      places: Record<number, Place>;
      /** Until when he may not practise again, by the keys of the rooms. */
      pauses: Record<string, number>;
      /** Seconds that each halo has practised on that day. */
      today: { day: number; seconds: Record<number, number> };
      kept: number[];
      found: number[];
      foundAt: number;
      /** Layers of weakness when he robbed last. */
      weak: { layers: number; since: number };
      /** He may rob again from then on. */
      robAgain: number;
      looks?: Record<string, number>;
    };
  }
}

export const sys = new SysPractice(tables);
export const { practiceFloors: floors, practiceEncounters: encounters } = tables.homeConfigRef;

const all = shared('practice rooms', () => ({ rooms: {} as Record<string, Room> }));

export const keyOf = ({ master, ...floor }: Place): string =>
  master ? String(master) : `${'area' in floor ? floor.area : 0}/${floor.rid}`;

const sizeOf = ({ rid }: Place): number => (rid ? FLOOR_POINTS : POINTS);

export function ownerOf(world: World, uid: number): Player {
  const owner = world.players.find(uid);
  return owner && isOpenTo(owner, Functions.PRACTICE) ? owner : refuse('nobody with a room');
}

export function floorOf({ serverId }: Player, rid: number): Place {
  if (!floors[rid - 1]) refuse('no such floor');
  return { rid, area: serverId };
}

/** Of a player, all that he shows. */
function decorationsOf({ practice: { fixed, decorations } }: Player): number[] {
  const standing = Object.entries(decorations).filter(([, { pos = 0 }]) => pos > 0);
  return [...fixed, ...standing.map(([id]) => Number(id))];
}

/** Percent on the yields: of a floor, or of all that the master shows together. */
export function buffOf(world: World, { master, rid }: Place): RoomBuff {
  if (rid) return floors[rid - 1]!;
  const buffs = decorationsOf(world.players.find(master!)!).map(id => sys.getPratiseDecoraConf(id)?.buff);
  const sum = (i: number) => buffs.reduce((all, buff) => all + (buff?.[i] ?? 0), 0);
  return [sum(0), sum(1), sum(2)];
}

// Guests

/** Residents who come to a room in a day, and to a floor. */
const GUESTS = 4;
const CROWD = 16;
/** In a player's own room they leave him these points. */
const OWN_POINTS = 2;

function comes(world: World, place: Place, room: Room, id: number, at: number): void {
  const guest = world.players.find(id);
  const isOwn = !place.rid && place.master! >= FIRST_ID;
  const first = isOwn ? OWN_POINTS + 1 : 1;
  const free = freePoints(place, room).filter(pos => pos >= first);
  if (!guest || !free[0] || room.points.some(({ pid }) => pid === id)) return;
  const master = isOwn ? world.players.find(place.master!) : undefined;
  const isPaid = !!master && rateFor(master, guest) > 0;
  const point = enter(world, place, guest, free[0], guest.halo.use_m_id || 101, at, isPaid);
  if (!master) return;
  remember(master, { event: PracticeEvent.guest, name: guest.info.name, mid: point.mid }, at);
  const rewards = isPaid ? payMaster(master, guest, point) : [];
  contextOf(master).push('onPractiseNotify', { rewards });
}

const freePoints = (place: Place, { points }: Room): number[] =>
  Array.from({ length: sizeOf(place) }, (_, i) => i + 1).filter(
    pos => !points.some(each => each.pos === pos),
  );

/** The room as it is now: residents come and go. */
export function roomAt(world: World, place: Place): Room {
  const { rooms } = all(world, everywhere);
  const key = keyOf(place);
  const name = `guest ${key}`;
  // Where nobody has looked so far, some are already there; players begin with an empty room.
  const since = world.now - ((place.master ?? 0) >= FIRST_ID ? 0 : LONGEST);
  rooms[key] ??= { points: [], looks: { [name]: since } };
  const room = rooms[key];
  const hasGone = ({ pid, time }: Practising) => pid < FIRST_ID && time + LONGEST <= world.now;
  if (room.points.some(hasGone)) room.points = room.points.filter(point => !hasGone(point));
  const area = place.rid ? place.area : world.players.find(place.master!)!.serverId;
  meanwhile(world, room, name, place.rid ? CROWD : GUESTS, (at, luck) => {
    const guest = luck.pick(residentsOf(world, area));
    if (guest && at + LONGEST > world.now) comes(world, place, room, guest.id, at);
  });
  return room;
}

export const pointAt = (world: World, place: Place, pos: number): Practising | undefined =>
  roomAt(world, place).points.find(each => each.pos === pos);

/** A halo begins to practise. */
export function enter(
  world: World,
  place: Place,
  { id, practice }: Player,
  pos: number,
  mid: number,
  time: number,
  isPaid: boolean,
): Practising {
  const [money, experience, luck] = buffOf(world, place);
  const { immobilizationRewards = [] } = tables.haloAppearanceRef.find(row => row.id === mid) ?? {};
  const more = (itemId: number, percent: number) => {
    const [, amount] = immobilizationRewards.find(([id]) => id === itemId) ?? [itemId, 0];
    return Math.round((amount * (100 + percent)) / 100);
  };
  const point: Practising = {
    pos,
    mid,
    pid: id,
    time,
    hp: 100,
    luck,
    before: practice.today.seconds[mid] ?? 0,
    money: more(ItemIdStatic.ItemIdPratice, money),
    experience: more(ItemIdStatic.ItemIdMountExp, experience),
    ...(isPaid && { isPaid }),
  };
  const { rooms } = all(world, everywhere);
  rooms[keyOf(place)]!.points.push(point);
  if (id >= FIRST_ID) practice.places[mid] = place;
  return point;
}

export function leave(world: World, place: Place, { pos }: Practising): void {
  const room = roomAt(world, place);
  room.points = room.points.filter(each => each.pos !== pos);
}

/** Where a halo practises, and how; nothing when it has left. */
export function findHalo(
  world: World,
  uid: number,
  mid: number,
): { place: Place; point: Practising } | undefined {
  const isIt = (point: Practising) => point.pid === uid && point.mid === mid;
  const known = world.players.find(uid)?.practice.places[mid];
  if (known) {
    const point = roomAt(world, known).points.find(isIt);
    return point && { place: known, point };
  }
  for (const [key, { points }] of Object.entries(all(world, everywhere).rooms)) {
    const point = points.find(isIt);
    const [area, rid] = key.split('/').map(Number);
    if (point) return { place: rid ? { rid, area: area! } : { master: area! }, point };
  }
  return undefined;
}

// Money for the master

/** Percent that he asks of a guest. */
export function rateFor(master: Player, guest: Player): number {
  const { open, limit, rate } = master.practice.manager;
  const isMate = !!guest.guildId && guest.guildId === master.guildId;
  const isFriend = master.friends?.includes(guest.id) ?? false;
  const isAsked = [true, isMate, isFriend, isMate && isFriend][limit] ?? false;
  return open && isAsked ? rate : 0;
}

export function payMaster(master: Player, { info }: Player, { money, mid }: Practising) {
  const num = feeOf(money, master.practice.manager.rate);
  if (isTownsman(master)) return [];
  remember(master, { event: PracticeEvent.fee, name: info.name, mid, num });
  return give(master, ItemIdStatic.ItemIdPratice, num);
}
