/*
 * Plays a guild map forward in time, one event after another, on a realm that is changed in place.
 * The loop in goOn takes whatever is due first: a promised change to a city or beast, the end of a
 * march, or the five-minute step. A march ends in arrive, which hands it to storm, settle or
 * attackBeast by the type of its last place. The step pays out supplies and lets townsfolk hunt,
 * answer applications and set out through the same setOut and marches as players. Each handler
 * works with the time of its event and not with the present, so a long gap can be caught up in one
 * call.
 */
import { FEAT } from '#features/guild-map/feats';
import { GvgObjectType, RankRewardType, Tactic, TechEffect } from '#features/guild-map/kinds';
import type { MapPlaceRow } from '#features/guild-map/rows';
import type { World } from '#server/feature';
import { findGuild, playersIn } from '#server/features/guild/guilds';
import { sendMail } from '#server/people/mail';
import { strengthOf } from '#server/people/strength';
import { livesThere } from '#server/people/townsfolk';
import { luckOf, type Random } from '#server/random';
import { tables } from '#server/tables';
import { clash, fightGuards, techFactor } from './fights';
import {
  allianceOf,
  type Beast,
  birthOf,
  cityOf,
  goHome,
  guildsIn,
  heldBy,
  isOpen,
  leavePlace,
  limitsOf,
  type March,
  militaryOf,
  nameOf,
  placeRow,
  placesOf,
  type Realm,
  rules,
  setMilitary,
  tacticIn,
  troopOf,
} from './realm';
import { marchShown, notify, tellAll, tellBeast, tellCity, tellGuild, tellTroop } from './told';

const { BORN, CITY_WALL, MINE, BOSS } = GvgObjectType;

/** Seconds after which places bring something again. */
const STEP = 300;
/** Seconds: nobody can attack a city that has just been taken, and its guards need a while. */
const PROTECTED = 600;
/**
 * Set after a capture and again after each attack that the guards beat off, so a failed attack
 * starts the wait anew.
 */
const GUARDS_BACK = 1800;
/** Until a beast has recovered. */
const BEAST_BACK = 4 * 3600;

/** A mine has been dug out once it has taken so much; each step brings some. */
const DUG_OUT = rules.initialMilitaryStrength;
/**
 * Multiplied by the mining technology: with a factor of 1.2 a miner advances by 6 in each step.
 */
const DIG = 5;

/** Townsfolk: how often they set out, how many cities their guilds want, and how many of them stay in one. */
const RAIDS = 0.7;
/**
 * Compared with the cities held when somebody sets out. Marches under way are not counted, so a
 * guild can end up with more.
 */
const WANTED = 3;
const GARRISON = 3;
/** How much more they like a city that nobody holds. */
const FREE = 6;

/** Of several at once the one that stands first. */
const earliest = <T>(list: readonly T[], timeOf: (each: T) => number): T | undefined =>
  list.reduce<T | undefined>(
    (first, each) => (first && timeOf(first) <= timeOf(each) ? first : each),
    undefined,
  );

/** What players see a time for: cities are given up, their guards and the beasts come back. */
function announced(world: World, realm: Realm): { at: number; happen(): void }[] {
  // Cities without an entry, and times that are not set, count as 0 and are dropped at the end: 0
  // means that nothing is planned.
  const cities = placesOf(realm, CITY_WALL).flatMap(({ id }) => {
    const { giveupDt = 0, resetDt = 0 } = realm.cities[id] ?? {};
    return [
      { at: giveupDt, happen: () => free(world, realm, id) },
      { at: resetDt, happen: () => completeGuards(world, realm, id) },
    ];
  });
  const beasts = placesOf(realm, BOSS).map(row => {
    // A beast that nobody has met yet counts as alive, so only a dead one has a time at which it
    // returns.
    const { life = 1, resetDt = 0 } = realm.beasts[row.id] ?? {};
    const at = life > 0 ? 0 : resetDt;
    return { at, happen: () => void beastAt(world, realm, row, at) };
  });
  return [...cities, ...beasts].filter(({ at }) => at > 0);
}

/** All that was due until now, in its order. */
export function goOn(world: World, realm: Realm, until: number): void {
  // One event is handled in each turn and everything is looked up again, because an arrival or a
  // step can add marches, set new times or clear old ones.
  for (;;) {
    const march = earliest(realm.marches, ({ endDt }) => endDt);
    const change = earliest(announced(world, realm), ({ at }) => at);
    const step = realm.countedAt + STEP;
    const next = Math.min(step, march?.endDt ?? step);
    // At equal times a change goes before an arrival, and an arrival before the step. With a step
    // at 600, a march ending at 590 and guards due at 590, the guards are back before the attacker
    // meets them. The handlers clear the time that they were called for; otherwise this branch
    // would repeat for ever.
    if (change && change.at <= Math.min(next, until)) change.happen();
    else if (next > until) return;
    else if (march && march.endDt === next) {
      // Taken out before it is handled, or the next turn would find the same march again.
      realm.marches = realm.marches.filter(each => each !== march);
      arrive(world, realm, march, next);
    } else {
      // Moves on by one step only, not to the end, so after an hour without a look twelve steps
      // are counted, each with its own time and luck.
      realm.countedAt = step;
      count(world, realm, step);
    }
  }
}

/** Nobody holds it any more; who stood there goes home. */
function free(world: World, realm: Realm, id: number): void {
  const city = cityOf(realm, id);
  // Kept before the assignment below empties the list; otherwise nobody would be sent home.
  const { garrison } = city;
  Object.assign(city, { gid: 0, giveupDt: 0, protectDt: 0, garrison: [], guard: placeRow(id)!.guardNumber });
  for (const each of garrison) {
    goHome(realm, each);
    tellTroop(world, realm, each);
  }
  tellCity(world, realm, id);
}

function completeGuards(world: World, realm: Realm, id: number): void {
  // The guards return all at once, and the cleared time takes the city out of the announced
  // changes.
  Object.assign(cityOf(realm, id), { guard: placeRow(id)!.guardNumber, resetDt: 0 });
  tellCity(world, realm, id);
}

// Every five minutes

function count(world: World, realm: Realm, at: number): void {
  // One source of luck, made from the first server and the time of the step, goes through hunt,
  // raid and answer in this order. A further draw in one of them changes what the later ones get.
  const luck = luckOf('guild map', realm.serverIds[0]!, at);
  const supplies: Record<number, number> = {};
  for (const [key, city] of Object.entries(realm.cities)) {
    const id = Number(key);
    // When the guild no longer exists, free clears the owner, and the check below then passes over
    // the city.
    if (city.gid && !findGuild(world, city.gid)) free(world, realm, id);
    const row = placeRow(id)!;
    if (!city.gid) continue;
    // Those without an entry among the troops are passed over here and stay.
    for (const each of city.garrison) {
      // He may have left the guild since.
      if (!realm.troops[each] || world.players.find(each)?.guildId === city.gid) continue;
      goHome(realm, each);
      tellCity(world, realm, id);
    }
    const alliance = allianceOf(realm, city.gid);
    alliance.score += row.score * techFactor(realm, city.gid, TechEffect.score);
    alliance.source += row.guildSupplies * techFactor(realm, city.gid, TechEffect.guildSupplies);
    // Summed up for each guild and paid below to each of its troops in full, not shared out:
    // cities with 4 and 6 bring every troop 10.
    supplies[city.gid] = (supplies[city.gid] ?? 0) + row.personalSupplies;
  }
  const born = placesOf(realm, BORN)[0]!.personalSupplies;
  for (const troop of Object.values(realm.troops)) {
    const gained = born + limitsOf(realm, troop.gid).supplies + (supplies[troop.gid] ?? 0);
    troop.source = Math.min(rules.personalMateriallimit, troop.source + gained);
  }
  // Comes after the general supplies and keeps the same upper limit, so miners cannot get past it
  // either.
  dig(world, realm);
  for (const row of placesOf(realm, BOSS)) if (isOpen(realm, row, at)) hunt(world, realm, row, at, luck);
  if (luck.next() < RAIDS) raid(world, realm, at, luck);
  answer(world, realm, at, luck);
  for (const gid of new Set(Object.values(realm.troops).map(troop => troop.gid)))
    tellGuild(world, realm, gid);
}

function dig(world: World, realm: Realm): void {
  for (const [key, miners] of Object.entries(realm.mines)) {
    const { personalSupplies } = placeRow(Number(key))!;
    for (const miner of miners) {
      const troop = realm.troops[miner.id];
      const factor = techFactor(realm, miner.gid, TechEffect.mining);
      miner.dug = Math.min(DUG_OUT, miner.dug + DIG * factor);
      if (troop)
        troop.source = Math.min(rules.personalMateriallimit, troop.source + personalSupplies * factor);
      // The supplies of the last step have been paid by now; only then does the miner get his
      // merit and leave. A miner without a troop wears out his place just the same.
      if (miner.dug < DUG_OUT) continue;
      if (troop) troop.merit += FEAT.mine;
      goHome(realm, miner.id);
      tellTroop(world, realm, miner.id);
    }
  }
}

// Beasts

/** Blows that a beast takes from troops as strong as its table says. */
const LIFE = 4000;
/** Share of its life that townsfolk take in each step. */
const HUNTED = 0.02;

/**
 * Gives the living beast, or the dead one while its time has not come, and otherwise makes a new
 * one. The new one has no hurts, so its ranking starts from nothing.
 */
export function beastAt(world: World, realm: Realm, row: MapPlaceRow, at: number): Beast {
  const known = realm.beasts[row.id];
  if (known && (known.life > 0 || known.resetDt > at)) return known;
  const [monster] = tables.monsterCampRef![row.garrison[0]!]!.Monstercamp[0]!;
  const area = world.areas.find(({ serverId }) => serverId === realm.serverIds[0])!;
  // Days count from 1: 90,000 seconds after the opening it is day 2. The table needs a row for
  // this monster whose range includes that day.
  const day = Math.floor((at - area.openDt) / 86_400) + 1;
  const { power } = tables.crossGVGMonsterGrowRef.find(
    ({ monsterID: [id], day: [first, last] }) => id === monster && first <= day && day <= last,
  )!;
  const lifeMax = power * LIFE * row.level;
  const beast = { life: lifeMax, lifeMax, resetDt: 0, hurts: {} };
  realm.beasts[row.id] = beast;
  tellBeast(world, realm, row.id);
  return beast;
}

function hunt(world: World, realm: Realm, row: MapPlaceRow, at: number, luck: Random): void {
  const beast = beastAt(world, realm, row, at);
  const guild = luck.pick(guildsIn(world, realm));
  const hunter = luck.pick(guild?.members.filter(({ id }) => livesThere(id)) ?? []);
  if (beast.life <= 0 || !hunter) return;
  // For draws between 0 and 1 this is 1 to 3 % of the full life: with 8,000,000 and a draw of 0.25
  // it comes to 120,000.
  strike(world, realm, row, hunter.id, Math.round(beast.lifeMax * HUNTED * (0.5 + luck.next())), at);
}

/**
 * Needs a living beast, which both callers check first. With no life left it would run through to
 * the end, put off the return and send the prizes once more.
 */
export function strike(
  world: World,
  realm: Realm,
  row: MapPlaceRow,
  id: number,
  hurt: number,
  at: number,
): void {
  const beast = beastAt(world, realm, row, at);
  // Nobody is credited with more than was left: a blow of 250 against a life of 100 counts as 100.
  const dealt = Math.min(beast.life, hurt);
  beast.hurts[id] = (beast.hurts[id] ?? 0) + dealt;
  beast.life -= dealt;
  if (beast.life > 0) return;
  beast.resetDt = at + BEAST_BACK;
  // Townsfolk keep their places but get no mail, so a player behind two of them receives the prize
  // for the third place.
  for (const [i, { id: hunter }] of hurtsOf(beast).entries()) {
    const player = realm.troops[hunter] && world.players.find(hunter);
    const prize = tables.crossGVGRankingRewardRef.find(
      ({ type, pond, mapId, section: [first, last] }) =>
        type === RankRewardType.boss &&
        pond === row.level &&
        mapId === realm.mapId &&
        first <= i + 1 &&
        i + 1 <= last,
    );
    if (player && prize) sendMail(player, 1612, [row.name, String(i + 1)], prize.reward, at);
  }
  tellBeast(world, realm, row.id);
}

/**
 * Keys of the record are strings and become numbers again. Equal hurts stay in the order of the
 * keys.
 */
export const hurtsOf = ({ hurts }: Pick<Beast, 'hurts'>): { id: number; hurt: number }[] =>
  Object.entries(hurts)
    .map(([id, hurt]) => ({ id: Number(id), hurt }))
    .sort((a, b) => b.hurt - a.hurt);

// Townsfolk

/** One of them sets out to a city beside those of his guild, or to one that it holds already. */
function raid(world: World, realm: Realm, at: number, luck: Random): void {
  const guild = luck.pick(guildsIn(world, realm));
  const free = guild?.members.filter(
    ({ id }) =>
      livesThere(id) &&
      !realm.marches.some(march => march.id === id) &&
      !Object.values(realm.cities).some(({ garrison }) => garrison.includes(id)),
  );
  const leader = luck.pick(free ?? []);
  if (!guild || !leader) return;
  const { gid } = guild;
  const held = heldBy(realm, gid);
  const from = luck.pick([...held, birthOf(realm, gid)])!;
  const near = placeRow(from)!.near;
  // Routes of one or two legs. A city that can be reached in several ways is listed once for each,
  // which makes it more likely to be chosen.
  const routes = [
    ...near.map(id => [from, id]),
    ...near.flatMap(by => placeRow(by)!.near.map(id => [from, by, id])),
  ];
  const targetOf = (route: readonly number[]) => placeRow(route.at(-1)!)!;
  // A city of his own guild is wanted while its garrison is small, any other only while the guild
  // holds few and nothing forbids the attack. Routes leading back to the start are dropped here.
  const isWanted = (route: readonly number[]) => {
    const row = targetOf(route);
    if (row.type !== CITY_WALL || row.id === from || !isOpen(realm, row, at)) return false;
    const city = cityOf(realm, row.id);
    if (city.gid === gid) return city.garrison.length < GARRISON;
    return held.length < WANTED && !attackFault(realm, gid, row, at);
  };
  // Most go where nobody is.
  const isFree = (route: readonly number[]) => !cityOf(realm, targetOf(route).id).gid;
  // With one free city and two that are held, the free one gets 6 of 8 parts.
  const route = luck.weighted(routes.filter(isWanted), each => (isFree(each) ? FREE : 1));
  if (route) setOut(world, realm, { id: leader.id, gid }, route, 0, at);
}

/** Guilds without players like to have one friend. */
function answer(world: World, realm: Realm, at: number, luck: Random): void {
  for (const [key, alliance] of Object.entries(realm.guilds)) {
    const gid = Number(key);
    const guild = alliance.applies.length > 0 ? findGuild(world, gid) : undefined;
    if (!guild || playersIn(world, guild).length > 0) continue;
    for (const other of alliance.applies) {
      // Once there is a friend, the remaining applications are no longer drawn for. The loop keeps
      // its old list, since befriend puts a new one in its place.
      if (alliance.friends.length === 0 && luck.next() < 0.7) befriend(world, realm, gid, other, at);
    }
    alliance.applies = [];
  }
}

/**
 * Works on both sides alike, and repeating it does no harm to the lists: the set drops duplicates,
 * and an application between the two is removed from either guild.
 */
export function befriend(world: World, realm: Realm, gid: number, other: number, at: number): void {
  for (const [own, friend] of [
    [gid, other],
    [other, gid],
  ] as const) {
    const alliance = allianceOf(realm, own);
    alliance.friends = [...new Set([...alliance.friends, friend])];
    alliance.applies = alliance.applies.filter(id => id !== friend);
    notify(world, own, at, 1613, nameOf(world, friend));
    tellGuild(world, realm, own);
  }
}

// Marches

/** What keeps a guild from attacking a city, as players are told. */
export function attackFault(realm: Realm, gid: number, row: MapPlaceRow, at: number): string | undefined {
  const city = cityOf(realm, row.id);
  if (!isOpen(realm, row, at)) return '该城池尚未开放';
  if (allianceOf(realm, gid).friends.includes(city.gid)) return '无法攻击盟友公会成员';
  // Protection ends with the very second of protectDt, in which an attack is possible again.
  if (city.protectDt > at) return '该城池正在保护中';
  if (city.gid && tacticIn(allianceOf(realm, city.gid), Tactic.wall, at, row.id)) return '该城池正在保护中';
  return undefined;
}

export function setOut(
  world: World,
  realm: Realm,
  { id, gid }: { id: number; gid: number },
  route: number[],
  pos: number,
  at: number,
): March {
  const isHasty = tacticIn(allianceOf(realm, gid), Tactic.haste, at);
  const speed = techFactor(realm, gid, TechEffect.speed) * (isHasty ? 2 : 1);
  // Neighbours in the route must be neighbours on the map, or there is no time to look up. Each
  // leg is rounded up by itself: 100 seconds at speed 1.2 become 84, and 42 with haste. A route of
  // one place has no legs and ends at once.
  const seconds = route.slice(1).map((to, i) => {
    const { near, moveTime } = placeRow(route[i]!)!;
    return Math.ceil(moveTime[near.indexOf(to)]! / speed);
  });
  const endDt = at + seconds.reduce((sum, each) => sum + each, 0);
  const march = { id, gid, route, seconds, pos, startDt: at, endDt };
  for (const place of leavePlace(realm, id)) tellCity(world, realm, place);
  realm.marches.push(march);
  tellAll(world, realm, 'onGVGEventPush', marchShown(world, march));
  return march;
}

function arrive(world: World, realm: Realm, march: March, at: number): void {
  const { id, gid, route, pos } = march;
  const row = placeRow(route.at(-1)!)!;
  const troop = realm.troops[id] && troopOf(realm, id, gid, at);
  // Set before the outcome, so that being sent home has the last word.
  if (troop) troop.cityId = row.id;
  const outcome = { [BORN]: () => 0, [CITY_WALL]: storm, [MINE]: settle, [BOSS]: attackBeast }[row.type]!;
  const pushType = outcome(world, realm, { id, gid }, row, at, pos);
  if (pushType === LOST) goHome(realm, id);
  tellTroop(world, realm, id, pushType);
}

/**
 * What a fight brought, passed on to tellTroop; 0 stands for an arrival without a result to
 * report.
 */
const WON = 1;
const LOST = 2;

interface Soldier {
  id: number;
  gid: number;
}

function storm(world: World, realm: Realm, own: Soldier, row: MapPlaceRow, at: number): number {
  const city = cityOf(realm, row.id);
  const join = () => {
    // Taken out first so that he stands there once, then put last: attackers meet the garrison in
    // this order.
    city.garrison = [...city.garrison.filter(id => id !== own.id), own.id];
    tellCity(world, realm, row.id);
  };
  if (city.gid === own.gid) {
    join();
    return 0;
  }
  // Others may have been faster, or have become friends.
  if (attackFault(realm, own.gid, row, at)) {
    goHome(realm, own.id);
    return 0;
  }
  const loser = city.gid;
  // Goes over a copy, as defenders are sent home on the way. The attacker fights on with what he
  // has left, and those beaten before he loses stay gone.
  for (const defender of [...city.garrison]) {
    if (!clash(world, realm, row.id, [own, { id: defender, gid: city.gid }], at)) {
      const troop = realm.troops[defender];
      if (troop) troop.score += FEAT.defence;
      tellTroop(world, realm, defender, WON);
      tellCity(world, realm, row.id);
      return LOST;
    }
    goHome(realm, defender);
    tellTroop(world, realm, defender, LOST);
  }
  // The guards come after the whole garrison. Those who fell stay away until resetDt even if the
  // attacker loses.
  if (!fightGuards(realm, row.id, own, at)) {
    city.resetDt = at + GUARDS_BACK;
    tellCity(world, realm, row.id);
    return LOST;
  }
  // Counted before the city changes hands. With a limit of 5 and 5 cities held, the sixth loses
  // its owner and stands open without protection or guards; the reward is given all the same.
  const isFull = heldBy(realm, own.gid).length >= rules.occupationLimit;
  const name = nameOf(world, own.gid);
  Object.assign(city, {
    gid: isFull ? 0 : own.gid,
    guard: 0,
    resetDt: at + GUARDS_BACK,
    giveupDt: 0,
    protectDt: isFull ? 0 : at + PROTECTED,
    first: city.first || (isFull ? '' : name),
  });
  reward(realm, own, row.level);
  if (loser) notify(world, loser, at, 1611, row.name, name);
  if (isFull) {
    goHome(realm, own.id);
    tellCity(world, realm, row.id);
    return WON;
  }
  // A city that has been taken is no target any more. The list is changed in place.
  for (const { targets } of [allianceOf(realm, own.gid)])
    if (targets.includes(row.id)) targets.splice(targets.indexOf(row.id), 1);
  notify(world, own.gid, at, 1610, world.players.find(own.id)?.info.name ?? '', row.name);
  join();
  tellGuild(world, realm, own.gid);
  return WON;
}

function reward(realm: Realm, { id, gid }: Soldier, level: number): void {
  allianceOf(realm, gid).score += FEAT.city * level;
  const troop = realm.troops[id];
  if (!troop) return;
  troop.score += FEAT.player * level;
  troop.merit += FEAT.merit * level;
}

/** A place in a mine, which others may have to leave for it. */
function settle(world: World, realm: Realm, own: Soldier, row: MapPlaceRow, at: number, pos: number): number {
  const miners = realm.mines[row.id] ?? [];
  const holder = miners.find(miner => miner.pos === pos);
  const isFriend =
    holder && (holder.gid === own.gid || allianceOf(realm, own.gid).friends.includes(holder.gid));
  if (isFriend) {
    goHome(realm, own.id);
    return 0;
  }
  if (holder) {
    if (!clash(world, realm, row.id, [own, holder], at)) {
      tellTroop(world, realm, holder.id, WON);
      return LOST;
    }
    goHome(realm, holder.id);
    tellTroop(world, realm, holder.id, LOST);
  }
  // Read again, because the holder may have been taken out since; the list from above could bring
  // him back.
  realm.mines[row.id] = [...(realm.mines[row.id] ?? []), { id: own.id, gid: own.gid, pos, dug: 0 }];
  return holder ? WON : 0;
}

/** Troops that each blow costs. */
const BLOW = 30;

function attackBeast(world: World, realm: Realm, own: Soldier, row: MapPlaceRow, at: number): number {
  const beast = beastAt(world, realm, row, at);
  if (beast.life <= 0) return 0;
  const military = militaryOf(realm, own.id);
  const factor = techFactor(realm, own.gid, TechEffect.boss);
  strike(world, realm, row, own.id, Math.round(strengthOf(world, own.id) * military * factor), at);
  // The blow has been dealt with the troops from before. It leaves at least one: 100 become 70,
  // and 20 become 1.
  setMilitary(realm, own.id, Math.max(1, military - BLOW));
  const troop = realm.troops[own.id];
  if (troop) troop.score += FEAT.defence;
  return WON;
}
