import type { FillDirection } from '#engine/ui/sprite';

/** 0, 0 is the upper left corner of a picture, 1, 1 the lower right. */
export type Point = readonly [x: number, y: number];

const rectangle = (left: number, top: number, right: number, bottom: number): Point[] => [
  [left, top],
  [right, top],
  [right, bottom],
  [left, bottom],
];

/** The polygon that is left of a picture filled to `amount`. Its first point sees all others. */
export function filledPart(amount: number, direction: FillDirection): Point[] {
  if (amount <= 0) return [];
  switch (direction) {
    case 'right':
      return rectangle(0, 0, amount, 1);
    case 'left':
      return rectangle(1 - amount, 0, 1, 1);
    case 'up':
      return rectangle(0, 1 - amount, 1, 1);
    case 'down':
      return rectangle(0, 0, 1, amount);
    case 'radial':
      return slice(amount);
  }
}

/** The corners that a hand meets clockwise from the top, and the share of its round at which it does. */
const CORNERS: readonly [share: number, corner: Point][] = [
  [1 / 8, [1, 0]],
  [3 / 8, [1, 1]],
  [5 / 8, [0, 1]],
  [7 / 8, [0, 0]],
];

function slice(amount: number): Point[] {
  const passed = CORNERS.filter(([share]) => share < amount).map(([, corner]) => corner);
  const angle = amount * 2 * Math.PI;
  const x = Math.sin(angle);
  const y = -Math.cos(angle);
  const toRim = 0.5 / Math.max(Math.abs(x), Math.abs(y));
  return [[0.5, 0.5], [0.5, 0], ...passed, [0.5 + x * toRim, 0.5 + y * toRim]];
}

/** More than these are not drawn: nobody sees so many of one picture. */
const MOST_TILES = 64;

/** Places a picture, counted in its own size, as often as it takes to cover an area. */
export function tiles(across: number, down: number): { places: Point[]; points: Point[] }[] {
  const pieces: { places: Point[]; points: Point[] }[] = [];
  for (let y = 0; y < Math.min(down, MOST_TILES); y++) {
    for (let x = 0; x < Math.min(across, MOST_TILES); x++) {
      const points = rectangle(0, 0, Math.min(1, across - x), Math.min(1, down - y));
      pieces.push({ points, places: points.map(([right, below]) => [x + right, y + below]) });
    }
  }
  return pieces;
}

const BAND_WIDTH = 0.25;
const BAND_SLANT = 0.35;

/** What a slanted band covers of a picture on its way from the left edge (0) to the right one (1). */
export function bandPart(way: number): Point[] {
  const left = way * (1 + BAND_WIDTH + BAND_SLANT) - BAND_WIDTH - BAND_SLANT;
  const band: Point[] = [
    [left + BAND_SLANT, 0],
    [left + BAND_SLANT + BAND_WIDTH, 0],
    [left + BAND_WIDTH, 1],
    [left, 1],
  ];
  const fromLeft = clip(band, ([x]) => x, 0);
  return clip(fromLeft, ([x]) => 1 - x, 0);
}

/** Keeps what of a polygon has a depth of at least `least`. */
function clip(points: readonly Point[], depthOf: (point: Point) => number, least: number): Point[] {
  return points.flatMap((point, i) => {
    const next = points[(i + 1) % points.length]!;
    const from = depthOf(point) - least;
    const to = depthOf(next) - least;
    const kept = from >= 0 ? [point] : [];
    if (from >= 0 === to >= 0) return kept;
    const share = from / (from - to);
    const edge: Point = [point[0] + (next[0] - point[0]) * share, point[1] + (next[1] - point[1]) * share];
    return [...kept, edge];
  });
}
