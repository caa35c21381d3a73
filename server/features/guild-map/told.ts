/*
 * Turns the state of a realm into what clients are shown, and pushes it to them. The `...Shown`
 * functions only build records, while the `tell...` functions choose who hears of a change. Most
 * of that choice rests on `watchers`, which is only read here: a player has to be in it and have a
 * troop in the realm. Those who aren't watching can still get a red point from `tellTroop`, and a
 * guild's chat gets its news from `notify`.
 */
import { CrossGVGEventType, GvgFightRecordType, GvgObjectType } from '#features/guild-map/kinds';
import type { PushName, PushOf } from '#messages/pushes';
import type { MapCity, MapFight, MapMarch, OwnMapGuild } from '#messages/records/guild-map';
import { contextOf } from '#server/context';
import type { World } from '#server/feature';
import { findGuild, playersIn } from '#server/features/guild/guilds';
import { decided, fighterOf } from '#server/fight-records';
import { sayIn } from '#server/people/chat';
import { type Player, showOf } from '#server/players';
import { cardText } from '#state/chat-cards';
import { ChannelType, ChatMsgType } from '#state/public-def/chat';
import { RedPointType } from '#state/public-def/red-points';
import {
  allianceOf,
  birthOf,
  type Clash,
  cityOf,
  isOpen,
  type March,
  militaryOf,
  placeRow,
  placesOf,
  type Realm,
  recovered,
  type Troop,
} from './realm';

/** Players who have the map before them. Nobody else is told of each change. */
export const watchers = new WeakSet<Player>();

/**
 * Watching alone isn't enough, as `watchers` isn't split by realm; the troop ties a player to this
 * one.
 */
const watching = ({ players }: World, { troops }: Realm): Player[] =>
  players.list.filter(player => watchers.has(player) && troops[player.id]);

export function tellAll<N extends PushName>(world: World, realm: Realm, name: N, body: PushOf<N>): void {
  for (const player of watching(world, realm)) contextOf(player).push(name, body);
}

// Places

const shown = (world: World, gid: number) => {
  // A gid of 0 stands for no guild, and the city is then shown without one.
  const guild = gid ? findGuild(world, gid) : undefined;
  return guild && { guildId: gid, name: guild.name, guildFlag1: guild.flag1, guildFlag2: guild.flag2 };
};

export function cityShown(world: World, realm: Realm, id: number): MapCity {
  const { gid, guard, protectDt, resetDt, giveupDt, garrison } = cityOf(realm, id);
  return {
    id,
    garrisonCount: garrison.length,
    guardCount: guard,
    guild: shown(world, gid),
    protectDt,
    resetDt,
    giveupDt,
    military: garrison.reduce((sum, each) => sum + militaryOf(realm, each), 0),
  };
}

/** A beast is there, or comes later. */
const beastShown = ({ now }: World, realm: Realm, id: number): MapCity => {
  // The id has to be that of a place with a row; nothing here catches an unknown one.
  const row = placeRow(id)!;
  // Until it opens, the place counts as empty and `resetDt` tells when the beast comes: with
  // `openTime` 7200, two hours after the season's start.
  if (!isOpen(realm, row, now)) return { id, garrisonCount: 0, resetDt: realm.startDt + row.openTime };
  // A beast without a record is taken to be alive, so a record is needed only once something has
  // happened to it.
  const { life = 1, resetDt = 0 } = realm.beasts[id] ?? {};
  return { id, garrisonCount: Number(life > 0), resetDt: life > 0 ? 0 : resetDt };
};

/**
 * Cities and beasts go out in one list with the same record, told apart by id alone.
 */
export const allShown = (world: World, realm: Realm): MapCity[] => [
  ...placesOf(realm, GvgObjectType.CITY_WALL).map(({ id }) => cityShown(world, realm, id)),
  ...placesOf(realm, GvgObjectType.BOSS).map(({ id }) => beastShown(world, realm, id)),
];

export const tellCity = (world: World, realm: Realm, id: number): void =>
  tellAll(world, realm, 'onGVGCityUpdate', cityShown(world, realm, id));

/**
 * Uses the same push as `tellCity`, but the state of a beast lies in `realm.beasts`, so the caller
 * has to know which kind of place the id is.
 */
export const tellBeast = (world: World, realm: Realm, id: number): void =>
  tellAll(world, realm, 'onGVGCityUpdate', beastShown(world, realm, id));

// Guilds

export function guildShown(realm: Realm, gid: number): OwnMapGuild {
  // Score and source can hold fractions; they are cut only for showing, and the realm keeps the
  // exact values.
  const { score, source, targets, friends, applies, technologys, tactics, used } = allianceOf(realm, gid);
  return {
    birthCity: birthOf(realm, gid),
    score: Math.floor(score),
    source: Math.floor(source),
    targets,
    friends,
    friendApplys: applies,
    technologys,
    tactics: tactics.map(({ id, dt }) => ({ id, dt })),
    tacticsUse: used,
  };
}

export function tellGuild(world: World, realm: Realm, gid: number): void {
  // The update leaves out the birth city, which only the full record from `guildShown` carries.
  const { birthCity: _, ...body } = guildShown(realm, gid);
  for (const player of watching(world, realm))
    if (player.guildId === gid) contextOf(player).push('onGVGGuildUpdate', body);
}

/** Seconds in which news are news. */
const FRESH = 3600;

/** A text of `mailRef`, in the chat of a guild with players. */
export function notify(world: World, gid: number, at: number, msgId: number, ...strlist: string[]): void {
  const guild = findGuild(world, gid);
  // `at` is when it happened, which may be long before now: news 3600 seconds old still goes out,
  // at 3601 it is dropped.
  if (!guild || world.now - at > FRESH || playersIn(world, guild).length === 0) return;
  const room = { serverId: guild.serverId, guildId: gid };
  sayIn(world, ChannelType.FAMILY, room, cardText(ChatMsgType.GVG_NOTICE, { gvgData: { msgId, strlist } }));
}

// Troops

export const troopShown = ({ cityId, military, score, source, action }: Troop) => ({
  cityId,
  military,
  action,
  score: Math.floor(score),
  source: Math.floor(source),
});

/** What he has seen of a fight: 1 he won, 2 he lost. */
export function tellTroop(world: World, realm: Realm, id: number, pushType = 0): void {
  const troop = realm.troops[id];
  const player = troop && world.players.find(id);
  // Covers an id without a troop as well as a troop whose player isn't found.
  if (!player) return;
  if (!watchers.has(player)) {
    // His troop has fought, or waits with what it has won.
    if (pushType || troop.merit) contextOf(player).push('onRedPoint', { type: RedPointType.gvg, value: 1 });
    // Without the map open he gets the red point at most, never the troop itself.
    return;
  }
  // The troop is shown as recovered up to now, while merit below is read from the stored one.
  const own = troopShown(recovered(realm, troop, world.now));
  contextOf(player).push('onGVGSelfUpdate', { ...own, pushType, gongxun: troop.merit });
}

/**
 * The march has to belong to a player who can be found, since his looks are part of the record.
 */
export const marchShown = ({ players }: World, { id, gid, route, seconds, startDt }: March): MapMarch => ({
  type: CrossGVGEventType.move,
  player: showOf(players.find(id)!),
  guildId: gid,
  route,
  seconds,
  startDt,
});

// Fights

const { ATTACK, DEFENSE } = GvgFightRecordType;

/**
 * The attacker comes first in `ids`: with [7, 9], player 7 attacked and 9 defended.
 */
export const typeOf = ({ ids }: Clash, player: Player): number => (ids[0] === player.id ? ATTACK : DEFENSE);

/** The player stands on the left. */
export function fightShown(world: World, clash: Clash, player: Player): MapFight {
  const { ids, came, left, cityId, dt } = clash;
  // The player must be one of the two. For 9 in [7, 9], own is 1 and other 0, and these pick the
  // matching entries of `left` and `came`.
  const own = ids.indexOf(player.id);
  const other = 1 - own;
  // Whoever has troops left has won.
  const isWin = left[own]! > 0;
  // An empty id on the other side means the city's guards, who are shown by name only.
  const opponent = ids[other] ? world.players.find(ids[other]!) : undefined;
  const context = contextOf(player);
  // Against guards there are no fighters and so no record to replay. Otherwise the player comes
  // first, which is why the winner is given as 0 when he won.
  const fighters = opponent && [player.id, opponent.id].map(id => fighterOf(id, context) ?? {});
  return {
    type: typeOf(clash, player),
    cityId,
    dt,
    isWin: Number(isWin),
    left: showOf(player),
    right: opponent ? { ...showOf(opponent) } : { name: '城池守卫' },
    leftTroop: [left[own]!, came[own]!],
    rightTroop: [left[other]!, came[other]!],
    record: fighters && decided([fighters[0]!], [fighters[1]!], isWin ? 0 : 1, dt),
  };
}
