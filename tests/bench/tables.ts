/*
 * Measures how configuration tables are parsed and how fast rows are found in them. The parsing
 * part builds a large text, parses it at once with JSON.parse, then through parseTables while it
 * keeps stepping the game. The look-up part fills three tables with few and with many rows and
 * times the same number of look-ups in each.
 */
import { game } from '#engine/game';
import { useClock } from '#startup/clock';
import type { Configuration } from '#state/tables/configuration';
import { parseTables } from '#state/tables/parse-tables';
import type { ItemRow } from '#state/tables/sys-item';
import { SysItemCfg } from '#state/tables/sys-item';
import { SysSet } from '#state/tables/sys-set';
import { SysWindowTips } from '#state/tables/sys-window-tips';
import { readTables } from '../../tools/tables/read-tables';

const ROWS_OF_A_TABLE = 600;
const CHARACTERS = 20_000_000;

const item = (id: number): ItemRow => ({
  id,
  name: `物品${id}`,
  type: id % 50,
  quality: 1 + (id % 6),
  icon: 'emoji/package',
  manual: '用于宝箱升级和强化。打开随机获得一件物品。',
  effect: [1, id],
  effectExtra: [[1002, id, 60_000]],
});

const items = (count: number) => Array.from({ length: count }, (_, i) => item(i + 1));

/** As many tables as a grown game has, some large among many small. */
function largeConfiguration(): string {
  const table = JSON.stringify(items(ROWS_OF_A_TABLE));
  // The small tables make up half of the characters and one large table with as many rows the
  // other half. If a table took 60,000 characters, there would be 167 small ones and a large one
  // of 100,200 rows.
  const count = Math.ceil(CHARACTERS / 2 / table.length);
  const small = Array.from({ length: count }, (_, i) => `"table${i}":${table}`);
  const large = JSON.stringify(items(ROWS_OF_A_TABLE * count));
  return `{${small.join(',')},"large":${large}}`;
}

/** Milliseconds: parsing at once, and in pieces with the longest time that a frame had to wait for. */
async function benchParsing() {
  const text = largeConfiguration();
  const atOnce = best(3, () => JSON.parse(text));
  useClock();
  let longestWait = 0;
  let last = performance.now();
  let isDone = false;
  const begun = last;
  const parsing = parseTables(text).then(() => {
    isDone = true;
  });
  while (!isDone) {
    // Counts what ran between two steps of the game, not the step itself, as last is set after it.
    longestWait = Math.max(longestWait, performance.now() - last);
    game.step(0.016);
    last = performance.now();
    // Gives control back to the event loop, without which the parsing could not go on and the loop
    // would never end.
    await new Promise(setImmediate);
  }
  await parsing;
  // The loop ends before it has measured its last wait, in which the parsing finished, so that is
  // added here.
  longestWait = Math.max(longestWait, performance.now() - last);
  return { megabytes: text.length / 1e6, atOnce, inPieces: performance.now() - begun, longestWait };
}

/** Nanoseconds for one look-up among few rows and among a hundred times as many. */
function benchLookUps() {
  const tables = readTables();
  // The ids asked for are spread over the whole table and all exist: 1, 3, 5 up to 199 among 200
  // rows, and 1, 201 up to 19,801 among 20,000.
  const among = (count: number) => {
    const rows = items(count);
    const configuration: Configuration = {
      ...tables,
      itemRef: rows,
      windowsTipsRef: rows.map(({ id }) => ({ ...tables.windowsTipsRef[0]!, refId: id })),
      dressSumRef: rows.map(({ id }) => ({ ...tables.dressSumRef[0]!, id })),
    };
    const cfg = new SysItemCfg(configuration);
    const tips = new SysWindowTips(configuration);
    const set = new SysSet(configuration);
    // The same ids each time: what is measured is the size of the table, not that of the memory.
    const ids = Array.from({ length: 100 }, (_, i) => 1 + Math.floor((i * count) / 100));
    return {
      items: timeOf(ids, id => cfg.getItemCfg(id)),
      windowTips: timeOf(ids, id => tips.getWindTipsCfg(id)),
      looks: timeOf(ids, id => set.getDressSumById(id)),
    };
  };
  return { few: among(200), many: among(20_000) };
}

function timeOf(ids: readonly number[], lookUp: (id: number) => unknown): number {
  const rounds = 20_000;
  let found = 0;
  const time = best(5, () => {
    for (let round = 0; round < rounds; round++) for (const id of ids) if (lookUp(id)) found++;
  });
  // Each of the 5 turns has to find every id, 10,000,000 hits in all; a miss might be faster and
  // would spoil the figure. The 5 must match the turns given to best.
  if (found !== 5 * rounds * ids.length) throw new Error('rows are missing');
  // From milliseconds for 2,000,000 look-ups to nanoseconds for one: 20 ms give 10.
  return (time * 1e6) / (rounds * ids.length);
}

/**
 * The shortest turn counts, as other work can only add time. It does not await run, which
 * therefore has to be synchronous.
 */
function best(turns: number, run: () => void): number {
  let time = Number.POSITIVE_INFINITY;
  for (let i = 0; i < turns; i++) {
    const start = performance.now();
    run();
    time = Math.min(time, performance.now() - start);
  }
  return time;
}

export async function benchTables() {
  return { parsing: await benchParsing(), lookUps: benchLookUps() };
}
