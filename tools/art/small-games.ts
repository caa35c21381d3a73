/*
 * Draws the art of two small games as SVG strings: bird, pipes and landscape for one, cards, table
 * and room for the other. Shapes are stacked from back to front, usually shadow, dark outline,
 * fill and then light. The cards share one box and one shadow, and their colours come from
 * `looks`, which the stall in the park reads as well. Everything is built once, when the module
 * loads, and leaves through one table of names.
 */
import { OUTLINE } from './buildings';
import { column } from './forms';
import { emojiAt } from './icon-sets';
import type { Picture } from './picture';
import { fillBox, frame, inset, oval, path, radial, sparkle, stroke } from './shapes';

/** The small games: a bird between its pipes, and cards on a round table. */

// The bird

const bird: Picture = {
  width: 128,
  height: 104,
  body: [
    path('M26 60L2 44Q0 58 8 66Q0 72 6 82L32 74Z', '#f08a24', `stroke="${OUTLINE}" stroke-width="5"`),
    path(
      'M62 8Q102 8 108 44Q112 92 64 94Q20 94 20 58Q20 10 62 8Z',
      ['#ffe27a', '#f9b233'],
      `stroke="${OUTLINE}" stroke-width="5"`,
    ),
    path('M44 88Q66 100 92 82Q98 66 84 62Q54 60 44 88Z', '#fff3cf'),
    path('M56 12Q52 0 40 2Q46 8 44 18Z', '#f08a24', `stroke="${OUTLINE}" stroke-width="4"`),
    path(
      'M104 42L126 54L102 64Q96 52 104 42Z',
      '#ff8f3a',
      `stroke="${OUTLINE}" stroke-width="5" stroke-linejoin="round"`,
    ),
    oval(84, 38, 13, 14, '#fff', `stroke="${OUTLINE}" stroke-width="4"`),
    oval(88, 39, 6, 7, '#3b2a1a'),
    oval(90, 36, 2, 2, '#fff'),
    oval(72, 60, 8, 5, '#ff9d8a', 'fill-opacity=".8"'),
    path(
      'M26 46Q54 34 62 56Q58 80 36 76Q46 70 32 68Q40 62 26 60Q34 54 26 46Z',
      ['#ffc95a', '#ee8f2a'],
      `stroke="${OUTLINE}" stroke-width="4.5" stroke-linejoin="round"`,
    ),
  ].join(''),
};

/** A column of stone with leaves around its end; what lies between its ends stretches. */
function pipe(isTop: boolean): Picture {
  const [width, height, cap] = [93, 220, 54];
  // The upper pipe hangs, so its cap sits at the lower end, from 166 to 220; the lower pipe has it
  // at 0 to 54.
  const end = isTop ? height - cap : 0;
  // The leaf is drawn from its stem at 0, 0, so it turns about the point where it is fastened.
  const leaf = (x: number, y: number, turn: number) =>
    `<g transform="translate(${x} ${y}) rotate(${turn})">${path('M0 0Q10 -12 24 0Q10 10 0 0Z', '#7fd069', `stroke="#2f6a26" stroke-width="2.5"`)}</g>`;
  // Where cap and shaft meet, on the side towards the shaft: 166 for the upper pipe, 54 for the
  // lower. The leaves hide this seam.
  const edge = isTop ? height - cap : cap;
  // The shaft is as high as the picture but moved by 20. One end therefore lies hidden behind the
  // cap, and the other runs past the picture, so no outline closes it there. The 90 in `slice`
  // changes place along with the cap: that end has to hold the 54 of the cap and the leaves beyond
  // it, or they would be stretched.
  return {
    width,
    height,
    density: 1.5,
    slice: isTop ? [0, 20, 0, 90] : [0, 90, 0, 20],
    body: [
      fillBox({ x: 9, y: isTop ? -20 : 20, w: 75, h: height, r: 0 }, OUTLINE),
      fillBox({ x: 14, y: isTop ? -20 : 20, w: 65, h: height, r: 0 }, '#c9b79a'),
      fillBox({ x: 14, y: isTop ? -20 : 20, w: 15, h: height, r: 0 }, '#e6d8bc'),
      fillBox({ x: 60, y: isTop ? -20 : 20, w: 19, h: height, r: 0 }, '#a8937a'),
      fillBox({ x: 0, y: end, w: width, h: cap, r: 12 }, OUTLINE),
      fillBox({ x: 5, y: end + 5, w: width - 10, h: cap - 10, r: 8 }, ['#f2e6cb', '#c2ab88']),
      fillBox({ x: 12, y: end + 10, w: width - 24, h: 8, r: 4 }, '#fffaf0', 'fill-opacity=".7"'),
      leaf(10, edge, 30) + leaf(34, edge + 2, 10) + leaf(62, edge, -20),
    ].join(''),
  };
}

/**
 * The shapes are plain white and only the group is see-through; with an opacity on each shape, the
 * overlaps would show as brighter patches.
 */
const cloud: Picture = {
  width: 220,
  height: 97,
  density: 1,
  body: `<g fill="#fff" opacity=".9"><rect x="4" y="48" width="212" height="46" rx="23"/><circle cx="78" cy="50" r="40"/><circle cx="138" cy="44" r="34"/></g>`,
};

/**
 * Takes the middle of the foot and lays the shadow under it first. A tree at 330, 214 with size
 * 110 has its icon from 110.6 to 220.6, a little below the foot.
 */
const tree = (name: string, x: number, y: number, size: number) =>
  oval(x, y, size * 0.32, size * 0.07, '#2f6a26', 'fill-opacity=".35"') +
  emojiAt(name, x - size / 2, y - size * 0.94, size);

/** Hills whose ends fit together, so that they can go on and on. */
const land: Picture = {
  width: 750,
  height: 420,
  density: 1.2,
  body: [
    path('M0 130Q90 30 190 120T400 100T600 90T750 130V420H0Z', '#a9dcc0'),
    path('M0 190Q120 110 260 180T520 170T750 190V420H0Z', '#86cc74'),
    tree('evergreen-tree', 120, 190, 90) + tree('deciduous-tree', 330, 214, 110),
    tree('evergreen-tree', 560, 200, 100) + tree('deciduous-tree', 650, 216, 84),
    path('M0 270Q180 220 380 262T750 270V420H0Z', ['#a5dd7c', '#62b04b']),
    tree('deciduous-tree', 220, 330, 130) + tree('tulip', 420, 350, 40) + tree('sunflower', 470, 366, 46),
    tree('mushroom', 620, 356, 40),
  ].join(''),
};

// The cards

/** Of orange, red and pink cards: the border and the ground. */
const looks: Record<number, [border: string, ground: [string, string]]> = {
  6: ['#b85a0c', ['#ffc46b', '#f08a24']],
  7: ['#9c1f1a', ['#ff9d8a', '#dc3d33']],
  8: ['#96206a', ['#ffb3e6', '#d94aa8']],
};

/**
 * The outer edge of a card, which the layers of front and back are inset from. A change here also
 * has to reach `size` and the corner in `cardFrame`, which are plain numbers.
 */
const whole = { x: 0, y: 0, w: 150, h: 208, r: 20 };
/**
 * The same box 6 lower, so only a dark strip shows under the card. This is why the picture is 214
 * high and the card 208.
 */
const shade = fillBox({ ...whole, y: 6 }, '#000', 'fill-opacity=".25"');
const size = { width: 150, height: 214 };

/**
 * Each inset also takes its amount off the corners, which keeps the borders even: 5 leaves 140 by
 * 198 with a radius of 15, and 14 leaves 122 by 180 with a radius of 6. The corner piece comes
 * last because it has to cover the light paper.
 */
const cardFrame = ([border, ground]: (typeof looks)[number]): Picture => ({
  ...size,
  body: [
    shade,
    fillBox(whole, border),
    fillBox(inset(whole, 5), ground),
    fillBox(inset(whole, 14), '#fff6e2'),
    path('M3 22Q3 3 22 3H60Q62 62 3 62Z', border),
  ].join(''),
});

/**
 * The thin frame starts 18 inside, where the radius is down to 2; its inner edge lies 3 further
 * in, and there `inset` stops the radius at 0. The small sparkles lie opposite each other through
 * the middle at 75, 104.
 */
const cardBack: Picture = {
  ...size,
  body: [
    shade,
    fillBox(whole, '#b85a0c'),
    fillBox(inset(whole, 4), ['#ffd68a', '#f0a030']),
    fillBox(inset(whole, 10), ['#6a5be0', '#33288a']),
    frame(inset(whole, 18), 3, '#ffd68a99'),
    oval(75, 104, 38, 38, '#2a2050', 'stroke="#ffd68a" stroke-width="4"'),
    sparkle(75, 104, 30, '#ffe9b0'),
    sparkle(34, 36, 10, '#ffe9b0') + sparkle(116, 172, 10, '#ffe9b0'),
  ].join(''),
};

/**
 * Only the left curtain is drawn; the room mirrors it, so its inner edge at 150 comes to lie at
 * 600 on the right. It begins at -20 and -16, which keeps its outline at the side and the top out
 * of the picture. The band that gathers it comes last, over the folds.
 */
const curtain = [
  path(
    'M-20 -16H150Q150 154 96 264Q60 334 40 424L44 604H-20Z',
    '#c9343f',
    `stroke="${OUTLINE}" stroke-width="6"`,
  ),
  path('M110 -16H150Q150 154 96 264Q60 334 40 424Q40 334 66 254Q112 134 110 -16Z', '#a3212f'),
  path('M44 -16H74Q78 134 40 244Q16 314 10 404H-6Q4 284 26 214Q50 124 44 -16Z', '#e4555a'),
  path('M-20 304Q30 316 72 288L84 314Q40 348 -20 336Z', '#ffcf5a', `stroke="${OUTLINE}" stroke-width="5"`),
].join('');

/**
 * Eight pieces of 100 run from -25 to 775 and so cover the whole width of 750. Each hangs down to
 * 38, halfway between its ends at 14 and the control point at 62. The room draws them after the
 * curtains, whose upper ends they cover.
 */
const drapes = Array.from({ length: 8 }, (_, i) =>
  path(
    `M${i * 100 - 25} -6H${i * 100 + 75}V14Q${i * 100 + 25} 62 ${i * 100 - 25} 14Z`,
    i % 2 ? '#c9343f' : '#d8444a',
    `stroke="${OUTLINE}" stroke-width="5"`,
  ),
).join('');

/**
 * Two stacked discs 28 apart give the top its thickness, and the green cloth lies inside the upper
 * one. The drawing reaches from 356 to 854; `cardTable` moves it up by 350, so it fits into 510
 * with 6 to spare at either end.
 */
const table = [
  oval(375, 638, 352, 216, '#20102a', 'fill-opacity=".45"'),
  oval(375, 602, 352, 212, OUTLINE),
  oval(375, 596, 346, 207, ['#b9713f', '#7a4025']),
  oval(375, 568, 352, 212, OUTLINE),
  oval(375, 568, 346, 207, ['#f0b673', '#c27c44']),
  oval(375, 570, 314, 181, OUTLINE),
  oval(375, 572, 308, 175, ['#1f6f68', '#2f9a82']),
  oval(375, 572, 284, 157, 'none', 'stroke="#ffe08a" stroke-width="4" opacity=".75"'),
].join('');

/** Apart from the room: the players sit behind it. */
const cardTable: Picture = {
  width: 750,
  height: 510,
  density: 1.4,
  body: `<g transform="translate(0 -350)">${table}</g>`,
};

/** Below a title bar: a curtain on both sides, room for the table, and dark ground for the own hand. */
const room: Picture = {
  width: 750,
  height: 1528,
  density: 1,
  body: [
    fillBox({ x: 0, y: 0, w: 750, h: 860, r: 0 }, ['#6b2f6e', '#8a3a62']),
    fillBox({ x: 0, y: 416, w: 750, h: 16, r: 0 }, ['#e0a05a', '#a5623c']),
    fillBox({ x: 0, y: 432, w: 750, h: 430, r: 0 }, ['#7a3f3a', '#4a2440']),
    radial(375, 324, 430, 330, [
      { at: 0, color: 'rgba(255,213,138,.6)' },
      { at: 0.4, color: 'rgba(255,213,138,.21)' },
      { at: 1, color: 'rgba(255,213,138,0)' },
    ]),
    curtain,
    `<g transform="translate(750 0) scale(-1 1)">${curtain}</g>`,
    drapes,
    fillBox({ x: 0, y: 850, w: 750, h: 678, r: 0 }, ['#3a4a80', '#1d2440']),
  ].join(''),
};

/** Where an event hangs from the ceiling. */
const sign: Picture = {
  width: 500,
  height: 180,
  density: 1.5,
  body: [
    stroke('M97 0V70M403 0V70', OUTLINE, 7),
    fillBox({ x: 0, y: 64, w: 500, h: 116, r: 20 }, '#000', 'fill-opacity=".25"'),
    fillBox({ x: 0, y: 56, w: 500, h: 116, r: 20 }, OUTLINE),
    fillBox({ x: 5, y: 61, w: 490, h: 106, r: 16 }, ['#f0b673', '#d2965a']),
    fillBox({ x: 14, y: 70, w: 472, h: 88, r: 12 }, '#5b3420'),
  ].join(''),
};

/**
 * Face and shadow are the same circle 6 apart, which needs the 96 of height: the shadow ends at
 * 95. The yellow ring is 5 wide around a radius of 33, so it stays inside the face of 38.
 */
const clock: Picture = {
  width: 90,
  height: 96,
  body: [
    oval(45, 51, 44, 44, '#000', 'fill-opacity=".25"'),
    oval(45, 45, 44, 44, OUTLINE),
    oval(45, 45, 38, 38, '#2a2050'),
    oval(45, 45, 33, 33, 'none', 'stroke="#ffd65a" stroke-width="5"'),
  ].join(''),
};

/** A small table with cards, for the park. */
const stall: Picture = {
  width: 190,
  height: 150,
  body: [
    oval(95, 138, 80, 11, '#20102a', 'fill-opacity=".3"'),
    fillBox(
      { x: 82, y: 90, w: 26, h: 46, r: 6 },
      ['#b9713f', '#7a4025'],
      `stroke="${OUTLINE}" stroke-width="5"`,
    ),
    oval(95, 86, 88, 34, OUTLINE),
    oval(95, 82, 84, 30, ['#f0b673', '#c27c44']),
    oval(95, 80, 70, 22, ['#1f6f68', '#2f9a82']),
    ...[-22, 0, 22].map(
      (turn, i) =>
        `<g transform="translate(95 76) rotate(${turn}) translate(-22 -72)">${
          fillBox({ x: 0, y: 0, w: 44, h: 62, r: 8 }, [looks[6 + i]![0], looks[6 + i]![0]]) +
          fillBox({ x: 4, y: 4, w: 36, h: 54, r: 6 }, '#fff6e2')
        }${emojiAt(['fox', 'tiger-face', 'parrot'][i]!, 6, 14, 32)}</g>`,
    ),
  ].join(''),
};

/**
 * The keys 6, 7 and 8 have to stay in `looks`: the marks after them only quiet the type check, and
 * a missing one would fail here while the module loads.
 */
export const smallGames: Record<string, Picture> = {
  bird,
  bird_sky: column(750, 1700, ['#5fbcff', '#d9f5ff']),
  bird_cloud: cloud,
  bird_land: land,
  pipe_top: pipe(true),
  pipe_bottom: pipe(false),
  card_6: cardFrame(looks[6]!),
  card_7: cardFrame(looks[7]!),
  card_8: cardFrame(looks[8]!),
  card_back: cardBack,
  card_room: room,
  card_table: cardTable,
  card_sign: sign,
  card_clock: clock,
  card_stall: stall,
};
