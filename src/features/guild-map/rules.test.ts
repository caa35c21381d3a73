/*
 * Checks the rules of the war map without opening a view: route search, the place table, season
 * times, calendar days, and the texts and conditions of technologies. The graph and season tests
 * work on fixed input, while the others read the real configuration after `startPlayer`, so a
 * change in the tables can make them fail.
 */
import { expect, test } from 'vitest';
import { DAY } from '#startup/game-calendar';
import { calendarEntry } from '#state/slots/calendar';
import { sysData } from '#state/sys-data';
import { getSecond, getWeekDay } from '#state/utils';
import { setServerOpenTime } from '#state/utils/server-time';
import { startPlayer } from '#tests/player-stage';
import { Graph } from './graph';
import { sentence } from './tech/gvg-tech-tac-record-view';
import { conditionsOf, effectText, stateOf } from './tech/tech-rules';
import { seasonAt } from './timetable';

test('the quickest way; among equals the one over the lower ids', () => {
  const roads = { 1: { 2: 10, 3: 1, 4: 5 }, 2: { 5: 1 }, 3: { 2: 2, 5: 9 }, 4: { 5: 1 }, 5: {}, 6: { 1: 1 } };
  const graph = new Graph(roads);
  // Going through 3 costs 1 + 2 = 3, against 10 on the direct road.
  expect(graph.findShortestPath([1, 2])).toEqual([1, 3, 2]);
  expect(graph.findShortestPath([1, 5])).toEqual([1, 3, 2, 5]);
  // More than two ids are stops to pass in that order, and the stop shared by two legs appears
  // once.
  expect(graph.findShortestPath([6, 1, 5])).toEqual([6, 1, 3, 2, 5]);
  // Staying put is a route of one place. Roads run one way, so nothing leads out of 5, and a
  // single id is no route at all.
  expect([
    graph.findShortestPath([1, 1]),
    graph.findShortestPath([5, 1]),
    graph.findShortestPath([1]),
  ]).toEqual([[1], null, null]);
  // Both ways cost 2. Place 3 is written first on purpose, yet the way over 2 must win.
  const equal = { 1: { 3: 1, 2: 1 }, 2: { 4: 1 }, 3: { 4: 1 } };
  expect(new Graph(equal).findShortestPath([1, 4])).toEqual([1, 2, 4]);
});

test('all places of both maps can be reached, and roads take 30 to 120 seconds', () => {
  startPlayer();
  const { sysCrossGVG } = sysData;
  const graph = new Graph(sysCrossGVG.getPracticable());
  for (const { id, mapId, moveTime } of sysCrossGVG.crossGVGArchConfig.values()) {
    // Each map is searched from its place ending in 01: 101 for map 1, 201 for map 2.
    const path = graph.findShortestPath([100 * mapId + 1, id]);
    expect(path, String(id)).not.toBeNull();
    for (const time of moveTime) expect([30, 60, 90, 120]).toContain(time);
  }
  // A player without a place, given as -1, gets no reward.
  expect(sysCrossGVG.getRankAward(1, -1, 1)).toEqual([]);
});

test('the first season of a server begins on its eighth day, all others on Fridays', () => {
  startPlayer();
  const rules = sysData.sysCrossGVG.crossGVGMainConfg;
  const at = (time: string) => Date.parse(`2025-06-${time}:00+08:00`) / 1000;
  const opening = at('02T00:00');
  // The opening on the 2nd is day one, so the 9th is day eight. A season lasts 60 hours, from the
  // 9th at 10:00 to the 11th at 22:00, and at that very moment the next one, on Friday the 13th,
  // takes over.
  const cases: [now: string, start: string, isOwn: boolean][] = [
    ['02T12:00', '09T10:00', true],
    ['11T21:59', '09T10:00', true],
    ['11T22:00', '13T10:00', false],
    ['15T21:59', '13T10:00', false],
    ['15T22:00', '20T10:00', false],
  ];
  for (const [now, start, isOwn] of cases)
    expect(seasonAt(at(now), opening, rules), now).toMatchObject({ startDt: at(start), isOwn });
  // Two weeks in a row are played on different maps.
  expect(seasonAt(at('13T12:00'), opening, rules).mapId).not.toBe(
    seasonAt(at('20T12:00'), opening, rules).mapId,
  );
});

test('the calendar knows the days of the war before the server has told of it', () => {
  startPlayer();
  const daysOn = (serverDay: number) => {
    // Moves the opening back so that today is the given day: 1 means opened today, 8 means opened
    // seven days ago.
    setServerOpenTime(getSecond() - (serverDay - 1) * DAY);
    return calendarEntry(8).days?.();
  };
  const today = getWeekDay();
  expect(daysOn(365)).toEqual([5, 6, 7]);
  expect(daysOn(8)?.[0]).toBe(today);
  // The first season begins on the eighth day: tomorrow, or later than the calendar looks ahead.
  expect([daysOn(7)?.length, daysOn(1)]).toEqual([3, []]);
});

test('technologies tell what they need and what they do', () => {
  startPlayer();
  const row = (id: number) => sysData.sysCrossGVG.getTechConfig(id, 1)!;
  // 0 means the conditions are met, 1 that they are not. Technology 7 needs both 4 and 5, so 4
  // alone is not enough.
  expect([stateOf(row(1), {}), stateOf(row(7), { 4: 1 }), stateOf(row(7), { 4: 1, 5: 1 })]).toEqual([
    0, 1, 0,
  ]);
  expect(stateOf(row(9), { 7: 2 })).toBe(0);
  expect(conditionsOf(row(9))).toContain('</color> 级或 科技');
  expect(conditionsOf(row(7))).toContain('</color> 级,科技');
  const { fatherNodeAlso } = row(7);
  // With both kinds of condition, the "one of" part comes first and the "all of" part follows
  // after a comma.
  expect(conditionsOf({ ...row(9), fatherNodeAlso })).toBe(`${conditionsOf(row(9))},${conditionsOf(row(7))}`);
  // Each level adds 4%: level 0 also announces the next step, while level 5 gives 20% and
  // announces nothing.
  expect([effectText(row(4), 0), effectText(row(4), 5)]).toEqual([
    '部队攻击提高0%(下一级4%)',
    '部队攻击提高20%',
  ]);
  expect(sentence({ guild: '甲', id: 1 }, 1)).toBe('甲使用了战术奇袭');
  expect(sentence({ guild: '甲', id: 1, cityId: 102 }, 1)).toMatch(/^甲对.+城池使用了战术奇袭$/);
});
