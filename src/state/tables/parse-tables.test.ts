/*
 * Holds `parseTables` against `JSON.parse`, on whole and on damaged texts, and counts the frames
 * that it lets through. Where pauses matter, a clock that stands still or leaps takes the place of
 * the real one.
 */
import { afterEach, expect, it } from 'vitest';
import { game } from '#engine/game';
import { useClock } from '#startup/clock';
import { parseTables } from './parse-tables';

/**
 * Quotes, brackets and a backslash at the end of the text would mislead a cutter that did not tell
 * escaped signs from real ones.
 */
const rows = (count: number) =>
  Array.from({ length: count }, (_, id) => ({
    id,
    text: `"${id}" \\ ] } , 名字 ${'x'.repeat(id % 90)}\\`,
    cost: [[1002, id], []],
    more: { a: null, b: [-1.5e3, true] },
  }));

afterEach(() => useClock());

it.each([
  ['nothing', {}],
  ['small tables', { a: [], b: {}, c: 5, d: 'text, ]', e: null, f: [1, [2]], 'g"': { x: { y: [] } } }],
  [
    'large ones',
    { rows: rows(20_000), byId: Object.fromEntries(rows(3000).map(row => [`k${row.id}`, row])) },
  ],
])('reads the same as the parser of the language: %s', async (_, tables) => {
  // No time passes, so the parser never waits for a frame, which nobody would step here.
  useClock({ wall: () => 0, steady: () => 0 });
  // The indented text adds blanks between the signs.
  for (const text of [JSON.stringify(tables), JSON.stringify(tables, null, 1)]) {
    expect(await parseTables(text)).toEqual(tables);
  }
});

it.each([
  '',
  '[]',
  '{"a":[1,2]',
  '{"a":[1,2',
  '{"a":[1,2}}',
  '{"a":[1,,2]}',
  '{"a":[1,]}',
  '{"a":[1]"b":[2]}',
  '{"a":[1],}',
  '{"a" [1]}',
  '{a:[1]}',
  '{"a":"text}',
  '{"a":[1]} more',
  '{"a":',
])('refuses %s', async text => {
  await expect(parseTables(text)).rejects.toThrow(SyntaxError);
});

it('lets frames through while it works', async () => {
  // Each look at the clock costs 5 ms.
  let time = 0;
  // With 8 ms allowed, every second piece ends in a pause.
  useClock({ wall: () => 0, steady: () => (time += 5) });
  let frames = 0;
  const parsing = parseTables(JSON.stringify({ rows: rows(20_000) }));
  let isDone = false;
  void parsing.then(() => {
    isDone = true;
  });
  while (!isDone) {
    game.step(0.02);
    frames++;
    await new Promise(setImmediate);
  }
  expect(frames).toBeGreaterThan(5);
  // Pausing after each row would take thousands.
  expect(frames).toBeLessThan(60);
});
