/*
 * Turns the state of rooms, halos and players into the messages that clients get. A floor's record
 * is built from its points, a home's adds decorations to that, and the records for the player
 * himself and for a visitor extend the home's. Reading is not without effect: roomAt lets
 * residents come and go, and practisedToday starts a new tally when the day has changed.
 */
import { ROOM_PAUSE } from '#features/practice/rules';
import type {
  OtherPractice,
  OwnPractice,
  PracticeEntry,
  PracticeRoom,
  PraticeMountVo,
  PraticePointVo,
} from '#messages/records/practice';
import { contextOf } from '#server/context';
import type { World } from '#server/feature';
import { isOpenTo } from '#server/open-functions';
import { frameOf, looksOf, type Player } from '#server/players';
import { Functions } from '#state/public-def/functions';
import { weaknessOf } from './robberies';
import { buffOf, findHalo, type Place, type Practising, roomAt, sys } from './rooms';
import { practisedToday } from './yields';

// What players see of practice rooms

const whoIs = (player: Player) => ({
  name: player.info.name,
  head: player.info.head,
  headF: frameOf(player),
  roleType: player.info.roleType,
  fight: contextOf(player).totals().fightScore,
});

/**
 * The owner has to be known to the world, since his fields are read without a check. The h fields
 * describe the guard, who is the room's master once he has been paid; for other points they are
 * left out altogether, because spreading an undefined guard adds nothing.
 */
export function pointRecord(world: World, place: Place, point: Practising): PraticePointVo {
  const { pos, mid, pid, hp, time, isPaid } = point;
  const owner = world.players.find(pid)!;
  const guard = isPaid ? world.players.find(place.master!) : undefined;
  const {
    name: hname,
    head: hhead,
    headF: hheadF,
    roleType: hroleType,
    fight: hfight,
  } = guard ? whoIs(guard) : ({} as Partial<ReturnType<typeof whoIs>>);
  return {
    pos,
    mid,
    pid,
    ...whoIs(owner),
    gname: contextOf(owner)
      .features.map(({ card }) => card?.(owner).guildName)
      .find(Boolean),
    ...(guard && { helpuid: guard.id, hname, hhead, hheadF, hroleType, hfight }),
    master: place.master,
    rid: place.rid,
    mopen: Number(!!isPaid),
    curHp: hp,
    totalHp: 100,
    time,
  };
}

/** One of the player's own halos, for himself. */
function mountRecord(player: Player, { master, rid }: Place, point: Practising): PraticeMountVo {
  const { mid, hp, time, isPaid } = point;
  const { head, headF, roleType } = whoIs(player);
  // Here pid is the master of the room, not the owner of the halo as in pointRecord. A floor has
  // no master, so the player's own id takes that place.
  return {
    mid,
    pid: master ?? player.id,
    room: rid,
    helpuid: isPaid ? master : 0,
    time,
    curHp: hp,
    totalHp: 100,
    hp,
    head,
    headF,
    roleType,
  };
}

const mountsOf = (world: World, player: Player): PraticeMountVo[] =>
  Object.keys(player.practice.places).flatMap(mid => {
    // findHalo gives undefined when the point has gone although its place is still noted; the
    // empty object keeps the destructuring from throwing, and the halo is skipped.
    const { place, point } = findHalo(world, player.id, Number(mid)) ?? {};
    return place && point ? [mountRecord(player, place, point)] : [];
  });

const pointsOf = (world: World, place: Place): PraticePointVo[] =>
  roomAt(world, place).points.map(point => pointRecord(world, place, point));

export const floorRecord = (world: World, place: Place): PracticeRoom => ({
  myRoom: pointsOf(world, place),
  buff: [...buffOf(world, place)],
});

/** With what stands there. */
function homeRecord(world: World, master: Player): PracticeRoom {
  const { fixed, decorations, mount } = master.practice;
  return {
    ...floorRecord(world, { master: master.id }),
    deco: Object.entries(decorations).map(([key, { pos, ...decoration }]) => {
      const id = Number(key);
      // A decoration on a fixed place counts as standing whatever its stored pos: with 7 in fixed,
      // a pos of 0 goes out as 1, so the filter in otherRecord keeps it.
      return { id, ...decoration, pos: fixed.includes(id) ? 1 : pos };
    }),
    ndeco: fixed.map(id => sys.getPratiseDecoraConf(id)?.mapIcon ?? ''),
    mount,
  };
}

/** Layers of weakness, and from when on he may rob again. */
export function robberRecord({ now }: World, player: Player) {
  const { layers: debuff, next: debufftime } = weaknessOf(player, now);
  return { debuff, debufftime, nextplunder: player.practice.robAgain };
}

/** When the player has left other rooms: those of players by their masters, and the floors of his area. */
export function leftRooms({ practice, serverId }: Player) {
  const playrecord: Record<number, number> = {};
  const commrecord: Record<number, number> = {};
  for (const [key, until] of Object.entries(practice.pauses)) {
    // Keys come from keyOf: '123' is the room of player 123 and has no rid, '3/2' is floor 2 of
    // area 3. endPractice stores the leaving time plus ROOM_PAUSE, so subtracting that gives the
    // leaving time back. Floors of other areas are dropped.
    const [master = 0, rid] = key.split('/').map(Number);
    if (rid === undefined) playrecord[master] = until - ROOM_PAUSE;
    else if (master === serverId) commrecord[rid] = until - ROOM_PAUSE;
  }
  return { playrecord, commrecord };
}

export const ownRecord = (world: World, player: Player): OwnPractice => ({
  ...homeRecord(world, player),
  ...robberRecord(world, player),
  ...leftRooms(player),
  myMount: mountsOf(world, player),
  mountRecord: practisedToday(world, player),
  collect: player.practice.kept,
});

export function otherRecord(world: World, master: Player): OtherPractice {
  // Taken out of the spread to be filtered: a visitor gets no decoration whose pos is 0 or
  // missing, while ownRecord sends those too.
  const { deco, ...room } = homeRecord(world, master);
  return {
    ...room,
    ...whoIs(master),
    ...master.practice.manager,
    deco: deco?.filter(({ pos }) => pos),
    uid: master.id,
    lv: master.info.level,
    skins: looksOf(master),
    guildId: master.guildId,
  };
}

/** What the player has to know of a practice that he has begun. */
export const begun = (world: World, player: Player, place: Place) => ({
  detail: { myRoom: pointsOf(world, place) },
  myMount: mountsOf(world, player),
});

export const floorEntry = (world: World, place: Place): PracticeEntry => ({
  rid: place.rid,
  mountnum: roomAt(world, place).points.length,
  buff: [...buffOf(world, place)],
});

function entryOf(world: World, master: Player): PracticeEntry {
  const { name, head, headF } = whoIs(master);
  const place = { master: master.id };
  return {
    id: master.id,
    name,
    lv: master.info.level,
    head,
    headF,
    num: roomAt(world, place).points.length,
    buff: [...buffOf(world, place)],
  };
}

/** Of those who have a room. */
export const entriesOf = (world: World, ids: readonly number[]): PracticeEntry[] =>
  ids.flatMap(id => {
    // Unknown ids and players whose practice is not open drop out, so the result may be shorter
    // than ids; the order stays.
    const master = world.players.find(id);
    return master && isOpenTo(master, Functions.PRACTICE) ? [entryOf(world, master)] : [];
  });
