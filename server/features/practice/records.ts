import type { PracticeEntry, PracticeRoom, PraticePointVo } from '#messages/records/practice';
import { contextOf } from '#server/context';
import type { World } from '#server/feature';
import { isOpenTo } from '#server/open-functions';
import { frameOf, looksOf, type Player } from '#server/players';
import { Functions } from '#state/public-def/functions';
import { weaknessOf } from './robberies';
import { buffOf, findHalo, keyOf, type Place, type Practising, rateFor, roomAt } from './rooms';

// What players see of practice rooms

const whoIs = (player: Player) => ({
  name: player.info.name,
  head: player.info.head,
  headF: frameOf(player),
  roleType: player.info.roleType,
  fight: contextOf(player).totals().fightScore,
});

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
    skins: looksOf(owner),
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

export function roomRecord(world: World, viewer: Player, place: Place): PracticeRoom {
  const master = place.master ? world.players.find(place.master) : undefined;
  return {
    uid: place.master,
    rid: place.rid,
    points: roomAt(world, place).points.map(point => pointRecord(world, place, point)),
    buff: [...buffOf(world, place)],
    cooldown: viewer.practice.pauses[keyOf(place)],
    ...(master && {
      name: master.info.name,
      lv: master.info.level,
      roleType: master.info.roleType,
      skins: looksOf(master),
      mount: master.practice.mount,
      ndeco: master.practice.fixed,
      deco: Object.entries(master.practice.decorations)
        .filter(([, { pos }]) => master === viewer || pos)
        .map(([id, decoration]) => ({ id: Number(id), ...decoration })),
      rate: master === viewer ? 0 : rateFor(master, viewer),
    }),
  };
}

export function selfRecord(world: World, player: Player) {
  const { practice, id } = player;
  const { layers: debuff, next: debufftime } = weaknessOf(player, world.now);
  const own = Object.keys(practice.places).flatMap(mid => findHalo(world, id, Number(mid)) ?? []);
  return {
    myMount: own.map(({ place, point }) => pointRecord(world, place, point)),
    debuff,
    debufftime,
    nextplunder: practice.robAgain,
    collect: practice.kept,
  };
}

export const changed = (world: World, player: Player, place: Place) => ({
  ...selfRecord(world, player),
  detail: roomRecord(world, player, place),
});

export function entryOf(world: World, viewer: Player, place: Place): PracticeEntry {
  const master = place.master ? world.players.find(place.master) : undefined;
  return {
    rid: place.rid,
    num: roomAt(world, place).points.length,
    buff: [...buffOf(world, place)],
    cooldown: viewer.practice.pauses[keyOf(place)],
    ...(master && { id: master.id, lv: master.info.level, ...whoIs(master) }),
  };
}

export const entriesOf = (world: World, viewer: Player, ids: readonly number[]): PracticeEntry[] =>
  ids
    .filter(id => {
      const master = world.players.find(id);
      return !!master && isOpenTo(master, Functions.PRACTICE);
    })
    .map(master => entryOf(world, viewer, { master }));
