/*
 * Checks gradeName around its thresholds. Equal caps make 0 / 0, which is NaN, above no share and
 * so the lowest grade.
 */
import { expect, test } from 'vitest';
import { gradeName } from './title-cap';

test.each<[level: number, cap: number, lastCap: number | undefined, name: string]>([
  [1, 5, undefined, '初阶'],
  [3, 10, 0, '初阶'],
  [4, 10, 0, '中阶'],
  [16, 20, 10, '中阶'],
  [17, 20, 10, '高阶'],
  [19, 20, 10, '高阶'],
  [20, 20, 10, '巅峰'],
  [20, 20, 20, '初阶'],
])('level %i of %i after %s is %s', (level, cap, lastCap, name) => {
  expect(gradeName(level, cap, lastCap)).toBe(name);
});
