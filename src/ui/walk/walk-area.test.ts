/*
 * Checks the geometry of `WalkArea` with plain numbers and no scene. Three tests share one area,
 * which the queries leave unchanged; the last builds its own. Expected points lie on wall edges,
 * because only the inside of a wall blocks.
 */
import { expect, test } from 'vitest';
import { WalkArea } from './walk-area';

const bounds = { x: -100, y: -50, width: 200, height: 100 };
/** A wall with a gap above it, and one that touches the upper edge. */
const area = new WalkArea(bounds, [
  { x: -10, y: -50, width: 20, height: 80 },
  { x: 50, y: 0, width: 20, height: 50 },
]);

// From (0, -49) the ground's edge is only 1 away, but the wall is stretched to -51, so that side
// isn't free. Left and right are both 10 away, and the left, listed first, wins.
test.each([
  ['free', { x: -40, y: 0 }, { x: -40, y: 0 }],
  ['outside', { x: -400, y: 90 }, { x: -100, y: 50 }],
  ['in the wall', { x: 8, y: -30 }, { x: 10, y: -30 }],
  ['in the wall at the edge of the ground', { x: 0, y: -49 }, { x: -10, y: -49 }],
])('whoever wants to stand where he cannot gets the nearest place: %s', (_, place, nearest) => {
  expect(area.nearest(place)).toEqual(nearest);
});

test('a step slides along what is in the way and never leads through it', () => {
  expect(area.step({ x: -12, y: 0 }, { x: 5, y: 5 })).toEqual({ x: -10, y: 5 });
  expect(area.step({ x: -12, y: 0 }, { x: 60, y: 4 })).toEqual({ x: -12, y: 4 });
  expect(area.step({ x: 98, y: -48 }, { x: 5, y: -5 })).toEqual({ x: 100, y: -50 });
});

test('the way leads around corners, and the shorter one is taken', () => {
  expect(area.way({ x: -40, y: 40 }, { x: 30, y: 40 })).toEqual([{ x: 30, y: 40 }]);
  expect(area.way({ x: -40, y: 0 }, { x: 30, y: 0 })).toEqual([
    { x: -10, y: 30 },
    { x: 10, y: 30 },
    { x: 30, y: 0 },
  ]);
  expect(area.way({ x: -40, y: 0 }, { x: 90, y: 40 })).toEqual([
    { x: -10, y: 30 },
    { x: 10, y: 30 },
    { x: 50, y: 0 },
    { x: 70, y: 0 },
    { x: 90, y: 40 },
  ]);
});

test('who is shut in goes straight to his goal', () => {
  // Stretched at both ends, this wall has its corners at -51 and 51, outside the bounds: the
  // search finds no place to turn.
  const shut = new WalkArea(bounds, [{ x: -10, y: -50, width: 20, height: 100 }]);
  expect(shut.way({ x: -40, y: 0 }, { x: 40, y: 0 })).toEqual([{ x: 40, y: 0 }]);
});
