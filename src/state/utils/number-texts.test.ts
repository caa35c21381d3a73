/*
 * Pins the exact texts that numbers become for players: scaled amounts, percentages, Chinese
 * numerals and filled-in descriptions. Rows sit mostly at the edges where a unit, a rounding or a
 * notation changes. The cases share no state, so each can run alone.
 */
import { describe, expect, it } from 'vitest';
import { AttrNames } from '../public-def/attributes';
import {
  changeNumToK,
  changeNumToKByPopView,
  generateChineseNumber,
  replaceParams,
  revealNum,
  setBoxlvNumScale,
  setNumScale,
  setNumScaleByAttr,
  setWeight,
} from './number-texts';

// A unit's upper bound still belongs to it: 1e9 stays in 万, one more moves to 亿. 199,999 is
// 19.9999万, cut to 19.9 but rounded to 20.0.
it.each([
  [0, 2, '0', '0'],
  [-123_456, 1, '-123456', '-123456.0'],
  [1234.6, 1, '1235', '1234.6'],
  [99_999, 2, '99999', '99999.00'],
  [100_000, 1, '10.0万', '10.0万'],
  [199_999, 1, '19.9万', '20.0万'],
  [1_000_000_000, 1, '100000.0万', '100000.0万'],
  [1_000_000_001, 1, '10.0亿', '10.0亿'],
  [1e13, 0, '100000亿', '100000亿'],
  [1e13 + 1, 1, '10.0万亿', '10.0万亿'],
  [1e17, 1, '100000.0万亿', '100000.0万亿'],
  [1.5e17, 2, '15.00亿亿', '15.00亿亿'],
  [115_000, 2, '11.50万', '11.50万'],
])('%d with %d decimals', (value, decimals, cut, rounded) => {
  expect([changeNumToK(value, decimals), changeNumToKByPopView(value, decimals)]).toEqual([cut, rounded]);
});

describe('percentages', () => {
  // Zero returns before decimals are applied, and a text with a unit is never trimmed.
  it.each([
    [0, '0%', '0%'],
    [0.12, '12.00%', '12%'],
    [0.125, '12.50%', '12.50%'],
    [1.005, '100.50%', '100.50%'],
    [12_345, '123.45万%', '123.45万%'],
  ])('of the fraction %d', (fraction, full, trimmed) => {
    expect([setNumScaleByAttr(fraction), setNumScaleByAttr(fraction, 2, true)]).toEqual([full, trimmed]);
  });

  it('round what binary fractions blur', () => {
    // 0.285 × 100 gives 28.499999999999996, which would round to 28 without the prior tidying to
    // 15 digits.
    expect([
      setNumScale(0.285, 0),
      setNumScale(1.5, 0),
      setBoxlvNumScale(0.10005),
      setBoxlvNumScale(0.00012, 4),
    ]).toEqual(['29%', '150%', '10.01%', '0.0120%']);
  });

  it('share out weights', () => {
    // Shares are rounded singly; a sum of 0 gives zeros instead of dividing by it.
    expect([setWeight([1, 2, 5], 4), setWeight([1, 2], 3), setWeight([0, 0], 4), setWeight([], 4)]).toEqual([
      [0.125, 0.25, 0.625],
      [0.333, 0.667],
      [0, 0],
      [],
    ]);
  });

  it('or amounts, as the attribute is', () => {
    expect([
      revealNum(AttrNames.atk, 123_456),
      revealNum(AttrNames.fin_hp, 980),
      revealNum(AttrNames.cri, 12_000),
      revealNum(AttrNames.cri, 12_000, true),
    ]).toEqual(['12.3万', '980', '12.00%', '12%']);
  });
});

// 11 to 19 drop the leading 一, while 110 keeps it before 十. Six digits exceed the known places, so
// 100,000 stays in figures.
it.each([
  [0, ''],
  [1, '一'],
  [10, '十'],
  [11, '十一'],
  [19, '十九'],
  [20, '二十'],
  [35, '三十五'],
  [100, '一百'],
  [101, '一百一'],
  [110, '一百一十'],
  [1234, '一千二百三十四'],
  [99_999, '九万九千九百九十九'],
  [100_000, '100000'],
])('Chinese numeral of %d', (value, text) => {
  expect(generateChineseNumber(value)).toBe(text);
});

// The effect id comes first, so `#{1}` takes the second parameter. Values below 100 in size stay
// as they are, whatever their kind: 99 stays 99, but 100 becomes 0.10%.
it.each<[string, string, number[], number[], string]>([
  ['percentages', '#{1} #{2}', [1, 5000, 12_345], [], '5% 12.35%'],
  ['the smallest scaled value', '#{1} #{2}', [1, 99, 100], [], '99 0.10%'],
  ['plain values and ratios', '#{1} #{2}', [1, 5000, 150_000], [1, 2], '5000 1.50'],
  ['negative values', '#{1} #{2}', [1, -50, -5000], [], '-50 -5%'],
  ['the first of equal placeholders', '#{1} #{1}', [1, 7], [], '7 #{1}'],
  ['nothing for other kinds and missing values', '#{1} #{2} #{3}', [1, 500, 7], [9], '#{1} 7 #{3}'],
  ['the last value of effect 50019 with one decimal', '#{1} #{2}', [50019, 5000, 150_000], [], '5% 1.5'],
  ['a template without parameters', '#{1}', [], [], '#{1}'],
])('replaceParams fills %s', (_, template, parameters, kinds, text) => {
  expect(replaceParams(template, parameters, kinds)).toBe(text);
});
