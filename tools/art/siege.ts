/*
 * Builds the pictures of the tower defence as SVG strings, mostly from ovals laid over each other
 * from back to front. Height comes from drawing the same shape again a little higher in another
 * colour, so that the lower edge of the one beneath stays visible. The strings are put together
 * once, when the module loads, and leave through one table of named pictures.
 */
import { OUTLINE } from './buildings';
import { column } from './forms';
import { emojiAt } from './icon-sets';
import { tuft } from './land';
import type { Picture } from './picture';
import { type Fill, oval, path, radial, stroke } from './shapes';

/** The island of the tower defence: a way around a moat, and seats on the grass in the middle. */

const [X, Y] = [375, 398];

/** Stones on the way, always the same. */
const stones = Array.from({ length: 52 }, (_, i) => {
  const angle = (i / 52) * 2 * Math.PI;
  // The fraction of a multiple of 0.618 jumps about but is the same on every run, so the stones
  // look strewn. The factor lies between 0.9 and 1.1: to the side that is 274 to 334 from the
  // middle, between the moat's outline at 262 and the edge of the way at 345.
  const out = 0.9 + 0.2 * ((i * 0.618034) % 1);
  // For i = 1 the factor is 1.024 and the angle about 6.9 degrees, which puts the stone at 684,
  // 438.
  const [x, y] = [X + 304 * out * Math.cos(angle), Y + 321 * out * Math.sin(angle)];
  const size = 7 + 7 * ((i * 0.754878) % 1);
  // Every third stone, beginning with the first, is the light one.
  return oval(
    Math.round(x),
    Math.round(y),
    Math.round(size),
    5,
    i % 3 ? '#cf9f5c' : '#fff2cf',
    'fill-opacity=".7"',
  );
}).join('');

/**
 * The point x, y is the middle of the foot. The shadow is centred there and drawn first, so the
 * trunk stands on it.
 */
const tree = (name: string, x: number, y: number, size: number) =>
  oval(x, y, size * 0.32, size * 0.08, '#2f6a26', 'fill-opacity=".35"') +
  emojiAt(name, x - size / 2, y - size * 0.94, size);

/**
 * The order of the ovals makes the island: shadow, rim, way, stones, moat, then the earth and
 * grass in the middle. The grass with its outline ends at 640 and the earth below it at 656, so 16
 * units of earth show as a bank at the front. The lowest shadow ends at 792, inside the height of
 * 800.
 */
const siege: Picture = {
  width: 750,
  height: 800,
  density: 1.2,
  body: [
    tree('deciduous-tree', 40, 122, 118) + tree('evergreen-tree', 116, 82, 80),
    tree('deciduous-tree', 714, 124, 124) + tree('evergreen-tree', 636, 78, 76),
    oval(X, Y + 20, 356, 374, '#3f8a36', 'fill-opacity=".5"'),
    oval(X, Y + 12, 352, 370, OUTLINE),
    oval(X, Y + 8, 346, 364, '#c08a4c'),
    oval(X, Y, 352, 368, OUTLINE),
    oval(X, Y, 345, 361, ['#f8e3ae', '#e9c583']),
    stones,
    oval(X, Y + 2, 262, 278, OUTLINE),
    oval(X, Y + 4, 256, 271, ['#3f9fe6', '#7fd4ff']),
    oval(
      X,
      Y + 6,
      247,
      262,
      'none',
      'stroke="#fff" stroke-opacity=".6" stroke-width="4" stroke-dasharray="38 26 12 30" stroke-linecap="round"',
    ),
    oval(X, Y + 26, 232, 246, '#1f5f9e', 'fill-opacity=".45"'),
    oval(X, Y + 16, 236, 250, OUTLINE),
    oval(X, Y + 14, 230, 244, ['#b98150', '#8a5735']),
    oval(X, Y - 8, 236, 250, OUTLINE),
    oval(X, Y - 8, 229, 243, ['#a9e07c', '#79c75f']),
    oval(X, Y - 40, 190, 170, '#d4f5a0', 'fill-opacity=".35"'),
    ...(
      [
        [281, 243],
        [420, 274],
        [558, 341],
        [210, 453],
        [449, 437],
        [396, 582],
        [338, 328],
        [250, 403],
      ] as const
    ).map(([x, y]) => tuft(x, y, 0.9)),
  ].join(''),
};

/**
 * A flat disc seen at a slant: from the shadow to the top the middle rises from 44 to 32, and the
 * rim shows in between. Only the fill of the top is left to the caller.
 */
const plate = (top: Fill): string =>
  [
    oval(68, 44, 66, 27, '#3f7a31', 'fill-opacity=".4"'),
    oval(68, 40, 63, 25, OUTLINE),
    oval(68, 38, 59, 22, '#b98f5a'),
    oval(68, 32, 63, 25, OUTLINE),
    oval(68, 32, 58, 21.5, top),
  ].join('');

const seat: Picture = { width: 136, height: 74, density: 1.5, body: plate(['#fff8dc', '#f3dfae']) };

/**
 * The stone is drawn around 0, so it turns about its own middle, which lands on x, y. The light
 * strip is 10 narrower than the stone, so `w` has to be larger than that. The portal uses it in
 * mirrored pairs, with opposite turns and x values that add up to its width, such as 24 and 140.
 */
const block = (x: number, y: number, turn: number, w: number, h: number) =>
  `<g transform="translate(${x} ${y})rotate(${turn})"><rect x="${-w / 2}" y="${-h / 2}" width="${w}" height="${h}" rx="9" fill="#7d86a8" stroke="${OUTLINE}" stroke-width="5"/><rect x="${5 - w / 2}" y="${4 - h / 2}" width="${w - 10}" height="${h * 0.38}" rx="6" fill="#a3acca"/></g>`;

/** Out of it come the monsters. */
const portal: Picture = {
  width: 164,
  height: 152,
  density: 1.5,
  body: [
    oval(82, 132, 78, 18, '#3a2a14', 'fill-opacity=".35"'),
    path('M32 130V68A50 54 0 0 1 132 68V130Z', ['#a66bff', '#4a1f8e']),
    stroke('M56 84q6 -34 34 -28q22 8 11 31q-12 18 -27 9q-10 -10 1 -18', '#f6e8ff', 6),
    block(24, 116, 0, 30, 34) +
      block(23, 82, -3, 28, 32) +
      block(140, 116, 0, 30, 34) +
      block(141, 82, 3, 28, 32),
    block(36, 46, -44, 32, 30) +
      block(128, 46, 44, 32, 30) +
      block(66, 20, -14, 32, 28) +
      block(98, 20, 14, 32, 28),
  ].join(''),
};

/**
 * Unlike a tree, a flower is placed by its middle and has no shadow.
 */
const flower = (name: string, x: number, y: number) => emojiAt(name, x - 17, y - 17, 34);

/** Above and below the island, where a screen is high enough to show it. */
const woods: Picture = {
  width: 750,
  height: 300,
  density: 1,
  body: [
    tree('evergreen-tree', 32, 118, 84) + tree('evergreen-tree', 704, 104, 78),
    tree('deciduous-tree', 118, 178, 112) + tree('deciduous-tree', 640, 172, 104),
    tree('evergreen-tree', 214, 214, 76) + tree('evergreen-tree', 556, 222, 82),
    tuft(300, 190, 0.9) + tuft(452, 206, 0.9) + tuft(30, 218, 0.9) + tuft(706, 232, 0.9),
    flower('blossom', 352, 232) + flower('cherry-blossom', 176, 246),
  ].join(''),
};

/**
 * It has no ground of its own, so what lies behind shows between the plants.
 */
const meadow: Picture = {
  width: 750,
  height: 260,
  density: 1,
  body: [
    tree('evergreen-tree', 188, 128, 78) + tree('deciduous-tree', 566, 134, 98),
    tuft(250, 96, 0.9) + tuft(330, 168, 0.9) + tuft(470, 120, 0.9) + tuft(640, 60, 0.9) + tuft(96, 56, 0.9),
    flower('blossom', 286, 148) + flower('cherry-blossom', 420, 84) + flower('tulip', 480, 186),
  ].join(''),
};

/**
 * The ring and the mark of a free seat share one size and one oval, so one can take the place of
 * the other without a shift.
 */
export const siegeArt: Record<string, Picture> = {
  siege,
  siege_woods: woods,
  siege_meadow: meadow,
  siege_field: column(750, 900, ['#b4e482', '#5fb14f']),
  seat,
  /** In the colour of a quality. */
  seat_ring: {
    width: 108,
    height: 42,
    density: 1.5,
    body: oval(54, 21, 49, 16.5, 'none', 'stroke="#fff" stroke-width="4.5"'),
  },
  seat_free: {
    width: 108,
    height: 42,
    density: 1.5,
    body:
      oval(54, 21, 49, 16.5, 'none', 'stroke="#7fb765" stroke-width="4.5" stroke-dasharray="12 9"') +
      stroke('M54 10v22M41 21h26', '#7fb765', 7),
  },
  /** Under a pet. */
  pet_light: {
    width: 90,
    height: 34,
    density: 1,
    body: radial(45, 17, 45, 17, [
      { at: 0, color: 'rgba(255,255,255,.9)' },
      { at: 0.5, color: 'rgba(255,255,255,.45)' },
      { at: 1, color: 'rgba(255,255,255,0)' },
    ]),
  },
  portal,
};
