/*
 * Plays the guild war on a server in the same process: friends ask its handlers as clients do, the
 * clock is moved by hand, and the outcome is read from answers, mails and the camp. Steps within a
 * test build on one another, since roads, mails and material carry over from one to the next. The
 * two tables at the end need no server; they call the fight of one road and the timetable
 * directly.
 */
import { expect, test } from 'vitest';
import { enlarge } from '#features/guild-war/tests/large-guild';
import { periodAt, timesOf } from '#features/guild-war/timetable';
import { guildOf, memberOf, part } from '#server/features/guild/guilds';
import { Friend } from '#server/testing/friend';
import { type InProcess, startServerInProcess } from '#server/testing/in-process';
import { weekNumber } from '#startup/game-calendar';
import { Functions } from '#state/public-def/functions';
import { __GuildPosType, GuildFarewell } from '#state/public-def/guild';
import { unlock } from '#tests/play/unlock';
import { build, neededFor } from './building';
import { campOf } from './camp';
import { fightRoad } from './fights';
import { battleOf, opponentOf, warOf } from './war';

/**
 * Milliseconds, as the test clock takes them, while the server's `now` and the times of mails
 * count seconds.
 */
const HOUR = 3_600_000;
const WAR = 'cross.crossGuildWarHandler' as const;
const refused = { errorCode: 500 };
const MATERIAL = 70_004;

function member(game: InProcess, name: string): Friend {
  const friend = new Friend(game, name);
  unlock(friend.player, Functions.GUILD);
  friend.ask('area.guildBaseHandler.onNewJoinGuild', {});
  for (const id of [Functions.GUILD_WAR, Functions.ARTIFACTS_IN_WAR, Functions.ARTIFACTS])
    unlock(friend.player, id);
  return friend;
}

/** On a Monday at 10:00, if nothing else is said; two members of a guild that takes part. */
function start(at?: string) {
  const game = startServerInProcess({ at });
  const [ann, bob] = [member(game, 'ann'), member(game, 'bob')];
  const guild = enlarge(game.server, ann.player);
  return { game, ann, bob, guild };
}

/** To an hour of a weekday of this first week. */
const go = ({ clock }: InProcess, weekday: number, hour: number): void => {
  // Days may pass 7: 8 is the next Monday, 45 the Wednesday of the seventh week. Hours may be
  // fractions: 20.01 is 20:00:36.
  const monday = Date.parse('2025-06-02T00:00:00+08:00');
  const time = monday + ((weekday - 1) * 24 + hour) * HOUR;
  clock.setServerTime(time - 60_000);
  clock.advance(60_000);
};

test('members take their places, the guilds fight in the evening, and all hangs together the next morning', () => {
  const { game, ann, bob, guild } = start();
  expect(ann.ask('area.guildWarHandler.onGuildWarDetail', {})).toMatchObject({
    crossGroup: 3,
    canPlayer: 1,
    inRoad: 0,
  });
  const place = (who: Friend, road: number) => who.ask(`${WAR}.onGodEquipPlace`, { road });
  expect([ann.ask(`${WAR}.onJoinSideRoad`, { road: 4 }), place(ann, 1)]).toMatchObject([refused, refused]);
  const { list = [] } = ann.ask(`${WAR}.onJoinSideRoad`, { road: 2 });
  expect(list.at(-1)?.id).toBe(ann.player.id);

  // Only the president reorders, and only those who stand there.
  go(game, 2, 10);
  bob.ask(`${WAR}.onJoinSideRoad`, { road: 2 });
  const ids = campOf(game.server, guild).roads[1]!;
  const reorder = (order: number[]) => ann.ask(`${WAR}.onAllocationSideRoad`, { road: 2, list: order });
  // The list itself would do, as it holds the same members; it is refused for ann's rank.
  expect(reorder([...ids].reverse())).toMatchObject(refused);
  const president = guild.members.find(({ pos }) => pos === __GuildPosType.hz)!;
  president.pos = __GuildPosType.cy;
  memberOf(guild, ann.player.id)!.pos = __GuildPosType.hz;
  const first = [ann.player.id, ...ids.filter(id => id !== ann.player.id)];
  // In turn ann is missing, another member stands twice in her place, and a stranger is added. The
  // second list has the right length, so counting alone would not catch it.
  for (const wrong of [first.slice(1), [...first.slice(1), first[1]!], [...first, 7]])
    expect(reorder(wrong)).toMatchObject(refused);
  expect(reorder(first)).not.toHaveProperty('errorCode');

  expect(place(ann, 2).info).toMatchObject({ uid: ann.player.id, road: 2 });
  expect(place(ann, 2)).toMatchObject(refused);
  // There is only one, which leaves the road where it has stood.
  expect(place(ann, 3).info).toMatchObject({ road: 3 });
  expect(campOf(game.server, guild).placed).toMatchObject([{ uid: ann.player.id, road: 3 }]);

  // The opponent comes from another area, and hides his first three.
  const allocation = ann.ask(`${WAR}.onAllocationInfo`, {});
  const war = warOf(game.server, ann.player);
  const other = opponentOf(game.server, war, guild)!;
  expect([allocation.r_guildId, allocation.my_road]).toEqual([other.gid, 2]);
  expect(other.serverId).not.toBe(guild.serverId);
  const theirs = ann.ask(`${WAR}.onSideRoadInfo`, { guildId: other.gid, road: 1 }).list ?? [];
  // `r_up` counts all who stand on the opponent's top road, while the list leaves out the hidden
  // three.
  expect(theirs.length).toBe((allocation.r_up ?? 0) - 3);
  expect(ann.ask(`${WAR}.onSideRoadInfo`, { guildId: other.gid + 1, road: 1 })).toMatchObject(refused);
  expect(ann.ask(`${WAR}.onGetFightInfo`, {})).toMatchObject(refused);

  go(game, 2, 20.01);
  // The fight has run for 36 seconds: roads are closed and the fight can be watched, but its
  // record is refused until half past eight.
  expect(ann.ask(`${WAR}.onJoinSideRoad`, { road: 1 })).toMatchObject(refused);
  const { mid } = ann.ask(`${WAR}.onGetFightInfo`, {});
  const line = ann.ask(`${WAR}.onSideRoadInfo`, { guildId: guild.gid, road: 2 }).list;
  expect(line?.[0]?.id).toBe(ann.player.id);
  expect(mid?.round).toBeLessThanOrEqual(30);
  expect(ann.ask(`${WAR}.onGetFightRecord`, { road: 2 })).toMatchObject(refused);

  go(game, 2, 20.5);
  const { record = [] } = ann.ask(`${WAR}.onGetFightRecord`, { road: 2 });
  // A record names the winning side 0 or 1 and may leave out 0, while the fight info says 1 or 2.
  // Both must tell of the same duels, though the info was asked for in the first minute.
  expect(record.map(({ winSide = 0 }) => winSide + 1)).toEqual(mid?.fight?.map(({ status }) => status));
  const battle = battleOf(warOf(game.server, ann.player), guild)!;
  const hasWon = battle.guilds[battle.winSide!] === guild.gid;
  // After midnight it is still the last one.
  go(game, 3, 3);
  const result = ann.ask(`${WAR}.onGetGuildWarResult`, { day: 2 });
  expect(result).toMatchObject({ status: hasWon ? 1 : 2 });
  // A win brings 50 and a defeat 20, with 10 for each kill: a winner with two kills has 70.
  expect(result.roundScore).toBe((hasWon ? 50 : 20) + 10 * (result.kill ?? 0));
  expect(ann.ask(`${WAR}.onGetGuildWarResult`, { day: 3 })).toEqual({});
  const mails = () =>
    ann.player.mails!.filter(({ cfg_id: id }) => id > 1600 && id < 1610).map(each => each.cfg_id);
  expect(mails()).toEqual([hasWon ? 1601 : 1602]);

  // Nobody looks until the next week: all of it has happened. Who has left is paid elsewhere.
  const paidForWeek = ({ player }: Friend) => player.mails!.some(({ cfg_id: id }) => id === 1605);
  part(game.server, guildOf(game.server, bob.player)!, bob.player, GuildFarewell.left);
  go(game, 8, 9);
  ann.ask('area.guildWarHandler.onGuildWarDetail', {});
  // The first five mails belong to the war days from Tuesday to Saturday; these three close the
  // week.
  expect(mails().slice(5)).toEqual([1604, 1605, 1606]);
  expect([ann, bob].map(paidForWeek)).toEqual([true, false]);
  expect(campOf(game.server, guild).roads.flat()).not.toContain(ann.player.id);
});

test('who has fought in a season is paid at its end, though he has been away for weeks', () => {
  const { game, ann } = start();
  // The first week of the next season.
  go(game, 8, 10);
  ann.ask(`${WAR}.onJoinSideRoad`, { road: 2 });
  go(game, 9, 21);
  ann.ask('area.guildWarHandler.onGuildWarDetail', {});
  ann.leave();
  go(game, 45, 9);
  new Friend(game, 'ann').ask('area.guildWarHandler.onGuildWarDetail', {});
  // Mails bear the time at which they were due, not that of her return; 12:30 UTC is 20:30 on the
  // server. She fought in one week, so there is one weekly mail, and the season's follows three
  // weeks later.
  const days = (mail: number) =>
    ann.player
      .mails!.filter(({ cfg_id: id }) => id === mail)
      .map(({ dt }) => new Date(dt * 1000).toISOString());
  // Saturday evenings.
  expect([days(1605), days(1606)]).toEqual([['2025-06-14T12:30:00.000Z'], ['2025-07-05T12:30:00.000Z']]);
});

test('guilds that nobody has looked at before Saturday evening stand on their roads, too', () => {
  const { ann } = start('saturday 19:55');
  // The map looks at all guilds, too, and comes first.
  unlock(ann.player, Functions.GUILD_MAP);
  // The `r_` fields are the opponent's. Roads are filled when `campOf` first looks, with townsfolk
  // whose moment has passed, so even a first look this late must find them there.
  const { r_up, r_mid, r_down } = ann.ask(`${WAR}.onAllocationInfo`, {});
  for (const count of [r_up, r_mid, r_down]) expect(count).toBeGreaterThan(0);
});

test('a guild that has grown since the draw has a bye', () => {
  const { game, ann, bob, guild } = start();
  const { members } = guild;
  const few = [ann.player.id, bob.player.id];
  // At most three stay for the draw, too few to take part; the president is among them.
  guild.members = members.filter(({ id, pos }) => few.includes(id) || pos === __GuildPosType.hz);
  go(game, 2, 7);
  // The draw is over, so the full list brings no opponent for this day any more, but it lets the
  // guild pass `enter` again.
  guild.members = members;
  expect(ann.ask(`${WAR}.onAllocationInfo`, {}).r_guildId).toBe(0);
  ann.ask(`${WAR}.onJoinSideRoad`, { road: 1 });
  go(game, 2, 20.6);
  expect(ann.ask(`${WAR}.onGetGuildWarResult`, { day: 2 })).toMatchObject({ status: 3, roundScore: 30 });
});

test('material builds until the last level, and goes with the week', () => {
  const { game, ann, guild } = start();
  const { building } = campOf(game.server, guild);
  ann.player.items[MATERIAL] = 100;
  const give = (costNum: number) => ann.ask(`${WAR}.onBuildCost`, { costNum });
  expect([give(101), give(0)]).toMatchObject([refused, refused]);
  expect(give(60).consumeItems).toMatchObject([{ itemId: MATERIAL, newAmount: 40 }]);
  build(building, 1, 'x', neededFor(building) - 10);
  // Array items are evaluated in order, so the level is read before the gift and is still 9. Of
  // the 40 offered only the missing 10 are taken, which leaves her 30.
  expect([building.level, give(40).consumeItems]).toMatchObject([9, [{ newAmount: 30 }]]);
  expect([building.level, give(30)]).toMatchObject([10, refused]);
  go(game, 8, 1);
  ann.ask('area.guildWarHandler.onGuildWarDetail', {});
  expect(ann.player.items[MATERIAL]).toBe(0);
});

test('a busy guild builds eight levels a week', () => {
  const { game, guild } = start();
  go(game, 7, 23);
  // `campOf` makes up the townsfolk's gifts since the last look. Their size hangs on luck: with 40
  // townsfolk a gift is between 23 and 68, hence a range of levels and not one number.
  expect(campOf(game.server, guild).building.level).toBeGreaterThanOrEqual(6);
  expect(campOf(game.server, guild).building.level).toBeLessThanOrEqual(9);
});

test('the boss of a war day is fought three times, for what a hero can deal', () => {
  const { game, ann } = start();
  const enter = () => ann.ask('area.guildWarHandler.onBossFight', {});
  const report = (hurt: number) => ann.ask('area.guildWarHandler.onWarBossFight', { hurt });
  expect(enter()).toMatchObject(refused);
  go(game, 2, 12);
  expect(report(10)).toMatchObject(refused);
  for (const hurt of [1000, 500, 2000]) {
    expect(enter()).not.toHaveProperty('errorCode');
    game.clock.advance(60_000);
    // This is refused before `since` is deleted, so the fight stays open and the next report still
    // counts.
    expect(report(1e12)).toMatchObject(refused);
    expect(report(hurt).rewards).toMatchObject([{ itemId: 70_002 }, { itemId: MATERIAL }]);
    expect(report(hurt)).toMatchObject(refused);
  }
  expect(enter()).toMatchObject(refused);
  const { list = [] } = ann.ask('area.guildWarHandler.onHurtRank', {});
  // The best fight ranks, not the sum, which would be 3500.
  expect(list.some(({ id, value }) => id === ann.player.id && value === 2000)).toBe(true);
});

// Rows hold a name, the ids on both sides, the winner and a limit for the duels. A duel sends one
// loser away, so two against one take at most two. `undefined` leaves the winner open: after
// thirty duels the longer remaining line wins, and equal ones go by the last duel.
test.each([
  ['the stronger line wins', [[1, 2], [3]], 0, 2],
  ['nobody stands against it', [[1], []], 0, 0],
  ['nobody stands there', [[], []], -1, 0],
  ['a road ends after thirty duels', [Array(40).fill(1), Array(40).fill(3)], undefined, 30],
] as const)('%s', (_, lines, winSide, most) => {
  const luck = { next: () => 0 } as never;
  // Ids 1 and 2 fight with 100, others with 90. Whoever beats a 90 at full health keeps 1 - 0.5 *
  // 90 / 190 of it, about 0.76, and meets the next one with a strength of 76.
  const road = fightRoad(lines.map(ids => [...ids]) as never, (_side, id) => (id < 3 ? 100 : 90), luck);
  if (winSide !== undefined) expect(road.winSide).toBe(winSide);
  expect(road.duels.length).toBeLessThanOrEqual(most);
});

const times = timesOf(weekNumber(Date.parse('2025-06-02T10:00:00+08:00') / 1000));

// A period is the phase, the seconds left in it and its length. Settlement takes 34,200 seconds,
// so after 12,600 of them 21,600 are left. The exact second of `fight_round_3` still belongs to
// phase 3, with 0 of 600 left; phase 4 with its 1,800 seconds shows one second later.
test.each([
  ['sign-up begins', times.start_time!, [1, 108_000, 108_000]],
  ['the first adjustment', times.match_round_2!, [2, 49_800, 49_800]],
  ['the second of the fight', times.fight_round_3!, [3, 0, 600]],
  ['and the next one', times.fight_round_3! + 1, [4, 1799, 1800]],
  ['settlement lasts until the morning', times.reward_round_3! + 12_600, [5, 21_600, 34_200]],
  ['the end', times.end_time!, [6, 0, 1]],
  ['before it all', times.start_time! - 1, [0, 0, 1]],
])('%s', (_, now, period) => {
  expect(periodAt(times, now)).toEqual(period);
  // Until the server has told of any times there is no phase, not even the end.
  expect(periodAt({}, now)).toEqual([0, 0, 1]);
});
