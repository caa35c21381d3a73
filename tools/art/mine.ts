import { buildings } from './buildings';
import { box } from './forms';
import { emojiAt, glyphAt } from './icon-sets';
import type { Picture } from './picture';
import { beams, fillBox, path, radial, sparkle, stroke } from './shapes';

/** What the mine is made of: cells of one size, the fog over them, and treasures as large as several. */

const WIDTH = 122;
const HEIGHT = 120;
const density = 1.3;

const cell = (body: string): Picture => ({ width: WIDTH, height: HEIGHT, density, body });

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

const MORE = 16;

/** Reaches beyond its cell, so that what is lit has an edge of clouds. */
const fog: Picture = {
  width: WIDTH + 2 * MORE,
  height: HEIGHT + 2 * MORE,
  density: 1,
  body: [
    ['#3a2c6b', 0],
    ['#241a48', 7],
  ]
    .map(([color, inner]) => {
      const less = Number(inner);
      const puffs = Array.from({ length: 5 }, (_, i) => {
        const [x, y] = [MORE + 2 + (i * (WIDTH - 4)) / 4, MORE + 2 + (i * (HEIGHT - 4)) / 4];
        return [
          [x, MORE + 2],
          [x, MORE + HEIGHT - 2],
          [MORE + 2, y],
          [MORE + WIDTH - 2, y],
        ]
          .map(([cx, cy]) => `<circle cx="${cx}" cy="${cy}" r="${17 - less}" fill="${color}"/>`)
          .join('');
      });
      return puffs.join('') + fillBox(box(WIDTH, HEIGHT, 0, MORE, MORE), String(color));
    })
    .join(''),
};

/** Around the cells that a tool would strike, or would in vain. */
const aim = (color: string, width = 7) =>
  cell(
    `<rect x="5" y="5" width="${WIDTH - 10}" height="${HEIGHT - 10}" rx="16" fill="${color}" fill-opacity=".18" stroke="${color}" stroke-width="${width}"/>`,
  );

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

const coin = (x: number, y: number, r = 15) =>
  `<ellipse cx="${x}" cy="${y}" rx="${r}" ry="${r * 0.75}" fill="#e8951f"/><ellipse cx="${x - 2}" cy="${y - 3}" rx="${r}" ry="${r * 0.72}" fill="#ffe27a"/><ellipse cx="${x - 2}" cy="${y - 3}" rx="${r * 0.6}" ry="${r * 0.42}" fill="#ffcb45"/>`;

/** As wide as so many cells, and two high. */
function treasure(columns: number): string {
  const [width, height] = [columns * WIDTH, 2 * HEIGHT];
  const middle = width / 2;
  const scale = 0.86;
  const heap = Array.from({ length: columns * 4 }, (_, i) => {
    const x = 24 + ((width - 48) * i) / (columns * 4 - 1);
    return coin(x, height - 16 - 10 * (i % 2));
  });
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
  const cells = [1, 2].flatMap(row =>
    Array.from({ length: columns }, (_, i): [string, Picture] => [
      `${name}_${row}${i + 1}`,
      cell(`<g transform="translate(${-i * WIDTH} ${-(row - 1) * HEIGHT})">${whole}</g>`),
    ]),
  );
  return Object.fromEntries(cells);
}

/** A beam of light from a lamp over the shaft. */
const shaft: Picture = {
  width: 750,
  height: 980,
  density: 0.5,
  slice: [0, 940, 0, 8],
  body: [
    fillBox(box(750, 980), ['#3a2018', '#22120f']),
    radial(375, 330, 340, 420, [
      { at: 0, color: '#f7b85a66' },
      { at: 1, color: '#f7b85a00' },
    ]),
  ].join(''),
};

export const mine: Record<string, Picture> = {
  soil,
  rock,
  rock_cut: rockCut,
  cave,
  fog,
  aim: aim('#ffd65a'),
  aim_not: aim('#ff6a55'),
  drill: drill(),
  shards: {
    width: 72,
    height: 72,
    body: glyphAt('crystal-cluster', 4, 4, 64, '#d7a8ff') + sparkle(56, 16, 9),
  },
  ...pieces('di4', 3),
  ...pieces('di5', 4),
  shaft,
};
