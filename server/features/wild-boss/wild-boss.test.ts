/*
 * Plays the bosses through the requests that a client sends, on a server in the same process whose
 * clock the tests move. Each test starts a new game with two players, ann and bob. Small helpers
 * send their requests, while `boss` and `own` reach into the state of the server, so that life or
 * damage can be set where chance would otherwise decide.
 */
import { beforeEach, expect, it } from 'vitest';
import { Friend } from '#server/testing/friend';
import { type InProcess, startServerInProcess } from '#server/testing/in-process';
import { DAY } from '#startup/game-calendar';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { unlock } from '#tests/play/unlock';
import { type Boss, bossFor, rowOf, rules } from './bosses';

const { ItemIdGold, ItemIdWildBossFirst, ItemIdWildBossRank } = ItemIdStatic;
const BOSS = 101;
const SMALL = 102;

let game: InProcess;
let ann: Friend;
let bob: Friend;

/** Of an area that has been there for weeks. */
function meet(name: string): Friend {
  const friend = new Friend(game, name, 20);
  unlock(friend.player, Functions.WILD_BOSSES);
  friend.ask('cross.wildBossHandler.getList', { layer: [1] });
  return friend;
}

beforeEach(() => {
  game = startServerInProcess();
  [ann, bob] = [meet('ann'), meet('bob')];
});

/**
 * These helpers take `ask` off its friend, so it has to work without `this`.
 */
const enter = ({ ask }: Friend, id = BOSS) => ask('cross.wildBossHandler.enter', { id, type: 0 });
const hit = ({ ask }: Friend) => ask('cross.wildBossHandler.fightBoss', {});
const snatch = ({ ask }: Friend, { player }: Friend) =>
  ask('cross.wildBossHandler.fightPlayer', { targetId: player.id });
const claim = ({ ask }: Friend) => ask('connector.copyHandler.wildBossGetReward', {});
const quit = ({ ask }: Friend) => ask('cross.wildBossHandler.quit', {});
/**
 * Looks the boss up anew at each call, so a test sees its state after the clock has moved.
 */
const boss = (id = BOSS): Boss => bossFor(game.server, ann.player, id);
const pass = (seconds: number) => game.clock.advance(seconds * 1000);
/** Only the two are left. */
const clear = (id = BOSS) => {
  const room = boss(id);
  // The residents vanish without a message, and others may still join once time passes.
  room.fighters = room.fighters.filter(each => each.id === ann.player.id || each.id === bob.player.id);
  return room;
};
/**
 * Looks at `BOSS` alone, and is undefined in spite of its type once the friend is gone.
 */
const own = (friend: Friend) => boss().fighters.find(({ id }) => id === friend.player.id)!;

it('settles what a challenge deals, and lets nobody hit again too soon', () => {
  const { bossLife = 0, bossLifeTot, players = [] } = enter(ann);
  expect(bossLifeTot).toBe(rowOf({ id: BOSS }).life);
  const others = players.reduce((sum, { totalDamage = 0 }) => sum + totalDamage, 0);
  // The damage of each resident is rounded down, so the sum may fall short by less than 1 for
  // each.
  expect(Math.abs(bossLife + others - bossLifeTot!)).toBeLessThan(players.length);
  enter(bob);
  expect(ann.heard('onWildBossEnter').at(-1)?.showInfo?.id).toBe(bob.player.id);
  hit(ann);
  // Bob hears of a blow that ann struck. Its damage varies, so it is checked against the life that
  // is left.
  const { damageTot: damage = 0, ...blow } = bob.heard('onWildBossFight').at(-1)!;
  expect([damage > 0, blow]).toEqual([true, { playerId: ann.player.id, bossLife: bossLife - damage }]);
  expect(hit(ann).errorCode).toBe(713);
  // Without this, residents could knock ann down while the clock runs, and her next blow would be
  // refused.
  clear();
  pass(rules.wildBossChallengeTime);
  expect(hit(ann).errorCode).toBeUndefined();
});

it('gives somebody inside his room again, and makes who has left wait', () => {
  // No row has the first id, and the layer of the second is closed to her. Refusals without a code
  // of their own arrive as 500.
  for (const [id, code] of [
    [9, 513],
    [201, 500],
  ] as const)
    expect(enter(ann, id).errorCode).toBe(code);
  enter(ann);
  hit(ann);
  const again = enter(ann);
  expect(again.players?.filter(({ showInfo }) => showInfo?.id === ann.player.id)).toHaveLength(1);
  expect(enter(ann, 103).errorCode).toBe(717);
  quit(ann);
  // The wait holds for the boss that she left, not for others.
  expect([enter(ann).errorCode, enter(ann, 103).errorCode]).toEqual([500, undefined]);
  quit(ann);
  pass(rules.wildBossMapTime);
  expect(enter(ann).players?.find(({ showInfo }) => showInfo?.id === ann.player.id)?.totalDamage).toBe(0);
  // His connection breaks: after a minute he is gone.
  ann.leave();
  // A look every 3 seconds notices her absence, and she is sent away 60 seconds after that: 63 at
  // most.
  pass(70);
  expect(own(ann)).toBeUndefined();
});

it('has room for a few only', () => {
  // At least one resident is there already, so three more cannot all fit into three places.
  const codes = ['cid', 'dan', 'eve'].map(name => enter(meet(name), SMALL).errorCode);
  expect(codes).toContain(709);
  expect(boss(SMALL).fighters.length).toBeLessThanOrEqual(3);
});

it('changes its owner with a fight: the loser lies on the ground, for a price shorter', () => {
  enter(ann);
  enter(bob);
  clear();
  // Ann has not hit the boss yet and does not own it.
  expect(snatch(bob, ann).errorCode).toBeDefined();
  hit(ann);
  const { totalDamage } = own(ann);
  // With a life of 1 she loses the duel, and her damage passes to bob.
  own(ann).life = 1;
  const { record } = snatch(bob, ann);
  expect([record?.winSide, own(bob).totalDamage, own(ann).totalDamage]).toEqual([0, totalDamage, 0]);
  expect(ann.heard('onWildBossBeFight')).toHaveLength(1);
  expect(ann.heard('onWildBossUpdate').at(-1)?.list).toHaveLength(2);
  for (const fight of [hit(ann), snatch(ann, bob)]) expect(fight.errorCode).toBeDefined();

  const revive = () => ann.ask('cross.wildBossHandler.revive', {});
  ann.player.items[ItemIdGold] = 50;
  // The first revival costs one step, here 20 of the 50.
  expect(revive().consumeItems).toMatchObject([{ itemId: ItemIdGold, newAmount: 30 }]);
  expect(revive().errorCode).toBeDefined();
  // Who got up is still left alone, and somebody in a fight is, too.
  expect(snatch(ann, bob).errorCode).toBeDefined();
  // Lets the fight end that keeps bob busy.
  pass(6);
  own(bob).life = 1;
  expect(snatch(ann, bob).record?.winSide).toBe(0);
  pass(6);
  expect(snatch(bob, ann).errorCode).toBeDefined();
  const log = ann.ask('cross.wildBossHandler.getLog', {}).list!;
  // The newest comes first: her attack, the one she suffered, and her blow at the boss.
  expect(log.map(({ type, result }) => [type, result])).toEqual([
    [1, 1],
    [2, 1],
    [0, 0],
  ]);
  // He gets up by himself, and everybody sees it.
  pass(own(bob).reviveEnd - game.server.now);
  const up = ann.heard('onWildBossUpdate').flatMap(({ list = [] }) => list);
  expect(up.findLast(({ showInfo }) => showInfo?.id === bob.player.id)?.life).toBeGreaterThan(0);
});

it('rewards each of its fighters once when it falls, as long as he has counts left', () => {
  enter(ann);
  enter(bob);
  clear().life = 10;
  // Gives bob a place in the ranking though he strikes no blow.
  Object.assign(own(bob), { totalDamage: 5 });
  hit(ann);
  expect([boss().fighters, enter(ann).errorCode, hit(ann).errorCode]).toEqual([[], 710, 710]);
  // The next one has not fallen, though he has yet to claim what this one brings.
  enter(ann, 103);
  quit(ann);
  expect(hit(ann).errorCode).toBe(500);
  const { consumeItems = [], firstRewards = [], rankRewards = [], killRewards = [] } = claim(ann);
  // Ann dealt the most damage, so she spends one of 3 and one of 5.
  expect(consumeItems.map(({ itemId, newAmount }) => [itemId, newAmount])).toEqual([
    [ItemIdWildBossFirst, 2],
    [ItemIdWildBossRank, 4],
  ]);
  for (const rewards of [firstRewards, rankRewards, killRewards]) expect(rewards.length).toBeGreaterThan(0);
  // Who asks again has not heard the answer: he hears it, and gets nothing more.
  const items = { ...ann.player.items };
  const gained = firstRewards.map(({ itemId, amount }) => ({ itemId, amount }));
  expect([claim(ann).firstRewards, ann.player.items]).toMatchObject([gained, items]);
  // He was neither first nor killer, so without this count nothing is left for him.
  bob.player.items[ItemIdWildBossRank] = 0;
  expect(claim(bob)).toEqual({});
  const videos = () => bob.ask('connector.copyHandler.wildBossAdItem', {}).errorCode === undefined;
  // He still holds a count for owners, and a video is offered only when none is left.
  expect(videos()).toBe(false);
  bob.player.items[ItemIdWildBossFirst] = 0;
  // The second is refused because he has not used what the first one brought.
  expect([videos(), videos()]).toEqual([true, false]);
  // A new day fills them up.
  pass(DAY);
  expect(meet('bob').player.items).toMatchObject({ [ItemIdWildBossFirst]: 3, [ItemIdWildBossRank]: 5 });
});

it('falls without the players, too, and tells who follows it', () => {
  const follow = (isCancel: number) =>
    ann.ask('area.areaCopyHandler.wildBossSubscribe', { id: BOSS, isCancel });
  follow(0);
  pass(3600);
  const told = ann.heard('onSubscribe');
  expect(told.length).toBeGreaterThanOrEqual(2);
  // The fall comes with the time of return, the return itself with 0.
  expect(told.slice(0, 2).map(({ id, time }) => [id, time! > 0])).toEqual([
    [BOSS, true],
    [BOSS, false],
  ]);
  follow(1);
  pass(3600);
  expect(ann.heard('onSubscribe')).toHaveLength(told.length);
});

it('is fought by residents while a player is there, and they take it from each other', () => {
  pass(60);
  enter(ann);
  const before = boss().life;
  pass(120);
  expect(boss().life).toBeLessThan(before);
  expect(ann.heard('onWildBossFight').length).toBeGreaterThan(3);
  let seconds = 0;
  // Goes on in steps of 10 seconds until the boss falls, and gives up after an hour.
  for (; !boss().backAt && seconds < 3600; seconds += 10) pass(10);
  expect(seconds).toBeLessThan(1800);
  expect(ann.heard('onWildBossFight').at(-1)?.bossLife).toBe(0);
});
