/*
 * Checks the helpers of c-util, and the log functions that stamp their lines with formatLog, by
 * the exact texts and numbers they give. Signatures are compared as hashes of a text spelled out
 * in each case, so any change in how a field is written shows as another hash. The log cases run
 * on a stopped clock and on console spies set up before each of them.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { formatDate, formatHour, formatLog, formatMinute, genSignParams, getRandomArray } from './c-util';
import { CCDebug, CCError, CCLog, CCWarn } from './cc-log';
import { md5 } from './md5';

describe('genSignParams', () => {
  // Keys sort by code unit: Z is 90, _ is 95 and a is 97, so Zed comes before _time and amount. An
  // empty list drops its whole field, while an absent entry inside a list keeps its comma.
  it.each<[string, object, string]>([
    ['no fields', {}, ''],
    ['the order of code units', { amount: 1, _time: 42, Zed: 'z' }, 'Zed=z&_time=42&amount=1&'],
    [
      'numbers and flags',
      { a: 0, b: 1.5, c: 2.0, d: true, e: false, f: '' },
      'a=0&b=1.5&c=2&d=true&e=false&f=&',
    ],
    ['lists', { a: [], b: [1, 2], c: ['x', undefined, [3, 4]] }, 'b=1,2&c=x,,3,4&'],
    [
      'records',
      { a: { b: 1 }, c: [{}, {}], d: null },
      'a=[object Object]&c=[object Object],[object Object]&d=null&',
    ],
    ['absent values', { a: undefined, b: () => 1, c: 1 }, 'c=1&'],
    ['Chinese text', { name: '公会' }, 'name=公会&'],
  ])('signs %s', (_, body, text) => {
    expect(genSignParams('secret', body)).toBe(md5(`${text}#secret`));
  });
});

describe('countdown texts', () => {
  it.each([
    [-1, '00分00秒', '00:00'],
    [0, '00分00秒', '00:00'],
    [59.9, '00分59秒', '00:59'],
    [65, '01分05秒', '01:05'],
    [3600, '1小时00分00秒', '1:00:00'],
    [3725, '1小时02分05秒', '1:02:05'],
    [360_000, '100小时00分00秒', '100:00:00'],
  ])('%d seconds', (seconds, withUnits, withColons) => {
    expect([formatHour(seconds), formatMinute(seconds)]).toEqual([withUnits, withColons]);
  });
});

it('getRandomArray holds every number once', () => {
  // The order is random, so only the contents can be checked. The comparator is needed because a
  // plain sort compares numbers as texts and puts 10 before 2.
  expect(getRandomArray(50).sort((a, b) => a - b)).toEqual(Array.from({ length: 50 }, (_, i) => i));
  expect(getRandomArray(0)).toEqual([]);
});

describe('log', () => {
  const spies = () => ({
    info: vi.spyOn(console, 'info').mockReturnValue(),
    warn: vi.spyOn(console, 'warn').mockReturnValue(),
    error: vi.spyOn(console, 'error').mockReturnValue(),
  });
  let console_: ReturnType<typeof spies>;

  beforeEach(() => {
    vi.useFakeTimers({ now: new Date(2024, 2, 5, 9, 7, 2, 45) });
    console_ = spies();
  });
  afterEach(() => {
    vi.useRealTimers();
  });

  it('stamps the local time', () => {
    expect([formatLog(), formatDate()]).toEqual(['[2024/03/05 09:07:02 45]', 20240305]);
  });

  it.each([
    ['info', CCLog],
    ['warn', CCWarn],
    ['error', CCError],
  ] as const)('writes at level %s and leaves further values as they are', (level, log) => {
    const record = { code: -3 };
    log('请求失败', record, 7);
    expect(console_[level].mock.calls).toEqual([[`${level} [2024/03/05 09:07:02 45] 请求失败`, record, 7]]);
    expect(console_[level].mock.calls[0]![1]).toBe(record);
  });

  it('turns any first value into a text', () => {
    // The last value has no toString, so String throws on it and asText has to fall back.
    for (const value of [{ a: 1 }, null, Object.create(null)]) CCLog(value);
    // Splitting at a bracket followed by a space cuts off the stamp and spares the bracket that
    // ends [object Object].
    expect(console_.info.mock.calls.map(([text]) => String(text).split('] ')[1])).toEqual([
      '[object Object]',
      'null',
      '[object Object]',
    ]);
  });

  it('keeps debug output to itself', () => {
    CCDebug('计时数据', {});
    expect(Object.values(console_).flatMap(spy => spy.mock.calls)).toEqual([]);
  });
});
