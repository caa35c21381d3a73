/*
 * Plays the guild map through a server in the same process, with a clock that the tests move by
 * hand. Most tests begin with start, which makes an officer, goes to the opening day and clears
 * the marches. They then write the situation they need straight into the realm, send requests as a
 * player would, and let the clock run until marches and other changes are due. Replies, pushed
 * messages and the realm itself are checked.
 */
import { expect, test } from 'vitest';
import { GvgObjectType } from '#features/guild-map/kinds';
import { type Guild, guildOf, memberOf, playersIn } from '#server/features/guild/guilds';
import { Friend } from '#server/testing/friend';
import { type InProcess, startServerInProcess } from '#server/testing/in-process';
import { Functions } from '#state/public-def/functions';
import { __GuildPosType } from '#state/public-def/guild';
import { unlock } from '#tests/play/unlock';
import { clash, fightGuards } from './fights';
import { allianceOf, birthOf, cityOf, heldBy, placeRow, placesOf, type Realm, troopOf } from './realm';
import { guildPlaces, realmOf } from './seasons';

const MAP = 'cross.crossGVGHandler' as const;
const MERIT = 71_003;
const refused = { errorCode: expect.any(Number) };
const { CITY_WALL, MINE, BOSS } = GvgObjectType;

/** To a moment of June 2025; the first common season begins on Friday the 13th. */
const go = ({ clock }: InProcess, time: string): void => {
  // The clock is set a minute early and runs through the rest, so the moment is reached by passing
  // time and not by a jump.
  clock.setServerTime(Date.parse(`2025-06-${time}+08:00`) - 60_000);
  clock.advance(60_000);
};

/** An officer of his guild, which is large enough. */
function officer(game: InProcess, name: string, joinsOther?: Guild): Friend {
  const friend = new Friend(game, name);
  unlock(friend.player, Functions.GUILD);
  friend.ask('area.guildBaseHandler.onNewJoinGuild', {});
  const guild = guildOf(game.server, friend.player)!;
  // Level and position are written directly, since the requests for the map depend on them and
  // earning them is not the matter here.
  guild.level = 3;
  memberOf(guild, friend.player.id)!.pos = __GuildPosType.fhz;
  if (joinsOther) expect(guild).not.toBe(joinsOther);
  unlock(friend.player, Functions.GUILD_MAP);
  return friend;
}

function start(time = '13T11:00:00') {
  const game = startServerInProcess();
  const ann = officer(game, 'ann');
  const guild = guildOf(game.server, ann.player)!;
  go(game, time);
  const realm = realmOf(game.server, ann.player);
  // Drops those who have set out by themselves, so that the realm has no marches when a test
  // begins.
  realm.marches = [];
  expect(ann.ask(`${MAP}.openView`, {})).not.toHaveProperty('errorCode');
  return { game, ann, guild, realm };
}

/** Beside the place where a guild begins; free, with two guards. */
function freeCity(realm: Realm, gid: number): number {
  // Only a neighbour that is open from the start will do, as the march has one leg and takes place
  // on the first day. Owner, guards and times are overwritten, whatever has happened there before.
  const { near } = placeRow(birthOf(realm, gid))!;
  const id = near.find(each => placeRow(each)!.type === CITY_WALL && placeRow(each)!.openTime === 0)!;
  Object.assign(cityOf(realm, id), { gid: 0, guard: 2, resetDt: 0, protectDt: 0, first: '', garrison: [] });
  return id;
}

/** All who are on their way arrive, and nobody else has set out. */
function arrive({ clock }: InProcess, realm: Realm, id: number): void {
  // Leaves the march of this one only, so nobody else can reach the city first. The 125 seconds
  // have to cover its whole time.
  realm.marches = realm.marches.filter(march => march.id === id);
  clock.advance(125_000);
}

test('a march takes a city in its time; what the map does not allow is refused and changes nothing', () => {
  const { game, ann, guild, realm } = start();
  const born = birthOf(realm, guild.gid);
  const city = freeCity(realm, guild.gid);
  const far = placesOf(realm, CITY_WALL).find(({ id }) => !placeRow(born)!.near.includes(id))!.id;
  // Times of opening are seconds from the start of the season, so this city is still closed on the
  // first morning.
  const closed = placesOf(realm, CITY_WALL).find(({ openTime }) => openTime > 50_000)!.id;
  const troop = troopOf(realm, ann.player.id, guild.gid, game.server.now);
  const before = { ...troop };
  // In turn: no place at all, a single place where she does not stand, a city that is no
  // neighbour, a way through a foreign city and back, a start where she is not, an unknown place,
  // and a closed city.
  for (const route of [
    [],
    [city],
    [born, far],
    [born, city, born],
    [city, born],
    [born, 999_999],
    [born, closed],
  ])
    expect(ann.ask(`${MAP}.toCity`, { route }), String(route)).toMatchObject(refused);
  // Too few troops to set out; the same route is accepted below with the full number.
  troop.military = 19;
  expect(ann.ask(`${MAP}.toCity`, { route: [born, city] })).toMatchObject(refused);
  troop.military = before.military;
  // The copy was made before the refused requests, so any cost or march left behind by one of them
  // would show here.
  expect([troop, realm.marches.length]).toEqual([before, 0]);

  // A second player who only watches: what he hears shows that the capture is told to others too.
  const bob = officer(game, 'bob');
  bob.ask(`${MAP}.openView`, {});
  expect(ann.ask(`${MAP}.toCity`, { route: [born, city] })).not.toHaveProperty('errorCode');
  // Refused because she is already on her way.
  expect(ann.ask(`${MAP}.toCity`, { route: [born, city] })).toMatchObject(refused);
  arrive(game, realm, ann.player.id);
  expect(cityOf(realm, city)).toMatchObject({ gid: guild.gid, garrison: [ann.player.id], first: guild.name });
  // Two guards count as 30 troops. Without technology the victory costs 0.7 times 30, divided by a
  // luck of 0.9 to 1.1, so 77 to 81 of 100 are left.
  expect([troop.cityId, troop.military < 100, troop.merit > 0]).toEqual([city, true, true]);

  const seen = bob.heard('onGVGCityUpdate').findLast(({ id }) => id === city);
  expect(seen).toMatchObject({ garrisonCount: 1, guild: { guildId: guild.gid } });

  // Merit comes once.
  const [merit] = ann.ask(`${MAP}.getGongxun`, {}).rewards ?? [];
  expect(merit).toMatchObject({ itemId: MERIT });
  // The second request brings nothing, since the first has emptied what was waiting.
  expect(ann.ask(`${MAP}.getGongxun`, {}).rewards ?? []).toEqual([]);

  // Only where he began do troops come back, and only as many as are missing.
  expect(ann.ask(`${MAP}.militaryGet`, { count: 1 })).toMatchObject(refused);
  ann.ask(`${MAP}.toCity`, { route: [city, born] });
  arrive(game, realm, ann.player.id);
  // At least one troop is left after the fight, so 100 is more than are missing.
  expect(ann.ask(`${MAP}.militaryGet`, { count: 100 })).toMatchObject(refused);
  const missing = 100 - troop.military;
  expect(ann.ask(`${MAP}.militaryGet`, { count: missing })).toMatchObject({ militaryWait: missing });
  expect(ann.ask(`${MAP}.militaryGetFinish`, {})).toMatchObject(refused);
  // Each troop takes ten seconds: 21 missing ones need 210, and one more second puts the clock
  // safely past the end.
  game.clock.advance(missing * 10_000 + 1000);
  expect(ann.ask(`${MAP}.updateSelf`, {})).toMatchObject({ military: 100, militaryWaitEnd: 0 });
});

test('only officers act for their guild, and only until they are none any more', () => {
  const { ann, guild, realm } = start();
  const alliance = allianceOf(realm, guild.gid);
  const [first, second, third] = placesOf(realm, CITY_WALL).map(({ id }) => id);
  // Each map has its own hundred of technologies: the first on map 2 is 101.
  const id = 100 * (realm.mapId - 1) + 1;
  const mark = (cityId: number) => ann.ask(`${MAP}.setGuildTarget`, { cityId, isCancel: 0 });
  expect([mark(first!), mark(second!)].map(reply => 'errorCode' in reply)).toEqual([false, false]);
  // Two targets are set already, so a third city is refused, and so is the place where the guild
  // begins.
  expect([mark(third!), mark(birthOf(realm, guild.gid))]).toMatchObject([refused, refused]);
  const source = alliance.source;
  expect(ann.ask(`${MAP}.technologyUp`, { id })).not.toHaveProperty('errorCode');
  // The first level costs the guild 60 of its supplies.
  expect([alliance.technologys[id], source - alliance.source]).toEqual([1, 60]);
  expect(ann.ask(`${MAP}.technologyUp`, { id: id + 8 })).toMatchObject(refused);
  // From here on she is an ordinary member. Every kind of act is tried again, with arguments that
  // have partly worked before, so the common error comes from her position.
  memberOf(guild, ann.player.id)!.pos = __GuildPosType.cy;
  const acts = [
    ann.ask(`${MAP}.technologyUp`, { id }),
    ann.ask(`${MAP}.tacticsUse`, { id: 3 }),
    mark(first!),
    ann.ask(`${MAP}.giveupCity`, { cityId: first }),
  ];
  expect(acts).toMatchObject(acts.map(() => ({ errorCode: 650 })));
  expect(alliance.technologys[id]).toBe(1);
});

test('guilds become friends when both want it, and then leave each other alone', () => {
  const { game, ann, guild, realm } = start();
  // A guild without players, so no player can answer in its name and change the outcome.
  const rival = (ann.ask(`${MAP}.getGuildList`, {}).list ?? []).find(
    ({ guildId = 0 }) => playersIn(game.server, { gid: guildId } as Guild).length === 0,
  )!.guildId!;
  const city = freeCity(realm, guild.gid);
  cityOf(realm, city).gid = rival;
  expect(ann.ask(`${MAP}.friendApply`, { id: guild.gid })).toMatchObject(refused);
  expect(ann.ask(`${MAP}.friendApply`, { id: rival })).not.toHaveProperty('errorCode');
  expect(ann.ask(`${MAP}.friendApply`, { id: rival })).toMatchObject(refused);
  // An application alone makes no friends.
  expect(allianceOf(realm, guild.gid).friends).toEqual([]);
  // The roles are turned round: now the rival has applied, and her own application is the answer
  // that joins both.
  allianceOf(realm, rival).applies = [];
  allianceOf(realm, guild.gid).applies = [rival];
  ann.ask(`${MAP}.friendApply`, { id: rival });
  expect([guild.gid, rival].map(gid => allianceOf(realm, gid).friends)).toEqual([[rival], [guild.gid]]);
  const attack = () => ann.ask(`${MAP}.toCity`, { route: [birthOf(realm, guild.gid), city] });
  // The text shows that the friendship is the reason, and not the distance or the protection of
  // the city.
  expect(attack()).toMatchObject({ errorMsg: '无法攻击盟友公会成员' });
  ann.ask(`${MAP}.friendCancel`, { id: rival });
  // The same attack on the same city is allowed as soon as the friendship has ended.
  expect(attack()).not.toHaveProperty('errorCode');
});

test('mines have one place for each player, and beasts lose life to whoever stands before them', () => {
  const { game, ann, guild, realm } = start();
  const troop = troopOf(realm, ann.player.id, guild.gid, game.server.now);
  const [mine] = placesOf(realm, MINE);
  const [beast] = placesOf(realm, BOSS);
  const shown = () => ann.ask(`${MAP}.openView`, {}).cityList!.find(({ id }) => id === beast!.id);
  // An hour before its opening the beast is shown as absent, with the time at which it will come.
  expect(shown()).toMatchObject({ garrisonCount: 0, resetDt: realm.startDt + beast!.openTime });
  go(game, '13T12:00:00');
  expect(shown()).toMatchObject({ garrisonCount: 1 });
  // Put beside the mine directly, which saves the march through other places.
  troop.cityId = mine!.near[0]!;
  const dig = (pos: number) => ann.ask(`${MAP}.toCity`, { route: [troop.cityId, mine!.id], pos });
  realm.mines[mine!.id] = [
    { id: guild.members.find(({ id }) => id !== ann.player.id)!.id, gid: guild.gid, pos: 2, dug: 0 },
  ];
  // Places 0 and 7 do not exist, and 2 belongs to a member of her own guild; place 1 is then
  // accepted.
  expect([dig(0), dig(7), dig(2)]).toMatchObject([refused, refused, refused]);
  dig(1);
  arrive(game, realm, ann.player.id);
  expect(ann.ask(`${MAP}.getMineInfo`, { cityId: mine!.id }).list).toHaveLength(2);
  // Who digs already cannot move to another place in the same mine.
  expect(ann.ask(`${MAP}.toCity`, { route: [mine!.id], pos: 3 })).toMatchObject(refused);

  troop.cityId = beast!.id;
  // A route of one place takes no time, so the blow falls with the next second of the clock.
  ann.ask(`${MAP}.toCity`, { route: [beast!.id] });
  game.clock.advance(1000);
  const { self, life = 0, lifeMax = 0 } = ann.ask(`${MAP}.getCityHurtRank`, { cityId: beast!.id });
  expect(self?.damage).toBeGreaterThan(0);
  expect(life).toBeLessThan(lifeMax);

  // It comes back at the time that players are told.
  const resetDt = game.server.now + 400;
  // At 400 seconds the return lies beyond a five-minute step, so at least one step passes while
  // the beast is dead.
  Object.assign(realm.beasts[beast!.id]!, { life: 0, resetDt });
  const back = () => ann.heard('onGVGCityUpdate').filter(({ id }) => id === beast!.id).length;
  const before = back();
  // Stops one second before the return: nothing may have been told yet. The next second brings the
  // beast and exactly one message.
  game.clock.advance(1000 * (resetDt - game.server.now - 1));
  expect([shown(), back()]).toMatchObject([{ garrisonCount: 0, resetDt }, before]);
  game.clock.advance(1000);
  expect([shown(), back()]).toMatchObject([{ garrisonCount: 1 }, before + 1]);
});

test('troops that have come back defend a city, though nobody has looked since', () => {
  const { game, ann, guild, realm } = start();
  const { now } = game.server;
  const troop = troopOf(realm, ann.player.id, guild.gid, now);
  // One troop is there and 99 are due at 60 seconds. The clash takes place at 61 and has to add
  // them before it counts, which gives 100.
  Object.assign(troop, { military: 1, wait: 99, waitEnd: now + 60 });
  const enemy = { id: guild.members.find(({ id }) => id !== ann.player.id)!.id, gid: guild.gid };
  // The enemy is of the same guild, which makes no difference here: clash itself does not ask who
  // may fight whom.
  clash(game.server, realm, 102, [enemy, { id: ann.player.id, gid: guild.gid }], now + 61);
  expect(realm.clashes[0]!.came[1]).toBe(100);

  // Healers save up to 40 % of those who fall in a victory.
  const city = freeCity(realm, guild.gid);
  const lostWith = (level: number) => {
    allianceOf(realm, guild.gid).technologys = { [100 * (realm.mapId - 1) + 6]: level };
    troop.military = 100;
    cityOf(realm, city).guard = 3;
    // Fighter, city and time are the same in both calls, so the luck is too and only the healers
    // differ. With a luck of 1, three guards cost 31 troops; 40 % of these are 12, which leaves a
    // loss of 19, about 0.6 of 31.
    fightGuards(realm, city, { id: ann.player.id, gid: guild.gid }, now + 100);
    return 100 - troop.military;
  };
  expect(lostWith(5) / lostWith(0)).toBeCloseTo(0.6, 1);
});

test('townsfolk take and lose cities while nobody looks, and the season ends with mail', () => {
  const { game, ann, guild, realm } = start();
  // So high a score puts her first in the ranking at the end, and the merit is left unclaimed so
  // that it has to come by mail.
  Object.assign(troopOf(realm, ann.player.id, guild.gid, game.server.now), { score: 100_000, merit: 30 });
  go(game, '14T23:00:00');
  // Called for its effect: it brings the realm up to the present before the cities are counted.
  realmOf(game.server, ann.player);
  const held = placesOf(realm, CITY_WALL).filter(({ id }) => cityOf(realm, id).gid);
  expect(held.length).toBeGreaterThan(8);
  expect(new Set(held.map(({ id }) => cityOf(realm, id).gid)).size).toBeGreaterThan(3);
  for (const [gid] of Object.entries(realm.guilds))
    expect(heldBy(realm, Number(gid)).length).toBeLessThanOrEqual(5);

  // The season is over by now, and the requests below meet a closed map.
  go(game, '15T22:05:00');
  const places = guildPlaces(game.server, realmOf(game.server, ann.player));
  expect(places.length).toBeGreaterThan(3);
  expect(ann.player.mails?.filter(({ cfg_id }) => cfg_id === 1608)).toHaveLength(1);
  // Nobody can claim anything on a map that is closed.
  expect(ann.player.mails).toContainEqual(expect.objectContaining({ rewards: [[MERIT, 30]] }));
  expect(ann.ask(`${MAP}.getGongxun`, {}).rewards ?? []).toEqual([]);
  expect(ann.ask(`${MAP}.getToplist`, { type: 2, startPos: 0, endPos: 3 }).selfRank).toBe(1);
  expect(ann.ask(`${MAP}.getInfo`, {})).toMatchObject({ isOpen: 0, isJoin: 1 });
  expect(ann.ask(`${MAP}.technologyUp`, { id: 1 })).toMatchObject(refused);
  // The next season has begun with an empty realm.
  go(game, '20T10:30:00');
  expect(realmOf(game.server, ann.player)).toMatchObject({ isClosed: false, clashes: [] });
  // Still one mail: neither the later requests nor the new season have sent it again.
  expect(ann.player.mails?.filter(({ cfg_id }) => cfg_id === 1608)).toHaveLength(1);
});
