/*
 * Draws the parts of a mine as SVG strings in Pictures and gathers them by name in the record at
 * the end. Ground, ladder, crumbs and aims fill one cell, while fog is drawn larger than its cell
 * so that it spills over the neighbours. A treasure is first drawn whole, across several cells,
 * and then cut into pieces that have to be laid out in their order again. The size of a cell and
 * the dark colour are shared, so that neighbouring pictures join without a seam.
 */
import { buildings } from './buildings';
import { box } from './forms';
import { emojiAt } from './icon-sets';
import type { Picture } from './picture';
import { beams, fillBox, path, radial, sparkle, stroke } from './shapes';

/** What the mine is made of: cells of one size, the fog over them, and treasures as large as several. */

const WIDTH = 122;
/**
 * Not quite the width: a cell is 122 by 120. The ladder and the pieces of a treasure rely on these
 * sizes to join up, whereas the drawings on soil and rock hold fixed numbers that do not follow a
 * change.
 */
const HEIGHT = 120;
const density = 1.3;

/**
 * The body is drawn in the units of the cell, with 0 0 at its upper left corner.
 */
const cell = (body: string): Picture => ({ width: WIDTH, height: HEIGHT, density, body });

/**
 * Three boxes on top of each other. The light one starts at y 3 and the fill at 7, which leaves a
 * bright strip of 4 along the top; both end at 111, so the edge shows 8 high at the bottom like a
 * shaded side.
 */
const block = (edge: string, light: string, fill: readonly [string, string]) =>
  [
    fillBox(box(WIDTH - 2, HEIGHT - 2, 18, 1, 1), edge),
    fillBox(box(WIDTH - 6, HEIGHT - 12, 16, 3, 3), light),
    fillBox(box(WIDTH - 6, HEIGHT - 16, 15, 3, 7), [...fill]),
  ].join('');

const pebble = (x: number, y: number, rx: number, ry: number, isLight: boolean) =>
  `<ellipse cx="${x}" cy="${y}" rx="${rx}" ry="${ry}" fill="${isLight ? '#e3b179' : '#8d5831'}" fill-opacity=".75"/>`;

const soil = cell(
  block('#6d4127', '#e2ba92', ['#c98a55', '#a9683a']) +
    pebble(42, 82, 10, 7, true) +
    pebble(82, 44, 10, 7, false) +
    pebble(88, 86, 9, 6, true) +
    pebble(36, 40, 8, 6, false),
);

/**
 * Shared by the whole and the cut rock, so that the stone stays the same and only the cracks are
 * added when one picture replaces the other.
 */
const rockBody =
  block('#3f4560', '#dfe5f2', ['#b3bdd3', '#8e99b6']) +
  path('M8 70L44 44L66 66L50 108H20Q6 108 5 94Z', '#8e99b5') +
  path('M66 10L58 36L88 56L116 40V24Q114 8 98 8Z', '#c9d1e2');

const rock = cell(rockBody);
const rockCut = cell(
  rockBody + stroke('M4 54L30 60L44 44L66 62L62 84L84 100M44 44L54 18M66 62L98 52', '#3f4560', 6),
);

/** Dug out: the dark wall behind. */
const cave = cell(
  [
    fillBox(box(WIDTH, HEIGHT), '#4a2b22'),
    ...(
      [
        [30, 28, 15, 11],
        [92, 50, 17, 10],
        [44, 88, 12, 8],
        [100, 100, 10, 7],
      ] as const
    ).map(([x, y, rx, ry]) => `<ellipse cx="${x}" cy="${y}" rx="${rx}" ry="${ry}" fill="#5d382b"/>`),
  ].join(''),
);

/** Leads up to the hole above. */
const ladder = cell(
  [
    ['#5b3420', 14, 12],
    ['#d99a5c', 7, 5],
  ]
    .map(([color, side, rung]) => {
      // The rungs are 40 apart, and from 100 to the 20 of the next cell it is 40 again, so a
      // ladder over several cells has even steps. In the second pass they are lighter than the
      // rails.
      const rungs = [20, 60, 100].map(y =>
        stroke(`M39 ${y}H83`, color === '#d99a5c' ? '#f0bf85' : String(color), Number(rung)),
      );
      // The rails run from edge to edge of the cell to meet those above and below. The first pass
      // is dark and 7 wider for rails and rungs alike, which leaves an outline of 3.5 around the
      // second.
      return stroke(`M39 0V${HEIGHT}M83 0V${HEIGHT}`, String(color), Number(side)) + rungs.join('');
    })
    .join(''),
);

/** Room around a cell for the clouds of its fog. */
const MORE = 18;
/**
 * Fog, dark cells and the depth of the shaft share this colour, so that they merge where they
 * meet.
 */
const DARK = '#231640';

/** Clouds along the edges of a cell, which reach so far beyond it. */
const clouds = (reach: number, color: string): string => {
  const along = (length: number) => [0.1, 0.37, 0.63, 0.9].map(share => MORE + length * share);
  // The middle of a puff lies 8 inside the edge of the cell, so a radius of reach + 8 sticks out
  // by exactly the reach. With 16 it comes to within 2 of the border of the picture; a reach above
  // MORE would be cut off.
  const puff = (x: number, y: number) => `<circle cx="${x}" cy="${y}" r="${reach + 8}" fill="${color}"/>`;
  const [right, lower] = [MORE + WIDTH - 8, MORE + HEIGHT - 8];
  // The box fills the cell itself, since the puffs line its edges and leave the middle open. They
  // share one solid colour, so their overlaps do not show.
  return [
    ...along(WIDTH).flatMap(x => [puff(x, MORE + 8), puff(x, lower)]),
    ...along(HEIGHT).flatMap(y => [puff(MORE + 8, y), puff(right, y)]),
    fillBox(box(WIDTH, HEIGHT, 0, MORE, MORE), color),
  ].join('');
};

/**
 * The picture is 158 by 156 and its cell begins at MORE, MORE. To lie right it has to be placed 18
 * further left and up than a cell.
 */
const foggy = (body: string): Picture => ({
  width: WIDTH + 2 * MORE,
  height: HEIGHT + 2 * MORE,
  density: 1,
  body,
});

/** The edge lies under the fog of all cells, so that it shows only where the fog ends. */
const fogEdge = foggy(clouds(16, '#4b3a8c') + clouds(11, '#35275f'));
/**
 * Reaches 5 where the edge reaches 16 and 11, so two bands, 6 and 5 wide, stay visible around it.
 */
const fog = foggy(clouds(5, DARK));

const unknown: Picture = {
  width: 40,
  height: 56,
  body:
    stroke('M9 16Q10 6 20 6T31 17Q31 25 20 30V37', '#55408f', 7) +
    '<circle cx="20" cy="49" r="4.5" fill="#55408f"/>',
};

/** Light of the lamp that the miner carries. */
const lamplight: Picture = {
  width: 420,
  height: 420,
  density: 0.5,
  body: radial(210, 210, 210, 210, [
    { at: 0, color: '#ffcf7a4d' },
    { at: 0.4, color: '#ffcf7a26' },
    { at: 1, color: '#ffcf7a00' },
  ]),
};

/** What is left of a cell that has burst. */
const crumbs = cell(
  (
    [
      [20, 30, 11, '#c98a55'],
      [60, 14, 8, '#a9683a'],
      [98, 34, 12, '#e2ba92'],
      [14, 78, 8, '#e2ba92'],
      [106, 82, 10, '#c98a55'],
      [44, 104, 12, '#a9683a'],
      [84, 106, 8, '#c98a55'],
    ] as const
  )
    .map(
      ([x, y, r, color]) =>
        `<circle cx="${x}" cy="${y}" r="${r}" fill="${color}" stroke="#6d4127" stroke-width="3"/>`,
    )
    .join(''),
);

/**
 * For the crystals, which are scaled by 0.8, so the line ends up 3.2 wide. The fragments are
 * scaled by about half and use 7 to come out nearly as strong.
 */
const EDGE = 'stroke="#4a2470" stroke-width="4" stroke-linejoin="round"';

/**
 * Drawn around 0 0 and then moved into a picture of 72 by 72. The side crystals come first, so
 * that the tall one in the middle stands before them.
 */
const crystals = `<g transform="translate(36 42) scale(.8)">${[
  path('M-30 26L-38 -2L-26 -18L-12 -6L-10 26Z', '#b06cf0', EDGE),
  path('M-26 -14L-14 -5L-12 24H-22Z', '#8a45d6'),
  path('M30 26L40 2L28 -12L14 -2L10 26Z', '#b06cf0', EDGE),
  path('M28 -8L38 3L29 24H20Z', '#8a45d6'),
  path('M-18 28L-20 -24L0 -46L20 -24L18 28Z', '#d9a4ff', EDGE),
  path('M0 -42L17 -23L15 26H2Z', '#a35be8'),
  path('M-15 -22L-4 -34L-6 20L-13 24Z', '#f3dcff'),
].join('')}</g>`;

/** Broken off from crystals. */
const fragments = (
  [
    [22, 46, -38, 0.56],
    [52, 48, 30, 0.5],
    [37, 28, 8, 0.46],
  ] as const
)
  .map(([x, y, angle, scale]) =>
    [
      `<g transform="translate(${x} ${y}) rotate(${angle}) scale(${scale})">`,
      path(
        'M-18 20L-16 -14L2 -28L20 -10L14 24Z',
        '#c98af6',
        'stroke="#4a2470" stroke-width="7" stroke-linejoin="round"',
      ),
      path('M2 -24L17 -8L11 21H0Z', '#9a50e0'),
      path('M-14 -11L-3 -20L-5 14L-13 17Z', '#f3dcff'),
      '</g>',
    ].join(''),
  )
  .join('');

/** Around the cells that a tool would strike, or would in vain. */
const aim = (color: string, width = 7) =>
  cell(
    `<rect x="5" y="5" width="${WIDTH - 10}" height="${HEIGHT - 10}" rx="16" fill="${color}" fill-opacity=".18" stroke="${color}" stroke-width="${width}"/>`,
  );

/**
 * Drawn for 72 units and scaled to the size wanted. The parts are laid down twice, first with a
 * thick outline and then plain, so that the fill covers the inner half of the line.
 */
const drill = (size = 72): Picture => ({
  width: size,
  height: size,
  body: `<g transform="scale(${size / 72})">${[
    path('M8 14H38V42H8Z', '#5b3a1c', 'stroke="#5b3a1c" stroke-width="7" stroke-linejoin="round"'),
    path('M8 14H38V42H8Z', ['#ffc95c', '#f08a24']),
    path('M14 42H28V64H14Z', '#5b3a1c', 'stroke="#5b3a1c" stroke-width="7" stroke-linejoin="round"'),
    path('M14 42H28V64H14Z', '#a5673a'),
    path('M38 10L68 28L38 46Z', '#5b3a1c', 'stroke="#5b3a1c" stroke-width="6" stroke-linejoin="round"'),
    path('M38 10L68 28L38 46Z', '#d5dbe6'),
    stroke('M45 15L42 43M53 20L50 38', '#7a86a8', 4),
    '<circle cx="22" cy="27" r="6" fill="#fff3c4" stroke="#5b3a1c" stroke-width="3"/>',
  ].join('')}</g>`,
});

// Treasures

const chest = buildings.chest_open!;

/**
 * The top is shifted by 2 to the left and 3 up, so the darker ellipse below shows as the thickness
 * of the coin.
 */
const coin = (x: number, y: number, r = 15) =>
  `<ellipse cx="${x}" cy="${y}" rx="${r}" ry="${r * 0.75}" fill="#e8951f"/><ellipse cx="${x - 2}" cy="${y - 3}" rx="${r}" ry="${r * 0.72}" fill="#ffe27a"/><ellipse cx="${x - 2}" cy="${y - 3}" rx="${r * 0.6}" ry="${r * 0.42}" fill="#ffcb45"/>`;

/** As wide as so many cells, and two high. */
function treasure(columns: number): string {
  const [width, height] = [columns * WIDTH, 2 * HEIGHT];
  const middle = width / 2;
  const scale = 0.86;
  const heap = Array.from({ length: columns * 4 }, (_, i) => {
    // Dividing by the count less one puts the last coin exactly 24 from the right edge, as the
    // first is from the left. For three columns 12 coins stand about 28.9 apart, so coins 30 wide
    // just overlap.
    const x = 24 + ((width - 48) * i) / (columns * 4 - 1);
    // Every other coin lies 10 higher, which turns the row into a heap.
    return coin(x, height - 16 - 10 * (i % 2));
  });
  // Rays and glow lie behind the coins, and the chest covers those in the middle. It is centred by
  // its scaled width and stands 4 above the lower edge. Only a treasure of more than three columns
  // has room for the crown; a smaller one gets a ring.
  return [
    fillBox(box(width, height), '#6b3a24'),
    beams(middle, height * 0.6, width * 0.75, 18, [
      { at: 0, color: '#ffe9a0' },
      { at: 0.5, color: '#f3a94a99' },
      { at: 1, color: '#f3a94a00' },
    ]),
    radial(middle, height * 0.6, width * 0.45, height * 0.5, [
      { at: 0, color: '#fff3bacc' },
      { at: 1, color: '#ffd06a00' },
    ]),
    ...heap,
    `<g transform="translate(${middle - (chest.width * scale) / 2} ${height - chest.height * scale - 4}) scale(${scale})">${chest.body}</g>`,
    ...(columns > 3
      ? [emojiAt('crown', 18, height - 96, 74), emojiAt('gem-stone', width - 88, height - 90, 68)]
      : [emojiAt('ring', 14, height - 78, 54), emojiAt('gem-stone', width - 70, height - 76, 54)]),
    sparkle(26, 40, 16),
    sparkle(width - 28, 54, 18),
    sparkle(middle + 96, 26, 11),
  ].join('');
}

/** A treasure cut into cells, named by row and column. */
function pieces(name: string, columns: number): Record<string, Picture> {
  // The renderer gives up on an icon that is clipped to nothing.
  const whole = treasure(columns).replaceAll('<svg ', '<svg overflow="visible" ');
  // Each piece holds the whole drawing, shifted so that its own part falls into the cell. For row
  // 2 and i = 2 the shift is -244 -120 and the name ends in _23, as rows and columns count from 1.
  const cells = [1, 2].flatMap(row =>
    Array.from({ length: columns }, (_, i): [string, Picture] => [
      `${name}_${row}${i + 1}`,
      cell(`<g transform="translate(${-i * WIDTH} ${-(row - 1) * HEIGHT})">${whole}</g>`),
    ]),
  );
  return Object.fromEntries(cells);
}

/** Of the wood that holds the ground at its lower end. */
const BEAM = 26;

/** Earth above, and darkness further down. */
const shaft: Picture = {
  width: 750,
  height: 904,
  density: 0.5,
  slice: [0, 200, 0, BEAM + 8],
  body: [
    fillBox(box(750, 904), DARK),
    fillBox(box(750, 180), ['#a56b42', '#5a3527']),
    path('M0 34Q80 22 170 38T360 32T560 40T750 28V64Q600 78 430 64T180 70T0 64Z', '#8a5534', 'opacity=".7"'),
    fillBox(box(750, BEAM, 0, 0, 904 - BEAM), '#6b3f22'),
    fillBox(box(750, BEAM - 8, 0, 0, 904 - BEAM + 2), ['#e0a566', '#b87a42']),
  ].join(''),
};

/**
 * The pieces are spread in among the other names: six for di4 in three columns, eight for di5 in
 * four. A name used twice would silently replace the earlier picture.
 */
export const mine: Record<string, Picture> = {
  soil,
  rock,
  rock_cut: rockCut,
  cave,
  ladder,
  fog,
  fog_edge: fogEdge,
  dark: { width: 16, height: 16, density: 1, body: fillBox(box(16, 16), DARK) },
  unknown,
  lamplight,
  crumbs,
  aim: aim('#ffd65a'),
  aim_not: aim('#ff6a55'),
  drill: drill(),
  shards: {
    width: 72,
    height: 72,
    body: crystals,
  },
  fragments: { width: 72, height: 72, body: fragments },
  ...pieces('di4', 3),
  ...pieces('di5', 4),
  shaft,
};
