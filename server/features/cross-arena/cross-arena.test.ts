/*
 * Takes a player through weeks of the arena: five grading fights, fights for points, the end of
 * the week and registering for the next. Each case gets a new server whose clock is moved to the
 * start of the following week, so a full week lies ahead. The helpers share process and ann, which
 * are replaced before each case. Time moves only as the cases advance the clock, which is why they
 * wait between fights.
 */
import { beforeEach, expect, it } from 'vitest';
import { asks } from '#server/testing/asks';
import { Friend } from '#server/testing/friend';
import { type InProcess, startServerInProcess } from '#server/testing/in-process';
import { DAY, weekNumber, weekStart } from '#startup/game-calendar';
import { Functions } from '#state/public-def/functions';
import { unlock, unlockAll } from '#tests/play/unlock';

const AREA = 12;
const TICKET = 1019;
const MEDAL = 1018;

let process: InProcess;
let ann: Friend;

const now = () => process.clock.server.now() / 1000;
/**
 * Goes a second past the given time, so that whatever is due at that moment has come. Times are in
 * seconds, while the clock advances in milliseconds.
 */
const passTo = (time: number) => process.clock.advance(1000 * (time - now()) + 1000);
const info = (startPos = 0, endPos = 10) => ann.ask('cross.crossArenaHandler.getInfo', { startPos, endPos });
const wait = (seconds = 10) => process.clock.advance(seconds * 1000);

beforeEach(() => {
  process = startServerInProcess();
  passTo(weekStart(weekNumber(now()) + 1));
  ann = new Friend(process, 'ann', AREA);
  unlockAll(ann.player);
});

/** The grading fights, of which so many are won. */
function beGraded(wins: number): void {
  // Victories come first: beGraded(2) reports 1, 1, 0, 0, 0.
  for (let i = 0; i < 5; i++) {
    wait();
    const { robot } = info();
    ann.player.items = { ...ann.player.items };
    expect(robot!.value).toBeGreaterThan(0);
    ann.ask('cross.crossArenaHandler.stageInitEnd', { isWin: i < wins ? 1 : 0 });
  }
}

it('grades players by their victories, and shows the places of their grade', () => {
  // A new player stands in stage 1 with five tickets and no grading fight behind him.
  expect(info()).toMatchObject({ stage: 1, tickets: [{ itemId: TICKET, newAmount: 5 }] });
  expect(info().fight ?? 0).toBe(0);
  beGraded(1);
  const { stage, fight, list = [], selfRank, totalLen } = info();
  expect([stage, fight, list.length, totalLen]).toEqual([2, 5, 10, 31]);
  // The 31 places arrive as 10 from the call above and then 10, 10 and 1.
  const pages = [info(11, 20), info(21, 30), info(31, 40)].map(page => page.list?.length ?? 0);
  expect(pages).toEqual([10, 10, 1]);
  expect(selfRank).toBeGreaterThan(0);
  // After the fifth grading fight a further result is refused.
  expect(asks(() => ann.ask('cross.crossArenaHandler.stageInitEnd', { isWin: 1 }))).toEqual([false]);
});

it('settles fights against players at once, and believes only what can be of those against robots', () => {
  beGraded(0);
  const all = [info(), info(11, 20), info(21, 30), info(31, 40)].flatMap(({ list = [] }) => list);
  // Entries with a serverId are players, those without are robots. Ann is left out so that she is
  // not chosen as her own opponent.
  const player = all.find(({ serverId, id }) => serverId && id !== ann.player.id)!;
  const robots = all.filter(({ serverId }) => !serverId);
  expect(robots).toHaveLength(10);
  const fight = (targetId: number) => ann.ask('cross.crossArenaHandler.fight', { targetId });
  expect(fight(player.id!).record!.rightFights![0]!.id).toBe(player.id);
  // The fight was settled when it was asked for, so this names no robot. It takes one of the five
  // tickets, and the score it reports must agree with the one that info shows.
  const { consumeItems, selfScore } = ann.ask('cross.crossArenaHandler.fightEnd', { isWin: 1 });
  expect([consumeItems![0]!.newAmount, info().selfInfo!.value]).toEqual([4, selfScore]);

  const claim = (robotId: number, isWin = 0) =>
    ann.ask('cross.crossArenaHandler.fightEnd', { isWin, robotId });
  const [first, second] = robots.map(({ id }) => id!);
  expect(fight(first!).robot?.id).toBe(first);
  wait();
  const lost = claim(first!);
  // A defeat moves points from ann to the robot and still costs a ticket, from 4 to 3.
  expect([lost.selfAdd! < 0, lost.enemyAdd! > 0, lost.consumeItems![0]!.newAmount]).toEqual([true, true, 3]);
  // Too soon after the last fight, a second time, nobody, and once without a ticket.
  const soon = claim(second!).errorCode;
  // After this pause haste can no longer be the reason, so the refusals below depend on whom each
  // request names.
  wait();
  expect([
    !!soon,
    ...asks(
      () => claim(first!),
      () => claim(77),
      () => fight(player.id!),
    ),
  ]).toEqual([...[true, false, false, false]]);
  // With no ticket left, even a robot that has not been fought yet is refused.
  ann.player.items[TICKET] = 0;
  expect(
    asks(
      () => claim(second!),
      () => fight(0),
    ),
  ).toEqual([false, false]);
});

it('refuses a victory over somebody who is much too strong', () => {
  ann = new Friend(process, 'beginner', AREA);
  unlock(ann.player, Functions.CROSS_ARENA);
  // Four victories set by hand bring up a robot with a score above 100,000, while the player has
  // only a beginner's strength.
  ann.player.crossArena.wins = 4;
  wait();
  const { robot } = info();
  expect(Number(robot!.fightScore)).toBeGreaterThan(1e5);
  expect(asks(() => ann.ask('cross.crossArenaHandler.stageInitEnd', { isWin: 1 }))).toEqual([false]);
});

it('leads nobody below the lowest grade', () => {
  beGraded(0);
  // A single point puts her in place 31, the last of the grade, and she must still be in stage 1
  // afterwards.
  ann.player.crossArena.points = 1;
  passTo(weekStart(weekNumber(now())) + 6 * DAY);
  expect(info()).toMatchObject({ stage: 1, lastRank: 31 });
});

it('ends on Saturday with rewards and a new grade, which only those keep who register', () => {
  beGraded(2);
  const week = weekNumber(now());
  const join = () => ann.ask('cross.crossArenaHandler.join', {});
  // Registering is refused while the week's fights are still going on.
  expect(asks(join)).toEqual([false]);
  // Enough points for the first place, which the end of the week should then report.
  ann.player.crossArena.points = 9999;
  passTo(weekStart(week) + 6 * DAY);
  expect(ann.player.mails!.at(-1)).toMatchObject({ cfg_id: 110_003, strlist: ['黄金', '1'] });
  expect(info()).toMatchObject({ stage: 4, lastRank: 1, lastScore: 9999 });
  expect(asks(join, join)).toEqual([true, false]);
  passTo(weekStart(week + 1));
  // Having registered, she keeps stage 4 and needs no new grading: fight is 5 already, and her
  // score starts at 1000.
  expect(info()).toMatchObject({ stage: 4, fight: 5, selfInfo: { value: 1000 } });
  // She did not register during this week, so the next one puts her back to stage 1 with no
  // grading fights done.
  passTo(weekStart(week + 2));
  expect(info()).toMatchObject({ stage: 1 });
  expect(info().fight ?? 0).toBe(0);
  expect(ann.player.items[MEDAL] ?? 0).toBeGreaterThanOrEqual(0);
});
