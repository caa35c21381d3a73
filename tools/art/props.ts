/*
 * Builds a record of SVG pictures for stones, scenery, shelves, calendar leaves, cards and plates.
 * Each body is a string painted in list order, so moving a piece changes what covers what. Small
 * factories take colours where one shape serves several states, while pictures meant to lie on
 * each other share an outline, so that their edges meet. Everything is drawn while the module
 * loads.
 */
import { gradients } from '#ui/theme';
import { box, pill, stretching } from './forms';
import { emojiAt, glyphAt } from './icon-sets';
import type { Picture } from './picture';
import {
  beams,
  fillBox,
  frame,
  inset,
  path,
  radial,
  raised,
  type Stop,
  shaded,
  sparkle,
  sprinkle,
  stroke,
} from './shapes';

/** What stands in front of the backdrops. White pieces take the colour of a quality while the game runs. */

const density = 1.6;

// Stones on which figures stand: their feet belong 32 units below the upper edge

const stone = (side: string, top: string, ring: string, dashes = ''): Picture => ({
  width: 220,
  height: 84,
  density,
  body: [
    '<ellipse cx="110" cy="50" rx="110" ry="33" fill="#1d2252" fill-opacity=".35"/>',
    path('M8 32V48A102 30 0 0 0 212 48V32Z', side),
    `<ellipse cx="110" cy="32" rx="102" ry="30" fill="${top}"/>`,
    `<ellipse cx="110" cy="32" rx="93" ry="26" fill="none" stroke="${ring}" stroke-width="5" ${dashes}/>`,
  ].join(''),
});

/**
 * As wide as a stone. The sides narrow to 180 units at y 164, and half an ellipse closes the foot
 * at 164 + 26 = 190, the full height. Its second stop is about three quarters opaque: bf is 191 of
 * 255.
 */
const stoneLight: Picture = {
  width: 220,
  height: 190,
  density: 1,
  body: shaded(
    [
      { at: 0, color: '#beffa000' },
      { at: 1, color: '#beffa0bf' },
    ],
    fill => path('M20 164L8 0H212L200 164A90 26 0 0 1 20 164Z', fill),
  ),
};

/**
 * Alpha is added as two hex digits, so `color` must be written as # and six digits: '#ffffff' with
 * 'e6' starts at #ffffffe6. The last stop keeps the colour and drops only its alpha, so the edge
 * fades without a change of tint.
 */
const glow = (color: string, strength: string): Stop[] => [
  { at: 0, color: `${color}${strength}` },
  { at: 0.4, color: `${color}55` },
  { at: 1, color: `${color}00` },
];

/** A stage from which light rises. What floats in the light has its middle 350 units above the stage. */
const altar: Picture = {
  width: 660,
  height: 712,
  density: 1.2,
  body: `<g transform="translate(-45 -84)">${[
    '<ellipse cx="375" cy="708" rx="330" ry="84" fill="#1f4a3a" opacity=".35"/>',
    path('M59 674v28a316 88 0 0 0 632 0v-28Z', ['#6a61a6', '#4e4686']),
    '<ellipse cx="375" cy="674" rx="316" ry="88" fill="#9b93d2"/>',
    path('M105 652v24a270 74 0 0 0 540 0v-24Z', ['#7d74bb', '#5d5499']),
    '<ellipse cx="375" cy="652" rx="270" ry="74" fill="#c3bbf0"/>',
    radial(375, 652, 246, 65, [
      { at: 0, color: '#fffbe0' },
      { at: 0.5, color: '#ffe28a' },
      { at: 1, color: '#a07be8' },
    ]),
    '<g fill="none" stroke="#fff" stroke-linejoin="round"><ellipse cx="375" cy="652" rx="236" ry="62.3" stroke-width="5"/><ellipse cx="375" cy="652" rx="206" ry="54.4" stroke-width="3"/><path d="M572 666L231 690L322 600ZM428 704L178 638L519 614Z" stroke-width="3.5" opacity=".9"/></g>',
    shaded(
      [
        { at: 0, color: '#fff6cf00' },
        { at: 0.35, color: '#fff6cf24' },
        { at: 1, color: '#fffbe6b8' },
      ],
      fill => path('M160 652Q185 324 175 94H575Q565 324 590 652A215 57 0 0 1 160 652Z', fill),
    ),
    radial(375, 652, 190, 44, glow('#ffffff', 'e6')),
  ].join('')}</g>`,
};

// The tree of talents: crown, roots and trunk; its branches are drawn while the game runs

const crown: [x: number, y: number, radius: number][] = [
  [375, 154, 150],
  [220, 214, 140],
  [530, 214, 140],
  [150, 344, 128],
  [600, 344, 128],
  [270, 374, 130],
  [480, 374, 130],
  [375, 294, 160],
  [375, 384, 110],
  [190, 454, 84],
  [560, 454, 84],
];

/**
 * `share` shrinks the circles but not the distances between their middles, so a smaller layer
 * leaves a rim of the layer below around each clump.
 */
const foliage = (color: string, x: number, y: number, share: number) =>
  `<g fill="${color}">${crown.map(([cx, cy, r]) => `<circle cx="${cx + x}" cy="${cy + y}" r="${r * share}"/>`).join('')}</g>`;

/**
 * Shade lies 16 units lower, then comes the full crown, then a lighter layer at 0.82 moved up and
 * left. The trunk starts at y 504, where the shade of the lowest middle circle still reaches 384 +
 * 16 + 110 = 510, so no gap opens between them.
 */
const tree: Picture = {
  width: 750,
  height: 800,
  density: 1.2,
  body: [
    foliage('#3f9a4a', 0, 16, 1),
    foliage('#5cb957', 0, 0, 1),
    foliage('#74cb64', -8, -16, 0.82),
    '<path d="M313 266q17 15 34 0M403 294q17 15 34 0M349 344q17 15 34 0M265 314q17 15 34 0M449 362q17 15 34 0M283 64q17 15 34 0M435 76q17 15 34 0M75 334q17 15 34 0M645 334q17 15 34 0M247 180q17 15 34 0M469 206q17 15 34 0M91 424q17 15 34 0M623 434q17 15 34 0M383 218q17 15 34 0" fill="none" stroke="#5cb957" stroke-width="6" stroke-linecap="round"/>',
    emojiAt('cherry-blossom', 261, 449, 34),
    emojiAt('cherry-blossom', 81, 299, 30),
    emojiAt('cherry-blossom', 453, 447, 34),
    emojiAt('cherry-blossom', 635, 361, 26),
    emojiAt('cherry-blossom', 257, 235, 30),
    emojiAt('cherry-blossom', 249, 119, 26),
    path(
      'M292 776Q346 740 350 654V504H400V654Q404 740 458 776Q410 762 375 778Q340 762 292 776Z',
      '#a3683f',
      'stroke="#6b3f26" stroke-width="8" stroke-linejoin="round"',
    ),
  ].join(''),
};

// The chart of stars

const signs = [
  'aries',
  'taurus',
  'gemini',
  'cancer',
  'leo',
  'virgo',
  'libra',
  'scorpio',
  'sagittarius',
  'capricorn',
  'aquarius',
  'pisces',
];

function zodiac(): string {
  // Twelve signs at 30 degrees fill the circle; another count needs another angle. The first
  // stands at the top and the rest follow clockwise, so `cancer`, index 3, is turned by 90 degrees
  // and stands at the right.
  return signs
    .map((name, i) => {
      // Half a step further on, so the line falls between two signs. It spans y 22 to 72, inside
      // the ring that the discs of radius 310 and 256 leave free, from 20 to 74.
      const edge = `<path d="M330 22V72" transform="rotate(${i * 30 + 15} 330 330)" stroke="#ffd77a" stroke-width="2.5" opacity=".55"/>`;
      return `<g transform="rotate(${i * 30} 330 330)">${glyphAt(name, 313, 30, 34, '#ffdf8f')}</g>${edge}`;
    })
    .join('');
}

/**
 * A square box whose corner radius is half its side is a circle. The middle stays at x 330; only y
 * varies, which lets the shadow sit 10 units lower.
 */
const disc = (y: number, r: number, fill: readonly [string, string] | string, more = '') =>
  fillBox(box(2 * r, 2 * r, r, 330 - r, y - r), fill, more);

/**
 * Each disc covers the one before and leaves its edge as a ring: 322 over 313 gives 9 units of
 * gold, 313 over 310 a thin dark line. The sky's radius of 251 keeps 5 units of the inner gold.
 * The last path joins eight points on a radius of 178, each to the third one further on, which
 * makes a star in one closed line.
 */
const chart: Picture = {
  width: 660,
  height: 664,
  density: 1.4,
  body: [
    disc(340, 322, '#000', 'fill-opacity=".3"'),
    disc(330, 322, ['#ffe69a', '#d98a24']),
    disc(330, 313, '#8a4a16'),
    disc(330, 310, ['#4b3fa6', '#2f2875']),
    zodiac(),
    disc(330, 256, ['#ffe08a', '#e39a30']),
    radial(330, 330, 251, 251, [
      { at: 0, color: '#5a52c8' },
      { at: 0.55, color: '#2f2c86' },
      { at: 1, color: '#1a1a56' },
    ]),
    sprinkle(40, { x: 160, y: 160, w: 340, h: 340 }, '#fff'),
    beams(330, 330, 245, 16, [
      { at: 0.1, color: '#ffe49a8c' },
      { at: 1, color: '#ffe49a00' },
    ]),
    '<circle cx="330" cy="330" r="176" fill="none" stroke="#cfc4ff" stroke-width="2.5" opacity=".5" stroke-dasharray="3 9" stroke-linecap="round"/>',
    '<path d="M330 152L455.9 455.9L152 330L455.9 204.1L330 508L204.1 204.1L508 330L204.1 455.9Z" fill="none" stroke="#ffdf8f" stroke-width="2.5" opacity=".55"/>',
  ].join(''),
};

/** Half a circle and a little more of golden line, around a figure; its radius is 268. */
const arch: Picture = (() => {
  // The middle is at 277, 280 and the ends lie about 42 units below it. The large-arc flag picks
  // the long way over the top; without it the same ends would give a shallow bow.
  const d = 'M12.3 321.9A268 268 0 1 1 541.7 321.9';
  return {
    width: 554,
    height: 332,
    density: 1.2,
    body: `<g opacity=".55">${stroke(d, '#fff', 14)}</g>${stroke(d, '#ffc94d', 5)}`,
  };
})();

// Round seats: the plate of a quality lies on a rim

const rim = (edge: string, inner: string): Picture => ({
  width: 136,
  height: 142,
  density: 2,
  body: [
    fillBox(box(132, 132, 66, 2, 8), '#1d2440', 'fill-opacity=".25"'),
    fillBox(box(132, 132, 66, 2, 2), edge),
    fillBox(box(126, 126, 63, 5, 5), inner),
  ].join(''),
});

const gloss: Picture = {
  width: 96,
  height: 96,
  density: 1,
  body: '<ellipse cx="48" cy="28" rx="31" ry="17" fill="#fff" fill-opacity=".3"/>',
};

// Niches of a shelf

const alcove = box(210, 176, [88, 8], 5, 5);

/**
 * White, to be tinted; `nicheLight` repeats the same `alcove`, so the light ends where the colour
 * does.
 */
const niche: Picture = { width: 220, height: 181, density, body: fillBox(alcove, '#fff') };

/**
 * The alcove starts 5 units in and ends at 5 + 176 = 181, so brown shows at the sides and the top
 * but not at the foot.
 */
const nicheEdge: Picture = {
  width: 220,
  height: 181,
  density,
  body: fillBox(box(220, 181, [92, 4]), '#5b3420'),
};

/**
 * Mostly see-through, so the tint of the niche stays visible. A plain rectangle is enough as a
 * clip: the glow's radius of 100 stays within the round upper corners and passes the box only at
 * the top and the foot. Clip ids are shared by a whole document when SVG is put inline, so each
 * picture needs its own.
 */
const nicheLight: Picture = {
  width: 220,
  height: 181,
  density,
  body: [
    shaded(
      [
        { at: 0, color: '#ffffff00' },
        { at: 1, color: '#ffffff80' },
      ],
      fill => fillBox(alcove, fill),
    ),
    frame(alcove, 5, '#ffffff40'),
    `<clipPath id="niche-way"><rect x="5" y="5" width="210" height="176"/></clipPath><g clip-path="url(#niche-way)">${radial(
      110,
      104,
      100,
      100,
      [
        { at: 0, color: '#ffffffb0' },
        { at: 0.4, color: '#ffffff55' },
        { at: 1, color: '#ffffff00' },
      ],
    )}</g>`,
    '<ellipse cx="110" cy="168" rx="62" ry="10" fill="#1d1208" fill-opacity=".35"/>',
  ].join(''),
};

/**
 * From the top: a light edge to 8, wood to 81, a dark line to 86 and the underside to 94. The
 * slice holds both ends, so stretching lengthens only the wood.
 */
const plank: Picture = {
  width: 24,
  height: 94,
  density: 1,
  slice: [4, 12, 4, 16],
  body: [
    fillBox(box(24, 94), '#845735'),
    fillBox(box(24, 86), ['#efc08a', '#d49a60']),
    fillBox(box(24, 8), '#ffe0b3'),
    fillBox(box(24, 5, 0, 0, 81), '#7a4a25'),
  ].join(''),
};

/** The lit back of a shelf, behind goods that stand on its plank. */
const bay: Picture = {
  width: 80,
  height: 120,
  density: 1,
  slice: [30, 30, 30, 10],
  body: [
    fillBox(box(80, 120), '#d49a60'),
    fillBox(box(64, 120, [18, 0], 8, 8), '#5b3420'),
    fillBox(box(56, 116, [14, 0], 12, 12), ['#9a6238', '#d9a56d']),
  ].join(''),
};

const nameplate = stretching(
  40,
  40,
  12,
  body => fillBox(body, '#7a4a25') + fillBox(inset(body, 3), '#fdf1d8'),
);

// A wall calendar: sheets under a binding, and a leaf for each day

const paper = (x: number, y: number, w: number, h: number, edge: string, fill: string) =>
  fillBox(box(w, h, 26, x, y), edge) + fillBox(box(w - 6, h - 6, 23, x + 3, y + 3), fill);

/**
 * The lower sheets are narrower and peep out below: the board ends at 104, the next sheet at 116,
 * the last at 128. The slice keeps the lowest 60 units, so these steps hold their height when the
 * middle stretches.
 */
const sheaf: Picture = {
  width: 140,
  height: 130,
  slice: [50, 40, 50, 60],
  body: [
    paper(16, 20, 108, 108, '#7a4a25', '#d9bd8a'),
    paper(8, 12, 124, 104, '#7a4a25', '#efd9ae'),
    fillBox(box(140, 104, 28), '#7a4a25'),
    fillBox(box(132, 96, 24, 4, 4), '#fffaf0'),
    fillBox(box(124, 88, 20, 8, 8), '#fdf1d8'),
  ].join(''),
};

/**
 * The light line is thinner and 2 units to the left of the dark one, which makes the metal look
 * round. The ellipse under them is the hole.
 */
const clasp: Picture = {
  width: 28,
  height: 66,
  body: `<ellipse cx="14" cy="55" rx="12" ry="10" fill="#3b2a1a" fill-opacity=".75"/>${stroke('M14 55V9', '#6b7aa8', 15)}${stroke('M12 53V9', '#e6ecfa', 7)}`,
};

/** The head is 48 units high. */
const leaf = (head: readonly [string, string], edge: string, fill: string): Picture => {
  const body = box(64, 92, 18);
  // Five units taller than `body`, to leave room for the shadow. The head is painted last, over
  // the rim, and the slice's 52 units at the top hold its 48, so it never stretches.
  return {
    width: 64,
    height: 97,
    slice: [21, 52, 21, 26],
    body: [
      fillBox({ ...body, y: 5 }, '#5b3a20', 'fill-opacity=".18"'),
      fillBox(body, edge),
      fillBox(inset(body, 3), fill),
      fillBox(box(64, 48, [18, 0]), head),
    ].join(''),
  };
};

/**
 * A leaf with a golden frame of 6 units, so the slices of `leaf` grow by 6 too: 21 to 27, 52 to
 * 58, 26 to 32. The darker box 6 units lower gives the frame its thickness.
 */
const leafToday: Picture = {
  width: 76,
  height: 108,
  slice: [27, 58, 27, 32],
  body: [
    fillBox(box(76, 102, 24, 0, 6), '#e38a10'),
    fillBox(box(76, 102, 24), '#ffd45c'),
    fillBox(box(64, 90, 18, 6, 6), '#d9483a'),
    fillBox(box(58, 84, 15, 9, 9), '#fffdf6'),
    fillBox(box(64, 48, [18, 0], 6, 6), gradients.red),
  ].join(''),
};

const stamp: Picture = {
  width: 96,
  height: 96,
  body: '<circle cx="48" cy="48" r="47" fill="#fff3da"/><circle cx="48" cy="48" r="44" fill="none" stroke="#d0705a" stroke-width="5"/>',
};

// Cards that are drawn

const card = box(172, 214, 20);

const cardBase: Picture = { width: 172, height: 214, density: 2.4, body: fillBox(card, '#fff') };

/**
 * Lies over `cardBase` at the same size and density. The glow reaches 92 units from x 86, past
 * both sides, so it is clipped to the card. The cream panel is opaque and hides any tint below it;
 * it keeps 9 units from the sides and the foot, as 155 + 50 = 205 of 214.
 */
const cardLight: Picture = {
  width: 172,
  height: 214,
  density: 2.4,
  body: [
    shaded(
      [
        { at: 0, color: '#ffffff70' },
        { at: 0.7, color: '#ffffff00' },
      ],
      fill => fillBox(card, fill),
    ),
    `<clipPath id="card-way">${fillBox(card, '#fff')}</clipPath><g clip-path="url(#card-way)">${radial(
      86,
      78,
      92,
      86,
      [
        { at: 0, color: '#ffffff8c' },
        { at: 0.6, color: '#ffffff29' },
        { at: 1, color: '#ffffff00' },
      ],
    )}</g>`,
    frame(card, 5, '#ffffff73'),
    fillBox(box(154, 50, 13, 9, 155), '#fff7e6'),
  ].join(''),
};

/**
 * Insets of 6 and 9 leave a golden border and a thin brown line. The beams reach 150 units while a
 * corner is about 125 from the middle, so they fill the field and the clip cuts them off. The
 * round medal comes after them to cover the point where they meet.
 */
const cardBack: Picture = {
  width: 172,
  height: 214,
  density: 2,
  body: [
    fillBox(card, ['#ffe38a', '#ee9a1f']),
    fillBox(inset(card, 6), '#8a4a12'),
    fillBox(inset(card, 9), ['#6a5be0', '#33297f']),
    `<clipPath id="back-way">${fillBox(inset(card, 9), '#fff')}</clipPath><g clip-path="url(#back-way)">${beams(
      86,
      107,
      150,
      12,
      [
        { at: 0.05, color: '#b9a8ff80' },
        { at: 1, color: '#b9a8ff00' },
      ],
    )}</g>`,
    frame(inset(card, 16), 2.5, '#ffd65a99'),
    ...[30, 142].flatMap(x => [30, 184].map(y => sparkle(x, y, 11, '#ffd65a'))),
    '<circle cx="86" cy="107" r="47" fill="#2a2168"/><circle cx="86" cy="107" r="44" fill="none" stroke="#ffd65a" stroke-width="4"/>',
    sparkle(86, 107, 34, '#ffe38a'),
  ].join(''),
};

/**
 * In `sheet` the slice must stay after the spread, or one from `stretching` would win. Its lower
 * corners are square and only 2 units are kept there, so the sheet can end flush with an edge.
 */
export const props: Record<string, Picture> = {
  stone_plain: stone('#b98f5a', '#f7e6c0', '#e0bd7d'),
  stone_free: stone('#444b8e', '#767cc0', '#d3d7fa', 'stroke-dasharray="16 12"'),
  stone_waiting: stone('#444b8e', '#f3d9a0', '#f0a030'),
  stone_ready: stone('#444b8e', '#c5f5ae', '#4fc24d'),
  stone_light: stoneLight,
  altar,
  tree,
  chart,
  arch,
  rim: rim('#7a4a25', '#fffaf0'),
  rim_on: rim('#c2620a', '#ffe06b'),
  gloss,
  /** A piece of a branch, brown or lit. */
  twig: pill(32, body => fillBox(body, '#fff')),
  niche,
  niche_edge: nicheEdge,
  niche_light: nicheLight,
  plank,
  bay,
  nameplate,
  sheaf,
  clasp,
  leaf_next: leaf(['#7c92d6', '#5a70b6'], '#a9b5dc', '#fffaf0'),
  leaf_done: leaf(['#d3b98c', '#bd9f6e'], '#d9bf90', '#f6e8c8'),
  leaf_today: leafToday,
  leaf_last: leaf(['#b48cf0', '#8250d6'], '#a274e8', '#f6efff'),
  stamp,
  card: cardBase,
  card_light: cardLight,
  card_back: cardBack,
  /** The rim of a round plate, and the plate itself. */
  plaque: pill(
    62,
    body => fillBox({ ...body, y: 5 }, '#00000040') + fillBox(body, ['#ffe9b8', '#eeb04a']),
    5,
  ),
  plaque_fill: pill(54, body => fillBox(body, ['#fff', '#c9c4d4'])),
  sheet: {
    ...stretching(80, 80, 34, body =>
      [
        fillBox({ ...body, r: [34, 0] }, '#7a4a25'),
        fillBox(box(72, 76, [30, 0], 4, 4), '#fffaf0'),
        fillBox(box(64, 72, [26, 0], 8, 8), '#fdf1d8'),
      ].join(''),
    ),
    slice: [38, 38, 38, 2],
  },
  coin: {
    width: 74,
    height: 38,
    density,
    body: [
      path('M2 16V24A35 14 0 0 0 72 24V16Z', '#c77a1c'),
      '<ellipse cx="37" cy="16" rx="35" ry="14" fill="#ffc93f"/>',
      '<ellipse cx="37" cy="16" rx="26" ry="9.5" fill="none" stroke="#e39a2b" stroke-width="3"/>',
    ].join(''),
  },
  sign: stretching(
    60,
    60,
    12,
    body =>
      raised(body, '#6b3f26', { light: 0, dark: 0, shadow: 0 }) +
      fillBox(inset(body, 4), ['#efc08a', '#e5ad70']),
  ),
};
