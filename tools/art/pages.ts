/*
 * Builds each picture once, as the module loads, by joining strings of shapes from back to front,
 * so that later shapes cover earlier ones. Frames and tops come in matching sets: page_stall goes
 * with top_stall, and likewise for board, stage and treasury. The frames are sliced so that they
 * can stretch, while tops and backgrounds have one size and are drawn at 1.2 pixels a unit, below
 * the usual density.
 */
import type { Gradient } from '#ui/theme';
import { box } from './forms';
import { emojiAt } from './icon-sets';
import type { Picture } from './picture';
import { fillBox, frame, inset, path, rect, stroke } from './shapes';

/** What pages of lists are framed as, beside the calendar: a notice board, a stall, a stage and a treasury. */

const PAPER = '#fdf1d8';
const OUTLINE = '#5b3420';

/** A frame around paper, and what it stands on: 16 units that lie below the page. */
const page = (edge: string, rim: Gradient, line: string, feet: string): Picture => {
  // The feet are drawn first, so the body hides their upper part. The slice leaves a middle of 40
  // by 30 to stretch: 140 less 50 and 50, 130 less 40 and 60. Feet and round corners must stay
  // outside that middle to keep their shape; those of the board run from 22 to 44 and from 96 to
  // 118, clear of 50 to 90.
  const body = box(140, 114, 24);
  return {
    width: 140,
    height: 130,
    slice: [50, 40, 50, 60],
    body: [
      feet,
      fillBox({ ...body, y: 4 }, '#000', 'fill-opacity=".25"'),
      fillBox(body, edge),
      fillBox(inset(body, 4), rim),
      fillBox(inset(body, 15), line),
      fillBox(inset(body, 18), PAPER),
    ].join(''),
  };
};

/**
 * Starts 14 units above the lower edge of the body, so that no gap shows, and ends at 130, the
 * height of the frame. The fill leaves an edge of 4 at the sides and below.
 */
const foot = (x: number, fill: string) => rect(x, 100, 22, 30, OUTLINE) + rect(x + 4, 100, 14, 26, fill);

const TOP = 718;
const top = (height: number, body: string): Picture => ({ width: TOP, height, density: 1.2, body });

/** Scallops side by side, each in the colour that follows. */
const scallops = (count: number, y: number, deep: number, colors: readonly string[]) => {
  // Four units stay free at each end for the outline. The curve hangs `deep` units under y, and
  // with half the stroke it must fit the height of the top: 44 + 18 + 1.5 is 63.5 of 66.
  const wide = (TOP - 8) / count;
  return Array.from({ length: count }, (_, i) => {
    const x = 4 + i * wide;
    return path(
      `M${x} 8H${x + wide}V${y}a${wide / 2} ${deep} 0 0 1 ${-wide} 0Z`,
      colors[i % colors.length]!,
      `stroke="${OUTLINE}" stroke-width="3"`,
    );
  }).join('');
};

/** Two rows of shingles. */
const roof = top(
  60,
  [
    path('M34 2H684L716 54Q717 58 712 58H6Q1 58 2 54Z', OUTLINE),
    path('M37 6H681L696 30H22Z', '#d9704a'),
    path('M20 33H698L711 54H7Z', '#c05a3a'),
    ...Array.from({ length: 16 }, (_, i) =>
      stroke(`M${66 + i * 39} 8V28M${46 + i * 41.6} 35V52`, '#8f3f2a', 3),
    ),
    rect(40, 6, 638, 5, '#f09a70'),
  ].join(''),
);

/**
 * An odd count gives both ends the same red. The bar comes last, to cover the straight upper edges
 * of the scallops.
 */
const awning = top(
  66,
  [
    scallops(17, 44, 18, ['#f0604e', '#fff6e2']),
    fillBox(box(TOP, 16, 8), OUTLINE),
    fillBox(box(TOP - 8, 8, 4, 4, 4), '#ffd65a'),
  ].join(''),
);

const drape = (cloth: string, light: string) =>
  Array.from({ length: 6 }, (_, i) => {
    const [x, w] = [4 + (i * (TOP - 8)) / 6, (TOP - 8) / 6];
    // The curve sags halfway from 14 to its control point: 92 gives 53, 80 gives 47 and 44 gives
    // 29. So the yellow shows as a fringe, 6 units deep in the middle, and the bar hides where the
    // three meet.
    const hang = (deep: number) => `M${x} 6H${x + w}V14Q${x + w / 2} ${deep} ${x} 14Z`;
    return [
      path(hang(92), '#ffd65a', `stroke="${OUTLINE}" stroke-width="3"`),
      path(hang(80), cloth),
      path(hang(44), light),
    ].join('');
  }).join('') +
  fillBox(box(TOP, 18, 9), OUTLINE) +
  fillBox(box(TOP - 8, 10, 5, 4, 4), '#ffd65a');

/** Behind the titles of such pages, of which about the part from 25 to 215 shows. */
const view = (body: string): Picture => ({ width: 700, height: 300, density: 1.2, body });

/**
 * Seven boards of 44 make 308, enough to cover the 300 of a view. The gaps are a second pass,
 * since they lie on the boards.
 */
const boards = (colors: readonly string[], gap: string) =>
  Array.from({ length: 7 }, (_, i) => rect(0, i * 44, 700, 44, colors[i % colors.length]!)).join('') +
  Array.from({ length: 7 }, (_, i) => rect(0, i * 44, 700, 3, gap)).join('');

/**
 * Ten of these at steps of 72 leave gaps of 10 and run from -8 to 702, past both edges of the
 * view.
 */
const seat = (x: number, y: number) =>
  fillBox(box(62, 90, 20, x, y), '#4a1626') + fillBox(box(54, 84, 17, x + 4, y + 4), '#b5343f');

/**
 * Some measures belong together. The hub of dial_hand is at 9, 59, the middle of its 18 by 118, so
 * a hand centred on the dial turns about its hub, and its tip reaches 57 units out on a face of
 * radius 63. In cinema the seats come last, to stand in front of the screen.
 */
export const pages: Record<string, Picture> = {
  page_board: page(OUTLINE, ['#d9985c', '#b87440'], '#7a4a25', foot(22, '#b87440') + foot(96, '#b87440')),
  page_stall: page(
    OUTLINE,
    ['#f3c888', '#dba05e'],
    '#a5673a',
    fillBox(box(140, 40, 8, 0, 90), OUTLINE) + fillBox(box(132, 32, 5, 4, 94), '#c98a4e'),
  ),
  page_stage: page(
    '#4a1626',
    ['#d8434a', '#9c2838'],
    '#ffd65a',
    fillBox(box(140, 40, 8, 0, 90), '#4a1626') + fillBox(box(132, 32, 5, 4, 94), '#8a5a34'),
  ),
  page_treasury: page(
    '#8a4f12',
    ['#ffe27a', '#eea32c'],
    '#8a4f12',
    fillBox(box(140, 40, 8, 0, 90), '#3c2470') + fillBox(box(132, 32, 5, 4, 94), '#6a48b8'),
  ),
  top_board: roof,
  top_stall: awning,
  top_stage: top(66, drape('#d8434a', '#f07068')),
  top_treasury: top(66, drape('#7a4fd0', '#9c78ec')),

  /** A wall of planks, on which notices hang. */
  boards: view(boards(['#b9794a', '#b07043', '#bf8050'], '#8a5230')),
  notice: {
    width: 92,
    height: 108,
    density: 1.6,
    body: [
      path('M4 14L88 10L90 100Q70 106 48 102T4 104Z', '#000', 'fill-opacity=".28"'),
      path('M3 10L87 6L89 96Q70 102 48 98T3 100Z', '#c99c5c'),
      path('M6 13L84 9L86 93Q70 98 48 94T6 96Z', '#fff0cc'),
      '<circle cx="46" cy="12" r="8" fill="#8f2430"/><circle cx="45" cy="10" r="6" fill="#f0604e"/>',
    ].join(''),
  },
  /** Inside a stall; goods stand on the counter. */
  counter: view(
    [
      boards(['#5b7fc0', '#5474b4'], '#46639e'),
      ...[250, 190, 130].map(
        r => `<ellipse cx="490" cy="110" rx="${r}" ry="${r * 0.62}" fill="#bfe0ff" fill-opacity=".2"/>`,
      ),
      rect(0, 176, 700, 124, OUTLINE),
      rect(0, 180, 700, 14, '#f3c888'),
      rect(0, 194, 700, 106, '#c98a4e'),
    ].join(''),
  ),
  /** A dark hall, and a film on its screen. */
  cinema: view(
    [
      fillBox(box(700, 300), ['#2a1c4c', '#4a2a66']),
      path('M0 20L466 46V166L0 90Z', '#fff3c0', 'fill-opacity=".16"'),
      fillBox(box(196, 132, 12, 462, 40), '#150e2a'),
      fillBox(box(180, 116, 6, 470, 48), ['#8fd8ff', '#e4f7ff']),
      path('M470 140Q514 112 562 132T650 124V164H470Z', '#7fd06a'),
      emojiAt('person-fencing', 484, 88, 60),
      emojiAt('dragon', 564, 64, 78),
      ...[0, 1, 2, 3, 4, 5, 6, 7, 8, 9].map(i => seat(i * 72 - 8, 184)),
    ].join(''),
  ),
  /** On which something precious lies. */
  cushion: {
    width: 190,
    height: 62,
    density: 1.6,
    body: [
      '<ellipse cx="95" cy="52" rx="92" ry="10" fill="#000" fill-opacity=".25"/>',
      path('M14 16Q95 -4 176 16Q166 34 178 52Q95 64 12 52Q24 34 14 16Z', '#5a1a2c'),
      path('M20 19Q95 1 170 19Q161 34 171 49Q95 59 19 49Q29 34 20 19Z', ['#f0604e', '#b5303c']),
      '<circle cx="14" cy="17" r="8" fill="#ffd65a"/><circle cx="176" cy="17" r="8" fill="#ffd65a"/><circle cx="13" cy="50" r="8" fill="#ffd65a"/><circle cx="177" cy="50" r="8" fill="#ffd65a"/>',
    ].join(''),
  },
  /** A clock without hands. */
  dial: {
    width: 170,
    height: 170,
    density: 1.6,
    body: [
      '<circle cx="85" cy="85" r="84" fill="#5b3420"/><circle cx="85" cy="85" r="79" fill="#ffd65a"/><circle cx="85" cy="85" r="66" fill="#b8741f"/><circle cx="85" cy="85" r="63" fill="#fffaf0"/>',
      ...Array.from(
        { length: 12 },
        (_, i) =>
          `<rect x="82" y="27" width="6" height="${i % 3 ? 8 : 15}" rx="3" fill="#7a4a25" transform="rotate(${i * 30} 85 85)"/>`,
      ),
    ].join(''),
  },
  dial_hand: {
    width: 18,
    height: 118,
    density: 1.6,
    body: '<path d="M9 2L15 59A6 6 0 0 1 3 59Z" fill="#dc3d33"/><circle cx="9" cy="59" r="9" fill="#5b3420"/><circle cx="9" cy="59" r="4" fill="#ffd65a"/>',
  },
  /** A month on one sheet; there is room for five weeks. */
  month: {
    width: 196,
    height: 164,
    density: 1.6,
    body: [
      fillBox(box(196, 158, 16, 0, 6), '#000', 'fill-opacity=".25"'),
      fillBox(box(196, 158, 16), '#7a4a25'),
      fillBox(box(188, 150, 13, 4, 4), '#fffaf0'),
      fillBox(box(188, 32, [13, 0], 4, 4), ['#ff8b7a', '#e8503f']),
      frame(box(188, 150, 13, 4, 4), 2, '#ffffff88'),
      ...[40, 98, 156].map(x => `<circle cx="${x}" cy="20" r="6" fill="#7a2a22"/>`),
    ].join(''),
  },
};
