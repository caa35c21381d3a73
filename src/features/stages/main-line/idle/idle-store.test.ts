/*
 * Checks the arithmetic of the idle store: how long it fills, which bonus applies, how rates are
 * worded and when there is something to collect. The first test replaces the study with a stub
 * that looks talents up in a table; the others pass plain data to functions that need no player.
 */
import { expect, test } from 'vitest';
import { put } from '#state/testing/stage';
import { startPlayer } from '#tests/player-stage';
import type { ChapterRow } from '../rows';
import { capacityOf, hasIncome, incomeBonus, ratesOf } from './idle-store';

const HOUR = 3600;
const talents: Record<number, number> = { 5: 7000, 6: 9000 };

test('friends, advertisements and a purchase lengthen the time, and enough friends raise the income', () => {
  startPlayer();
  put({ study: { getTalentEffectByType: (kind: number) => talents[kind] ?? 0 } });
  // Two friends and an advertisement add 4 hours to the basic 8, and the purchase adds 4 more.
  expect([{}, { invite: 2, ad: 1 }, { invite: 2, ad: 1, pay: 1 }].map(capacityOf)).toEqual([
    8 * HOUR,
    12 * HOUR,
    16 * HOUR,
  ]);
  // Two friends are too few, the third brings 20,000: 7000 + 20,000 here, 9000 + 20,000 while
  // away.
  expect([incomeBonus(2, false), incomeBonus(3, false), incomeBonus(3, true)]).toEqual([
    7000, 27_000, 29_000,
  ]);
});

test('coins are shown by the minute, all else by the hour', () => {
  const chapter = {
    idleDrop: [1002, 100],
    idleDrop1: [1003, 50_000],
    idleDrop2: [1001, 10_000],
    offlineDrop: [1002, 80],
    offlineDrop1: [1003, 0],
  } as Partial<ChapterRow> as ChapterRow;
  // With a bonus of 20,000 the last rate is 60 * 12,000 / 100,000 = 7.2, cut to 7. The away list
  // has two entries because offlineDrop2 is absent.
  const shown = (isAway: boolean, bonus: number) => ratesOf(chapter, isAway, bonus).map(([, text]) => text);
  expect([shown(false, 0), shown(false, 20_000), shown(true, 0)]).toEqual([
    ['100/m', '30/h', '6/h'],
    ['120/m', '36/h', '7/h'],
    ['80/m', '0/h'],
  ]);
});

test('of the steady income only the first three kinds count as something to collect', () => {
  const amounts = (...list: number[]) => list.map(amount => ({ itemId: 1, amount }));
  expect([hasIncome(), hasIncome(amounts(0, 0, 1)), hasIncome(amounts(0, 0, 0, 5))]).toEqual([
    false,
    true,
    false,
  ]);
  expect(hasIncome(amounts(0), amounts(0, 1))).toBe(true);
});
