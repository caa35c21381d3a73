/*
 * Draws the battlefield of two guilds and what lies on it as SVG strings, built once when the
 * module loads. Roads, river, bridges, trees and tufts are lists of coordinates in one shared
 * space, and `field` turns them into layers from the ground up. Nothing ties the lists together:
 * whoever moves a road or the river must move the bridge at their crossing too. The values that
 * `field` reads must stand above it, as its body is put together at once.
 */
import { buildings, OUTLINE } from './buildings';
import { box } from './forms';
import { emojiAt } from './icon-sets';
import { blossom, tuft } from './land';
import type { Picture } from './picture';
import { beams, fillBox, path, radial, stroke } from './shapes';

/** The land between two guilds at war: three roads from castle to castle, and a river that they cross by bridges. */

const WIDTH = 750;
const HEIGHT = 1334;
/** Seen at both ends on higher screens, and at the sides on wider ones. */
const MORE = 150;
/**
 * Coordinates count from the corner of the 750 by 1334 middle, and `field` shifts them by 125 and
 * 150: the bridge at 100 490 lies at 225 640 of the whole picture.
 */
const SIDE = 125;

/**
 * Starts and ends outside the picture, which reaches from x -125 to 875, so no end of the stroke
 * shows. `field` also closes this path downwards to make the green land, so it must stay one
 * unbroken line from left to right.
 */
const river = 'M-160 290L-30 392Q60 480 170 530T370 690T560 816T790 1010L900 1120';

/**
 * `T` mirrors the control point before it: after `Q66 740 92 580` the next one is 118 420.
 * Changing one point therefore bends the curves that follow as well.
 */
const ways = [
  'M104 960Q66 740 92 580T220 388Q330 340 500 392',
  'M262 1040Q336 930 350 810T420 600T590 474',
  'M240 1060Q400 1096 540 1066T672 900T636 460',
];

/** Where roads and river cross, and how the planks lie there. */
const bridges = [
  [100, 490, -74, 80],
  [378, 694, -66, 90],
  [672, 908, -90, 80],
] as const;

/**
 * The last stop has no opacity, so the glow around a bridge ends without a rim.
 */
const light = [
  { at: 0, color: '#fff3b0ee' },
  { at: 0.45, color: '#fff3b055' },
  { at: 1, color: '#fff3b000' },
];

/**
 * Drawn around 0 0 with the road along x, then turned and moved into place. The shadow turns too:
 * at -90 its 9 downwards become 9 to the right.
 */
function bridge([x, y, turn, half]: (typeof bridges)[number]): string {
  const deep = half * 0.55;
  // A plank bed that is smaller by `more` on each side and stays centred. With `half` 80, `deep`
  // is 44: the outline measures 160 by 96, and the wood inside it, with `more` 5, 150 by 86.
  const part = (more: number, fill: string, radius: number, down = 0, alpha = '') =>
    fillBox(
      box(2 * (half - more), 2 * (deep - more) + 8, radius, more - half, more - deep - 4 + down),
      fill,
      alpha,
    );
  // Eight joints make nine planks of equal width, but for rounding: with `half` 80 they run from
  // -58 to 58.
  const joints = Array.from({ length: 8 }, (_, i) => {
    const at = Math.round(-half + 5 + ((i + 1) * (2 * half - 10)) / 9);
    return `M${at} ${4 - deep}V${deep - 4}`;
  });
  // Six wide and centred 7 inside the edge, the rails cover the ends of the joints, so they are
  // drawn after them.
  const rail = (at: number, color: string) => stroke(`M${8 - half} ${at}H${half - 8}`, color, 6);
  return `<g transform="translate(${x} ${y}) rotate(${turn})">${[
    part(0, '#1d4f86', 12, 9, 'fill-opacity=".35"'),
    part(0, OUTLINE, 12),
    part(5, '#e2ac70', 8),
    stroke(joints.join(''), '#a96c3e', 3),
    rail(7 - deep, '#fad9a6'),
    rail(deep - 7, '#b97c46'),
  ].join('')}</g>`;
}

/** Something that stands there, with the middle of its foot at a place. */
function standing(name: string, x: number, y: number, size: number): string {
  // A picture 100 wide and 120 high, at size 0.6 and place 104 300, gets its upper left corner at
  // 74 228. The name must exist in `buildings`, or loading this module throws.
  const { width, height, body } = buildings[name]!;
  return `<g transform="translate(${x - (width * size) / 2} ${y - height * size}) scale(${size})">${body}</g>`;
}

/**
 * Name, foot and size, sorted by the y of the foot: trees further down are drawn later and stand
 * in front of those behind them.
 */
const trees = [
  ['tree_gold', 104, 300, 0.6],
  ['tree_gold', 44, 324, 0.74],
  ['tree_gold', 330, 490, 0.74],
  ['tree_gold', 384, 546, 0.82],
  ['tree_gold', 318, 586, 0.6],
  ['tree_gold', 735, 666, 0.9],
  ['tree_gold', 556, 670, 0.8],
  ['tree_green', 236, 706, 0.66],
  ['tree_pink', 414, 980, 0.68],
  ['tree_green', 524, 1010, 0.72],
  ['tree_green', 456, 1018, 0.82],
  ['tree_green', 726, 1126, 1],
] as const;

/**
 * Each place gets a tuft and a blossom 28 to the right and 4 higher. Roads are painted over them,
 * so keep them off the ways.
 */
const tufts = [
  [180, 850],
  [200, 690],
  [420, 1010],
  [540, 960],
  [610, 1120],
  [40, 640],
] as const;

/**
 * Glints on the water: the river's own path again, moved a little and broken into dashes. The
 * round ends add the stroke's width to each dash, so one of 46 at width 5 looks 51 long.
 */
const line = (d: string, color: string, width: number, dashes: string, x: number, y: number) =>
  `<path d="${d}" fill="none" stroke="${color}" stroke-width="${width}" stroke-linecap="round" stroke-dasharray="${dashes}" transform="translate(${x} ${y})"/>`;

/**
 * The river is painted over the roads and cuts them; the bridges then close the gaps. Strokes of
 * falling width on one path leave the wider ones visible as banks, such as 5 on either side of a
 * road.
 */
const field: Picture = {
  width: WIDTH + 2 * SIDE,
  height: HEIGHT + 2 * MORE,
  density: 1.2,
  body: `<g transform="translate(${SIDE} ${MORE})">${[
    fillBox(box(WIDTH + 2 * SIDE, HEIGHT + 2 * MORE, 0, -SIDE, -MORE), ['#ffd695', '#eeb066']),
    path(`${river}V${HEIGHT + MORE}H-160Z`, ['#a6df80', '#6fbf58']),
    path(`M420 ${-MORE}Q560 240 520 330T900 600V${-MORE}Z`, '#ffe4b4', 'fill-opacity=".6"'),
    path('M-160 690Q130 690 190 800T330 960T620 1500H-160Z', '#b8e990', 'fill-opacity=".5"'),
    ...tufts.map(([x, y]) => tuft(x, y, 1) + blossom(x + 28, y - 4)),
    ...ways.map(way => stroke(way, '#c69c5c', 80)),
    ...ways.map(way => stroke(way, '#f8e6ba', 70)),
    stroke(river, '#fff6da', 96),
    stroke(river, '#3f9fe0', 84),
    stroke(river, '#62c0f5', 70),
    line(river, '#c9efff', 5, '46 70 18 90', -8, 10),
    line(river, '#a5e0ff', 4, '30 110', 14, -12),
    ...bridges.map(([x, y]) => radial(x, y, 130, 130, light)),
    beams(378, 694, 190, 16, [
      { at: 0.3, color: '#fffbe0dd' },
      { at: 1, color: '#fff3b000' },
    ]),
    ...bridges.map(bridge),
    ...trees.map(([name, x, y, size]) => standing(name, x, y, size)),
  ].join('')}</g>`,
};

/** Behind the names of both guilds. */
const banner: Picture = {
  width: WIDTH + 2 * SIDE,
  height: 104,
  body: `<g transform="translate(${SIDE} 0)">${[
    path('M330 0H420L456 100H294Z', ['#3c4c8c', '#2a3566']),
    path(`M${-SIDE} 0H336L300 100H${-SIDE}Z`, ['#6cc5ff', '#2f8fe8']),
    path(`M${WIDTH + SIDE} 0H414L450 100H${WIDTH + SIDE}Z`, ['#ff8b7a', '#e8503f']),
    path(
      `M${-SIDE} 92H303L300 100H${-SIDE}ZM${WIDTH + SIDE} 92H447L450 100H${WIDTH + SIDE}Z`,
      '#000',
      'fill-opacity=".22"',
    ),
  ].join('')}</g>`,
};

/** A star with a number of points, around 0 0. */
function star(points: number, outer: number, inner: number): string {
  // Even corners lie on the outer radius, odd ones on the inner. Sine for x and minus cosine for y
  // start at the top and go clockwise: `star(10, 54, 41)` begins with 0.0 -54.0, then 12.7 -39.0.
  const at = (i: number) => {
    const [angle, radius] = [(i * Math.PI) / points, i % 2 ? inner : outer];
    return `${(radius * Math.sin(angle)).toFixed(1)} ${(-radius * Math.cos(angle)).toFixed(1)}`;
  };
  return `M${Array.from({ length: 2 * points }, (_, i) => at(i)).join('L')}Z`;
}

/** Swords that cross, where a road is fought for. */
const clash: Picture = {
  width: 120,
  height: 120,
  density: 1.5,
  body: `<g transform="translate(60 60)">${[
    path(star(10, 54, 41), '#ffd65a', `stroke="${OUTLINE}" stroke-width="6" stroke-linejoin="round"`),
    '<circle cy="3" r="34" fill="#000" fill-opacity=".2"/>',
    '<circle r="34" fill="#f0705f"/><circle r="34" cy="-2" fill="#ff8b7a"/><circle r="31" cy="2" fill="#ee6553"/>',
  ].join('')}</g>${emojiAt('crossed-swords', 36, 36, 48)}`,
};

/** Around the heads of those who wait on a road. */
const ring = (light: string, dark: string): Picture => ({
  width: 76,
  height: 80,
  density: 1.5,
  body: [
    '<circle cx="38" cy="42" r="37" fill="#000" fill-opacity=".22"/>',
    `<circle cx="38" cy="38" r="37" fill="${OUTLINE}"/><circle cx="38" cy="38" r="34" fill="${dark}"/>`,
    `<circle cx="38" cy="36" r="32" fill="${light}"/>`,
  ].join(''),
});

export const war: Record<string, Picture> = {
  war_field: field,
  war_banner: banner,
  war_clash: clash,
  war_own: ring('#5db4ff', '#2f7fd6'),
  war_other: ring('#ff7d6b', '#d8402f'),
  war_me: ring('#fff0b0', '#f7a823'),
};
