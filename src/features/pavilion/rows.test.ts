/*
 * Checks the pure rules of the pavilion: which check-in round shows after a number of sign-ins,
 * and which goods belong to a server day.
 */
import { expect, it } from 'vitest';
import { dailyGroups, groupOn, roundsOf, standing } from './rows';

const days = (stage: number, length: number) =>
  Array.from({ length }, (_, i) => ({ stage, days: i + 1, gift: [] }));

it.each<[signs: number, isSignedToday: boolean, round: number, day: number]>([
  [0, false, 1, 0],
  [3, false, 1, 3],
  [7, true, 1, 7],
  [7, false, 2, 0],
  [8, true, 2, 1],
  [17, true, 2, 10],
  [17, false, 1, 0],
  [20, true, 1, 3],
  [34, true, 2, 10],
])('after %i sign-ins (today: %s) round %i shows with %i days signed', (signs, isSignedToday, round, day) => {
  // Round 2 is passed in first, so the cases also need `roundsOf` to sort. Both rounds make 17
  // days: 20 sign-ins leave 3.
  const rounds = roundsOf([...days(2, 10), ...days(1, 7)]);
  expect(standing(rounds, signs, isSignedToday)).toEqual({ round, day });
});

it('offers the goods of the day of the server', () => {
  const row = (id: number, from: number, to: number) => ({ id, day: [from, to] as const, commodity: [] });
  const groups = dailyGroups([row(1, 1, 3), row(2, 1, 3), row(3, 4, 7)]);
  // Day 8 lies after the last range and finds no group.
  const ids = [2, 5, 8].map(day => groupOn(groups, day)?.map(({ id }) => id));
  expect(ids).toEqual([[1, 2], [3], undefined]);
});
