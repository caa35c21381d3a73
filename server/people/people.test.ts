/*
 * Runs whole game servers in memory to check the residents, the townsfolk, the rankings and what
 * others do between two looks. Each test gets its own server from `start`, sends requests through
 * a `Friend` and moves the clock by hand, so days pass at once. Many tests compare two runs, or
 * snapshots before and after a step, because residents are calculated from their numbers and must
 * come out alike. State that outlives a server goes through the saved text, which some tests read
 * or rewrite.
 */
import { expect, it } from 'vitest';
import { Relation } from '#features/friends/relation';
import { DAY } from '#startup/game-calendar';
import { type FunctionOpenId, Functions } from '#state/public-def/functions';
import { contextOf } from '../context';
import { HandClock } from '../hand-clock';
import { isOpenTo } from '../open-functions';
import type { Player } from '../players';
import { GameServer } from '../server';
import type { Storage } from '../storage';
import { Friend } from '../testing/friend';
import { befriend, relationOf } from './friends';
import { meanwhile } from './meanwhile';
import { areasAround, ranked, timesOf } from './rankings';
import { residentName } from './resident-names';
import { residentsOf } from './residents';
import { goneFrom, isAbout, peopleAbout, townsfolkOf } from './townsfolk';

/** A server whose restarts lose nothing but the connections. */
function start(text = '') {
  const clock = new HandClock();
  const saved = { text };
  const storage: Storage = {
    load: () => (saved.text ? JSON.parse(saved.text) : undefined),
    save: all => {
      saved.text = JSON.stringify(all);
    },
  };
  // Each opening uses the same clock and storage, so time goes on across a restart while all
  // objects are new.
  const open = () => new GameServer({ clock: clock.server, storage });
  const game = { clock, saved, server: open(), restart: () => {} };
  // The old server closes first, as its closing save is what the new one loads. Read `game.server`
  // again afterwards: a reference taken earlier still points to the closed one.
  game.restart = () => {
    game.server.close();
    game.server = open();
  };
  return game;
}

const AREA = 24;
const everybody = ({ server }: ReturnType<typeof start>): Player[] =>
  residentsOf(server, AREA).map(({ id }) => server.players.find(id)!);
/**
 * A deep copy; without it a later change to the same object would show on both sides of a
 * comparison.
 */
const seen = (players: readonly Player[]) => players.map(player => JSON.parse(JSON.stringify(player)));

it('the same people stand there in each game and after a restart, and take none of the luck of players', () => {
  const [one, other] = [start(), start()];
  const people = seen(everybody(one));
  // Only `one` has made its people by now. Equal draws show that making them took nothing from the
  // server's own random numbers, so this must come before `everybody(other)`.
  expect(one.server.random.next()).toBe(other.server.random.next());
  expect(seen(everybody(other))).toEqual(people);
  one.restart();
  expect(seen(everybody(one))).toEqual(people);
  const names = one.server.areas.flatMap(({ serverId }) =>
    residentsOf(one.server, serverId).map(({ id }) => residentName(id)),
  );
  expect(new Set(names).size).toBe(names.length);
  // Nobody has these: 24.5 and NaN are no whole numbers, 24_500 would be place 500 where places
  // end at 121, and the others fall into areas that do not exist.
  for (const id of [0, 24.5, 24_500, 25_001, Number.NaN, -24_001])
    expect(one.server.players.find(id)).toBeUndefined();
});

it('keeps what was changed on somebody, and nothing else', () => {
  const game = start();
  const ann = new Friend(game, 'ann');
  const [, friend] = townsfolkOf(game.server, ann.player);
  ann.ask('area.friendHandler.addFriend', { idList: `[${friend!.id}]` });
  game.clock.advance(7000);
  // Makes all 120, so that the save below has many untouched residents to leave out.
  everybody(game);
  const { id } = friend!;
  for (const pass of [game.restart, () => game.clock.advance(DAY * 1000)]) {
    pass();
    // Looked up by id each time, since both a restart and midnight replace the object; the
    // friendship has to come from the kept changes.
    const again = game.server.players.find(id)!;
    expect(again).not.toBe(friend);
    expect(relationOf(game.server.players.find(ann.player.id)!, again)).toBe(Relation.friend);
    expect(relationOf(again, ann.player)).toBe(Relation.friend);
  }
  game.server.close();
  const { 'changes on residents 0': changes } = JSON.parse(game.saved.text).shared;
  expect(Object.keys(changes.byId).length).toBeLessThan(12);
  expect(changes.byId[id].friends).toEqual([ann.player.id]);
});

it('a refused request changes nobody', () => {
  const game = start();
  const ann = new Friend(game, 'ann');
  const [neighbour] = townsfolkOf(game.server, ann.player);
  // He has not applied to her, so this only puts her among his suitors. The request below is then
  // a second application, which is refused.
  befriend(ann.player, neighbour!);
  const before = seen([neighbour!]);
  expect(ann.ask('area.friendHandler.addFriend', { idList: `[${neighbour!.id}]` }).errorCode).toBeGreaterThan(
    0,
  );
  expect(seen([neighbour!])).toEqual(before);
});

/** What the game may have for them, and where it stands in the state of a player: more than 0 of something. */
const things: [what: string, FunctionOpenId, place: string][] = [
  ['skills in use', Functions.SKILLS, 'skills.groups.0'],
  ['pets', Functions.PETS, 'pets.schemes.1'],
  ['halos', Functions.HALOS, 'halo.use_m_id'],
  ['holy equipment', Functions.HOLY_EQUIPMENT, 'holy.pieces.length'],
  ['relics', Functions.RELICS, 'relics.plans.0'],
  ['wings', Functions.WINGS, 'wings.pieces.length'],
  ['an artifact', Functions.ARTIFACTS, 'artifacts.c_id'],
  ['soul stones', Functions.SOUL_STONES, 'artifacts.refs_slot_list.length'],
  ['soul sprites', Functions.SOUL_SPRITES, 'sprites.fight.0.soulId'],
  ['a second sprite', Functions.SECOND_SEAT, 'sprites.fight.1.soulId'],
  ['a third sprite', Functions.THIRD_SEAT, 'sprites.fight.2.soulId'],
  ['cards', Functions.COLLECTION, 'collection.cards'],
];

/**
 * Follows a dotted path; a missing step gives undefined instead of throwing. A list or record
 * counts if one of its values is truthy, so [0, 0, 3] does and [0, 0] does not; a plain number
 * must be above 0.
 */
function hasAt(player: Player, place: string): boolean {
  let value: unknown = player;
  for (const name of place.split('.')) value = (value as Record<string, unknown> | undefined)?.[name];
  return Object.values(Object(value)).some(Boolean) || Number(value) > 0;
}

it('people of all levels are as strong as they should be, and have nothing before its time', () => {
  const game = start();
  const worn = new Set<string>();
  for (const [level, fightScore] of [
    [40, 1_000_000],
    [130, 90_000_000],
  ] as const) {
    // Levels and scores of residents are scaled from this record. With `level * strength ** 0.4`
    // and strengths from 0.01 to 1.41, level 40 spreads them over about 6 to 45, and 130 over
    // about 20 to 149.
    game.server.shared['strength of the residents 0'] = { day: Number.POSITIVE_INFINITY, level, fightScore };
    const restarted = start(
      JSON.stringify({ firstStart: game.server.now, accounts: [], players: [], shared: game.server.shared }),
    );
    // All functions have had their day.
    for (const area of restarted.server.areas) area.openDt -= 40 * DAY;
    // Made only after the areas were dated back, because features set a resident up when he is
    // first looked for.
    const people = everybody(restarted);
    for (const [what, functionId, place] of things) {
      const has = (player: Player) => hasAt(player, place);
      const early = people.filter(player => has(player) && !isOpenTo(player, functionId));
      expect(
        early.map(({ info }) => info.level),
        what,
      ).toEqual([]);
      if (people.some(has)) worn.add(what);
    }
    const ann = new Friend(restarted, 'ann');
    for (const player of people) {
      const targetId = player.id;
      const looks = { targetId, serverId: AREA, type: 0 };
      expect(ann.ask('area.areaHandler.getPlayerDetailShow', looks).errorCode).toBeFalsy();
      expect(ann.ask('area.arenaHandler.detailFight', looks).record?.rightFights).toHaveLength(1);
      const { attr, fightScore } = contextOf(player).totals();
      expect(attr[1]).toBeGreaterThan(0);
      // Rankings use the score calculated from the number alone, so the whole player must add up
      // to exactly that.
      expect(fightScore).toBe(player.fightScore);
    }
  }
  const isThere = (place: string) => place.split('.')[0]! in everybody(game)[0]!;
  // Across both strengths, somebody must have worn each thing whose field exists on a player at
  // all; things without such a field are not expected.
  expect(worn).toEqual(new Set(things.flatMap(([what, , place]) => (isThere(place) ? what : []))));
});

it('residents come up with the strongest player, half of the way each morning', () => {
  const game = start();
  const ann = new Friend(game, 'ann');
  ann.leave();
  const best = () => Math.max(...residentsOf(game.server, AREA).map(({ fightScore }) => fightScore));
  const first = best();
  game.clock.advance(DAY * 1000);
  expect(best(), 'nobody is ahead').toBe(first);
  ann.player.info.level = 140;
  const { fightScore } = contextOf(ann.player).totals();
  // With a lead of 8 the mornings bring 4, 2 and 1, so each gain is half of the one before. Scores
  // are rounded down, hence `toBeCloseTo`.
  const gains = [1, 2, 3].map(() => {
    const before = best();
    game.clock.advance(DAY * 1000);
    return best() - before;
  });
  expect(fightScore).toBeGreaterThan(first);
  expect(gains[1]! / gains[0]!).toBeCloseTo(0.5);
  expect(gains[2]! / gains[1]!).toBeCloseTo(0.5);
});

it('ranks players among the residents of eight areas within milliseconds, and makes nobody for it', () => {
  const game = start();
  const ann = new Friend(game, 'ann');
  const areas = areasAround(game.server, ann.player);
  // Area 24 is in group floor(23 / 8) = 2, which holds 17 to 24.
  expect(areas.toSorted((a, b) => a - b)).toEqual([17, 18, 19, 20, 21, 22, 23, 24]);
  const rank = () =>
    ranked(
      game.server,
      areas,
      () => 500_000,
      ({ fightScore }) => fightScore,
    );
  const list = rank();
  const values = list.map(({ value }) => value);
  expect(values).toEqual(values.toSorted((a, b) => b - a));
  // 8 * 120 residents and ann; the set shows that no id comes twice.
  expect([list.length, new Set(list.map(({ id }) => id)).size]).toEqual([961, 961]);
  // Players enter the list before residents and the sort is stable, so ann stands first among
  // equal values.
  expect(list.findIndex(({ id }) => id === ann.player.id)).toBe(values.indexOf(500_000));
  const begin = performance.now();
  for (let i = 0; i < 10; i++) rank();
  // It takes 2 to 4; whole players would take 700.
  expect((performance.now() - begin) / 10).toBeLessThan(60);
  // Families go by place % 3, so 40 of 120 are in the first; ann's 0 keeps her off the list.
  expect(
    ranked(
      game.server,
      [AREA],
      () => 0,
      ({ family }) => Number(family === 1),
    ),
  ).toHaveLength(40);
});

it('some are about at any time, others come back, and some never do', () => {
  const game = start();
  const ann = new Friend(game, 'ann');
  const about = new Set<number>();
  // 36 turns of ten minutes make six hours, in which each of the 120 must have been about once.
  for (let turn = 0; turn < 36; turn++) {
    expect(peopleAbout(game.server, ann.player)).toHaveLength(3);
    for (const { id } of residentsOf(game.server, AREA)) if (isAbout(id, game.server.now)) about.add(id);
    game.clock.advance(600_000);
  }
  expect(about.size).toBe(120);
  for (const player of everybody(game))
    expect(game.clock.server.now() - player.leftTime).toBeLessThan(6 * 3_600_000);
  expect(goneFrom(game.server, ann.player).map(game.server.isHere)).toEqual([false, false]);
});

it('others do the same to a record, however often somebody looks', () => {
  const acts = (looks: readonly number[]) => {
    // The 0 says since when acts could happen; without it the first look would only note the time.
    const record = { looks: { thief: 0 } };
    const done: number[] = [];
    for (const now of looks)
      meanwhile({ now } as GameServer, record, 'thief', 24, (at, luck) => done.push(at, luck.next()));
    return done;
  };
  const hours = Array.from({ length: 48 }, (_, i) => (i + 1) * 3600);
  // One look after two days must give the same moments and luck as 48 hourly looks.
  expect(acts([2 * DAY])).toEqual(acts(hours));
  // Each act leaves two numbers, its moment and its luck.
  expect(acts([2 * DAY])).toHaveLength(2 * 48);
  expect(acts([100 * DAY]), 'only the last hundred').toHaveLength(2 * 100);
  const times = [DAY, 2 * DAY].map(seconds =>
    residentsOf(start().server, AREA).map(({ id }) => timesOf(id, 'fish', 40, seconds)),
  );
  expect(Math.max(...times[0]!)).toBeGreaterThan(30);
  expect(times[1]!.every((count, i) => count >= times[0]![i]!)).toBe(true);
});

it('townsfolk of old saves are still known, and no longer among the players', () => {
  const game = start();
  const ann = new Friend(game, 'ann');
  game.server.close();
  const saved = JSON.parse(game.saved.text);
  // Builds a save in which a townsman still stands among the players, with ann as his friend.
  const old = { ...saved.players[0], id: 100_002, userId: 0, friends: [ann.player.id], leftTime: 5 };
  old.info = { ...old.info, playerId: old.id, name: '青柠' };
  saved.players[0].friends = [old.id];
  const next = start(JSON.stringify({ ...saved, players: [saved.players[0], old] }));
  const again = new Friend(next, 'ann');
  const { list } = again.ask('area.friendHandler.getFriends', { startPos: 1, endPos: 9 });
  expect(list?.map(({ showInfo, offlineDt }) => [showInfo?.name, offlineDt! > 0])).toEqual([['青柠', false]]);
  expect(next.server.players.list).toHaveLength(1);
  // Bob gets the number after the old townsman's, so that id stays taken though he has left the
  // list.
  expect(new Friend(next, 'bob').player.id).toBe(100_003);
});
