/*
 * Runs the player's counters, red points and attribute totals on a staged game with scripted
 * server replies. Before each test a fresh stage logs in and four event types begin to be
 * recorded, so tests can compare the requests sent, the tips shown and the events emitted, in
 * order. Time moves only when a test asks for it: play steps the frames that drive the scheduler,
 * and stage.wait moves the clock that localTime reads.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { game } from '#engine/game';
import { localTime } from '#startup/clock';
import { overallEventTarget } from '../overall-event-target';
import { playerData } from '../player-data';
import { CycleOperType } from '../public-def/counters';
import { NOON, put, startStage } from '../testing/stage';
import { AllAttrData } from './attr-data';
import { RedPointData, RedPointType } from './red-point-data';
import { TimeData } from './time-data';

let stage: ReturnType<typeof startStage>;
let events: unknown[][];

beforeEach(() => {
  stage = startStage();
  stage.login();
  // Listening starts after the login, so what the login itself emits is not among the recorded
  // events.
  events = [];
  for (const type of ['CycleTimeChange', 'UpdateRedPoint', 'AttrChange', 'CpChange'] as const)
    overallEventTarget.on(type, (...payload: unknown[]) => events.push([type, ...payload]));
  for (const level of ['info', 'error'] as const) vi.spyOn(console, level).mockImplementation(() => {});
});
afterEach(() => {
  overallEventTarget.removeAll();
  vi.restoreAllMocks();
});

/** Seconds of frames; lets answers come in between. */
async function play(seconds: number): Promise<void> {
  // Rounding keeps a quotient a hair above a whole number from adding a frame: 0.25 seconds are 5
  // frames.
  for (let i = 0; i < Math.round(seconds / 0.05); i++) game.step(0.05);
  // An answer passes through two awaits, in getAttrAndCp and then in finalyAddOrreduce, so its
  // effects come some microtasks after the frame that sent the request.
  await Promise.resolve();
  await Promise.resolve();
}

describe('cycle counters', () => {
  const GIFT = 'connector.playerHandler.dailyItemGet';
  const REFRESH = 'connector.playerHandler.getCycleRefresh';

  it('reads missing ones as 0, and starts without any', () => {
    const cycle = new TimeData();
    cycle.updateData(27, 4);
    expect([cycle.getCysNum(27), cycle.getCysNum(28)]).toEqual([4, 0]);
    expect(events).toEqual([['CycleTimeChange', 27]]);
  });

  it('claims the gift of the day once, and hands it to the bag to be stored and shown', async () => {
    const bag = { resultData: vi.fn() };
    put({ bag });
    const rewards = [{ itemId: 1002, amount: 5 }];
    stage.reply(GIFT, { rewards });
    // Both calls start before any answer can arrive, so the second must be held back by something
    // set when the first one asks, not by its reply.
    await Promise.all([playerData.cycle.updateDailyItem(), playerData.cycle.updateDailyItem()]);
    expect(stage.requests).toEqual([[GIFT, {}]]);
    expect(bag.resultData).toHaveBeenCalledExactlyOnceWith(rewards, true);
  });

  it('takes the counters of a new day whole, and keeps the old ones when the server is silent', async () => {
    const { cycle } = playerData;
    cycle.updateData(27, 4);
    // No reply is set for this route yet, which plays the silent server.
    await cycle.getCycleRefresh();
    expect(cycle.getCysNum(27)).toBe(4);
    stage.reply(REFRESH, { cycleRefresh: { 32: 1, 69: 120 } });
    await cycle.getCycleRefresh();
    // Counter 27 is gone: the reply replaces the map and is not merged into it.
    expect(cycle.cycledata).toEqual({ 32: 1, 69: 120 });
    expect(stage.requests.filter(([route]) => route === GIFT)).toEqual([]);
  });

  it.each([
    ['2024-01-31T23:59', '2024-02-01'],
    ['2024-12-15T12:00', '2025-01-01'],
  ])('begins the month after %s on %s, by the calendar of the server', (now, next) => {
    // Both times are in milliseconds and wait takes seconds. The first row is 15:59 UTC on 31
    // January, one minute before the month changes at +08:00; a month reckoned in UTC would begin
    // eight hours too late. The second row crosses the year.
    stage.wait((Date.parse(`${now}+08:00`) - localTime()) / 1000);
    expect(TimeData.getNextMonth0()).toBe(Date.parse(`${next}T00:00+08:00`));
  });
});

describe('red points', () => {
  // A notice comes either as a map of several types or as a single pair. Type 0 is neither stored
  // nor told, even with a value of 5.
  it.each([
    [
      { typeToVal: { 1: 3, 9: 1 } },
      [
        { type: 1, num: 3 },
        { type: 9, num: 1 },
      ],
    ],
    [{ type: 4, value: 2 }, [{ type: 4, num: 2 }]],
    [{ type: 0, value: 5 }, []],
  ])('stores %j and tells of it', (notice, told) => {
    const red = new RedPointData();
    red.updateRedData(notice);
    expect(events).toEqual(told.map(payload => ['UpdateRedPoint', payload]));
    expect(told.map(({ type }) => red.getRedDataByType(type))).toEqual(told.map(({ num }) => num));
    expect(red.getRedDataByType(0)).toBe(0);
  });

  it('counts the shop and the wild boss as one', () => {
    playerData.redData.updateRed(RedPointType.shop, 2);
    expect(playerData.redData.getRedDataByType(RedPointType.wildBoss)).toBe(2);
  });
});

describe('attribute totals', () => {
  const TOTALS = 'connector.roleHandler.getTotalAttr';
  const login = { playerInfo: { attr: '{"1":10,"2":50}', fightScore: 1000 } };

  it('asks once for upgrades that follow each other, and shows what has risen', async () => {
    stage.login(login);
    stage.reply(TOTALS, { attr: { 1: 12, 2: 40, 3: 7 }, fightScore: 1500, foreverAttr: 'f' });
    // The last call before the request decides whether risen attributes are listed, so this false
    // is overridden by the later calls.
    playerData.attr.addOrreduce(10, false);
    await play(0.1);
    playerData.attr.addOrreduce(10);
    await play(0.15);
    // By now 0.25 seconds have passed since the first upgrade, more than the delay of 0.2, yet
    // nothing was sent: each upgrade starts the delay anew.
    expect(stage.requests).toEqual([]);
    playerData.attr.addOrreduce(10);
    await play(0.25);
    expect(stage.requests).toEqual([[TOTALS, {}]]);
    // Attribute 2 fell from 50 to 40 and attribute 3 was not in the old map, so only attribute 1
    // is listed.
    expect(stage.tips).toEqual(['[1000,1500,"+500",true,[{"attrId":1,"newVal":12,"oldVal":10}]]']);
    // AttrChange comes twice: from takeTotals while the old score still stands, then from
    // showAddOrredeEffect with the new one.
    expect(events).toEqual([['AttrChange'], ['AttrChange'], ['CpChange', 1500]]);
    expect(playerData.getAttr()).toMatchObject({ atk: 12, hp: 40, def: 7, fin_atk: 12 });
  });

  // A tip needs a change of at least 1 either way, so 1001 is the first rise to show one. CpChange
  // follows even when the score is equal.
  it.each([
    ['an equal score', 1000, true, []],
    ['the least rise', 1001, true, ['[1000,1001,"+1",true,[]]']],
    ['a fall', 400, true, ['[1000,400,"-600",false,[]]']],
    ['a rise without attributes', 1500, false, ['[1000,1500,"+500",true,[]]']],
  ])('tells the new score after %s', async (_, fightScore, showAttr, tips) => {
    stage.login(login);
    stage.reply(TOTALS, { attr: { 1: 10, 2: 50 }, fightScore });
    playerData.attr.addOrreduce(1, showAttr);
    await play(0.25);
    expect(stage.tips).toEqual(tips);
    expect(events.at(-1)).toEqual(['CpChange', fightScore]);
  });

  it('asks nothing for a change that cannot be, nor after a refusal', async () => {
    stage.login({ playerInfo: { fightScore: 300 } });
    // 300 - 500 is below 0, so the call returns before anything is scheduled. The check needs a
    // score other than 0, hence the 300 in the login.
    playerData.attr.addOrreduce(-500);
    await play(0.25);
    expect(stage.requests).toEqual([]);
    stage.refuse(TOTALS);
    playerData.attr.addOrreduce(5);
    await play(0.25);
    // A refusal makes getAttrAndCp return undefined, and the totals stay as they were without an
    // event.
    expect(playerData.attr.getFightScore()).toBe(300);
    expect(events).toEqual([]);
  });

  it('adds up what features give it', () => {
    // The constructor copies the totals into otherstats, so 5 is added to the 10 already there,
    // while id 9 gets a new entry.
    const attr = new AllAttrData({ attr: { 1: 10 }, fightScore: 0, foreverAttr: '' });
    attr.setStatsList([
      { id: 1, num: 5 },
      { id: 9, num: 2 },
    ]);
    expect(attr.getStatsList()).toEqual([
      { id: 1, num: 15 },
      { id: 9, num: 2 },
    ]);
    expect([attr.getStatsData(9), attr.getStatsData(8)]).toEqual([2, 0]);
  });
});

it('keeps countdowns within a second of the server when the device clock is wrong', () => {
  // Half an hour slow, and the server says so.
  stage.login({ curServerTime: NOON + 1800, cycleRefresh: { [CycleOperType.BoxUpgradeEnd]: NOON + 1860 } });
  stage.wait(45);
  // Here curServerTime acts as device time minus server time, -1800 seconds. The counter ends 60
  // seconds after the login, and 45 of them have passed.
  const left =
    playerData.cycle.getCysNum(CycleOperType.BoxUpgradeEnd) - (localTime() / 1000 - playerData.curServerTime);
  expect(left).toBeCloseTo(15, 0);
});
